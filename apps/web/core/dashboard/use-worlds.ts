import type { Membership } from '#contracts/accounts/session.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';

const NONE: readonly WorldRow[] = [];

/** Null until the first answer. A failure leaves the frame without an office to offer, no more. */
export function useWorlds({ organizationId, permissions }: Membership) {
  const mayJoin = permissions.includes('world.join');
  const { state, data, reload } = useResource(
    async () => (mayJoin ? productApi.worlds(organizationId).list() : NONE),
    [organizationId, mayJoin],
  );
  return { worlds: data ?? (state === 'loading' ? null : NONE), reloadWorlds: reload };
}
