/*
 * Shows a visit that consists of the meeting with the host, with a way to leave. The visit's
 * status is polled for the meeting, so the waiting note gives way to the join button once there is
 * an id. Polling ends nothing here: only the flow changes the state of the visit.
 */
import { usePolling } from '#core/async/use-polling.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { guestLiveApi } from '#core/service/guest-requests.ts';
import { type Arrived, VISIT_WAITING_POLL_MS, type VisitFlow } from '#entry/visits/visit-flow.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { HostMeeting } from './host-meeting.tsx';

/** For a visit that does not include the office. */
export function MeetingOnlyVisit({ flow, token, view }: Arrived & { flow: VisitFlow }) {
  const { v } = useVisitText();
  const meetingId = useMeetingOnOffer(token);
  return (
    <EntryLayout
      title={v('welcome', { company: view.organizationName })}
      lead={view.hostName && v('waitingHost', { host: view.hostName })}
    >
      {view.capabilities?.includes('communications.meeting.join') && (
        <HostMeeting token={token} meetingId={meetingId} note={v('meetingAwaited')} />
      )}
      <SecondaryButton block onClick={() => flow.leaveVisit()}>
        {v('visitLeave')}
      </SecondaryButton>
    </EntryLayout>
  );
}

/** Whether a failure ends the visit is for the page's own check to say. */
function useMeetingOnOffer(token: string): string | null {
  // Loaded anew for another token.
  const progress = useResource(() => guestLiveApi.visitStatus(token), [token]);
  usePolling(progress, VISIT_WAITING_POLL_MS);
  // Null until the first answer, and for as long as the status names no meeting.
  return progress.data?.meetingId ?? null;
}
