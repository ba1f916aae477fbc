/*
 * Draws the screens for a visit that is not at the form or inside: a bad link, a blocked or denied
 * entry, the wait and the goodbye. They hold no state of the flow; the view and the callbacks come
 * from the caller, and only the goodbye reads a store, for the last chat. A button to try again
 * appears just where another try may change the result.
 */
import type { GuestVisitView } from '#contracts/visitors/visits.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import {
  describeVisitError,
  isPassingFailure,
  isRefusedToken,
  visitErrorKey,
} from './visit-failures.ts';
import type { LeftReason } from './visit-flow.ts';
import { useVisitText, type VisitTextKey } from './visit-texts.ts';
import { chatAddressOf, visitorWorldStore } from './visitor-world-store.ts';

/** Without a failure there was no token to try. */
export function InvalidLink({ failure, onRetry }: { failure?: unknown; onRetry(): void }) {
  const { v, language } = useVisitText();
  // A refusal without a text of its own reads as an invalid link. A 404 with an unmapped code
  // gives that text and no button, a 503 gives the general error with the button, and
  // EVENT_NOT_OPEN gives its own text, with a button only if its status is a passing one.
  const isInvalid = !failure || (isRefusedToken(failure) && !visitErrorKey(failure));
  const error = isInvalid ? { message: v('invalidLink') } : describeVisitError(failure, language);
  return (
    <EntryLayout title={v('appName')}>
      <ErrorLine error={error} />
      {!isInvalid && isPassingFailure(failure) && (
        <SecondaryButton block onClick={onRetry}>
          {v('tryAgain')}
        </SecondaryButton>
      )}
    </EntryLayout>
  );
}

interface BlockedProps {
  view: GuestVisitView;
  reason: VisitTextKey;
  onRetry(): void;
}

export function Blocked({ view, reason, onRetry }: BlockedProps) {
  const { v } = useVisitText();
  // An event that is over takes its name as the title, or the reason where it has none, and offers
  // no retry.
  const isOver = reason === 'eventEnded' || reason === 'eventCancelled';
  return (
    <EntryLayout title={isOver ? (view.entrance?.event?.name ?? v(reason)) : v('errorTitle')}>
      <ErrorLine error={{ message: v(reason) }} />
      <CompanyNote view={view} />
      {!isOver && (
        <SecondaryButton block onClick={onRetry}>
          {v('tryAgain')}
        </SecondaryButton>
      )}
    </EntryLayout>
  );
}

/**
 * The view is missing when the denial came before any view was loaded, and the company is then
 * left out.
 */
export function Denied({ view }: { view: GuestVisitView | undefined }) {
  const { v } = useVisitText();
  return (
    <EntryLayout title={v('deniedTitle')} lead={v('deniedLead')}>
      {view && <CompanyNote view={view} />}
    </EntryLayout>
  );
}

export function Waiting({ view, onLeave }: { view: GuestVisitView; onLeave(): void }) {
  const { v } = useVisitText();
  // The visit's own host goes before the general one. With neither, the line ends after the
  // company.
  const hostName = view.visit?.hostName ?? view.hostName;
  return (
    <EntryLayout title={v('waitingTitle')} lead={v('waitingLead')}>
      <p className="app-entry-status visit-waiting" role="status">
        <span className="vk-spinner" aria-hidden="true" />
        <span>
          {v('waitingCompany')}
          <bdi>{view.organizationName}</bdi>
          {hostName && (
            <>
              {` · ${v('waitingHost')}`}
              <bdi>{hostName}</bdi>
            </>
          )}
        </span>
      </p>
      <SecondaryButton block onClick={onLeave}>
        {v('cancelRequest')}
      </SecondaryButton>
    </EntryLayout>
  );
}

export function Goodbye({ view, reason }: { view: GuestVisitView; reason: LeftReason }) {
  const { v, language } = useVisitText();
  const chat = visitorWorldStore(({ lastChat }) => lastChat);
  return (
    <EntryLayout
      title={v(reason === 'expired' ? 'visitTimeUp' : 'visitEnded')}
      lead={<bdi>{view.organizationName}</bdi>}
    >
      {chat && (
        <SecondaryButton
          block
          onClick={() => location.assign(`${chatAddressOf(chat)}?lang=${language}`)}
        >
          {v('continueChat')}
        </SecondaryButton>
      )}
    </EntryLayout>
  );
}

/**
 * The bdi element isolates the name, so one written right to left does not reorder the text around
 * it.
 */
function CompanyNote({ view }: { view: GuestVisitView }) {
  return (
    <p className="app-note">
      <bdi>{view.organizationName}</bdi>
    </p>
  );
}
