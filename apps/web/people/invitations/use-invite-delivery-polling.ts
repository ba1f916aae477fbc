import { useEffect, useState } from 'react';
import type { Delivery, MemberInvitation } from '#contracts/people/members.ts';
import { productApi } from '#core/service/product-api.ts';
import { isDeliveryInFlight, isNewerStamp, normalizeDeliveryStatus } from './delivery-rules.ts';

const PAUSE_MS = 2500;
const MOST_LOADS = 24;

type Deliveries = ReadonlyMap<string, Delivery | undefined>;

/** Follows the e-mails that are still on their way, without loading the caller's list again. */
export function useInviteDeliveryPolling(
  organizationId: string,
  invitations: readonly MemberInvitation[],
) {
  const [polled, setPolled] = useState<Deliveries>(new Map());

  function current({ id, delivery }: MemberInvitation): Delivery | undefined {
    const seen = polled.get(id);
    return seen && !isNewerStamp(delivery?.updatedAt, seen.updatedAt) ? seen : delivery;
  }

  const watched = invitations
    .filter((invitation) =>
      isDeliveryInFlight(normalizeDeliveryStatus(current(invitation)?.status)),
    )
    .map(({ id }) => id)
    .join();

  useEffect(
    () => (watched ? followDeliveries(organizationId, setPolled) : undefined),
    [organizationId, watched],
  );

  return { current, reset: () => setPolled(new Map()) };
}

/** Gives the way to stop. */
function followDeliveries(organizationId: string, receive: (seen: Deliveries) => void) {
  const loop = new AbortController();
  let timer = setTimeout(load, PAUSE_MS, 1);

  async function load(count: number) {
    // A failed load leaves the table with what it knew, and the next one tries again.
    const list = await productApi
      .members(organizationId)
      .list()
      .catch(() => null);
    if (loop.signal.aborted) return;
    if (list) receive(new Map(list.invitations.map(({ id, delivery }) => [id, delivery])));
    if (count < MOST_LOADS) timer = setTimeout(load, PAUSE_MS, count + 1);
  }

  return () => {
    loop.abort();
    clearTimeout(timer);
  };
}
