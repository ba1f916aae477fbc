/*
 * Shows a banner for an incoming call and hands an accepted call to the panel store.
 */
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { IncomingCallBanner } from '#core/dashboard/calls/incoming-call-banner.tsx';
import { useIncomingCall } from '#core/dashboard/calls/use-incoming-call.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { answerCall } from '#world/state/communications-panel-store.ts';

export function RingingCall({ org }: { org: string }) {
  const { userId, holds } = usePanel();
  const workspace = useOptionalWorkspace();
  // Within the 'shell' surface this listens only in the meetings area, so a call does not show two
  // banners there.
  const hasOwnBanner = workspace?.surface === 'shell' && workspace.area !== 'meetings';
  const isListening = !hasOwnBanner && holds('communications.meeting.join');
  const { incoming, dismiss } = useIncomingCall(org, userId, isListening);
  if (!incoming) return null;
  // The banner is dismissed before the call is answered, so it does not linger while the panel
  // takes over.
  const answer = () => {
    dismiss();
    answerCall(incoming.id);
  };
  return (
    <IncomingCallBanner
      call={incoming}
      organizationId={org}
      onAnswer={answer}
      onDismiss={dismiss}
    />
  );
}
