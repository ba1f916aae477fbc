/*
 * Lists the visits still in the requested state and lets the viewer approve or decline each one. A
 * row sends its decision through decideVisit, which also takes the visit out of guestRequests in
 * the live store. The list fetched here is separate from that store, so onDecided reloads it after
 * a decision. A list drawn from guestRequests can use the same row without that callback.
 */
import type { GuestRequest } from '#contracts/office/live.ts';
import { useAction } from '#core/async/use-action.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { decideVisit } from './decide-visit.ts';
import { NOTICE_TEXTS } from './notice-texts.ts';
import { RowHead } from './row-head.tsx';

const REFRESH_MS = 10_000;

interface VisitorRowProps extends GuestRequest {
  organizationId: string;
  onDecided?(): void;
}

export function VisitorRow({ organizationId, visitId, name, onDecided }: VisitorRowProps) {
  const text = useTexts(NOTICE_TEXTS);
  // Both buttons share this one action, so while a decision is under way neither can be pressed,
  // and a failed one leaves its message in the row.
  const { run, busy, error } = useAction({ afterSuccess: onDecided });
  const decide = (approve: boolean) => run(() => decideVisit(organizationId, visitId, approve));
  return (
    <li className="velkari-row">
      <RowHead name={name}>
        {text('guestRequest')}
        {error && (
          <small className="vk-note" role="alert">
            {' '}
            · {error.message}
          </small>
        )}
      </RowHead>
      <PrimaryButton size="sm" disabled={busy} onClick={() => decide(true)}>
        {text('approve')}
      </PrimaryButton>
      <SecondaryButton size="sm" disabled={busy} onClick={() => decide(false)}>
        {text('denyVisit')}
      </SecondaryButton>
    </li>
  );
}

/** For a phone, which draws no office and hears nothing from it: its owner may be the host. */
export function VisitorsAtDoor({ organizationId }: { organizationId: string }) {
  const waiting = useResource(
    () => productApi.guests(organizationId).visits('requested'),
    [organizationId],
  );
  // The list does not read the live store, so a new visit appears only with a later fetch, asked
  // for every 10 000 ms, that is ten seconds.
  usePolling(waiting, REFRESH_MS);
  // Missing data and an empty list both end here, so no empty list element is left in the page.
  if (!waiting.data?.length) return null;
  return (
    <ul>
      {waiting.data.map(({ id, displayName }) => (
        <VisitorRow
          key={id}
          organizationId={organizationId}
          visitId={id}
          name={displayName}
          onDecided={waiting.reload}
        />
      ))}
    </ul>
  );
}
