/*
 * Shows the form for notifications, an overlay found by its name, within the member's workspace
 * scope; without a member session it renders nothing.
 */
import { MemberWorkspaceScope } from '#world/company/member-scope.tsx';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { useMemberSession } from '#world/state/world-contexts.ts';

export function NotificationsSection() {
  const session = useMemberSession();
  if (!session) return null;
  return (
    <MemberWorkspaceScope session={session} area="settings">
      <Overlay name="notificationForm" props={{ isUntitled: true }} />
    </MemberWorkspaceScope>
  );
}
