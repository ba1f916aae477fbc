import { useMemberSession } from '#core/state/world-contexts.ts';
import { MemberWorkspaceScope } from '#world/company/member-scope.tsx';
import { Overlay } from '#world/page/overlays.tsx';

export function NotificationsSection() {
  const session = useMemberSession();
  if (!session) return null;
  return (
    <MemberWorkspaceScope session={session} area="settings">
      <Overlay name="notificationForm" props={{}} />
    </MemberWorkspaceScope>
  );
}
