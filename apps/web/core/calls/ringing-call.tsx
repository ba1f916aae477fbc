import {
  isInMeeting,
  joinMeetingInPanel,
  communicationsPanelStore as panel,
} from '#world/state/communications-panel-store.ts';
import { IncomingCallBanner } from './incoming-call-banner.tsx';
import { useIncomingCall } from './use-incoming-call.ts';

/** Answering happens in place: whatever is typed on the page stays. */
export function RingingCall(member: { organizationId: string; userId: string }) {
  const { organizationId, userId } = member;
  const { incoming, dismiss } = useIncomingCall(organizationId, userId);
  const enteredId = panel((state) => isInMeeting(state) && state.meeting?.id);
  // The service may have been asked just before it heard the answer.
  if (!incoming || incoming.id === enteredId) return null;
  const answer = () => {
    dismiss();
    joinMeetingInPanel(incoming.id);
  };
  return (
    <IncomingCallBanner
      call={incoming}
      organizationId={organizationId}
      onAnswer={answer}
      onDismiss={dismiss}
    />
  );
}
