/*
 * Puts the messenger's host around the dashboard and its dock on top of it, both fed from the
 * workspace. The children are rendered whether or not the member may use the messenger.
 */
import type { ReactNode } from 'react';
import type { MessengerDockProps } from '#communications/messenger/dock/messenger-dock.tsx';
import { encoded } from '#contracts/calling/api-paths.ts';
import { callOtherMember, messengerRights } from '#core/messenger/dock-access.ts';
import { InBackground, MessengerDockHost } from '#core/messenger/dock-host.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { joinMeetingInPanel } from '#world/state/communications-panel-store.ts';

/**
 * Loaded apart from the frame, and only for a member whose dock is rendered.
 */
const MessengerDock = lazyPage<'MessengerDock', MessengerDockProps>(
  () => import('#communications/messenger/dock/messenger-dock.tsx'),
  'MessengerDock',
);

interface DashboardMessengerProps {
  isCovered: boolean;
  children: ReactNode;
}

export function DashboardMessenger({ isCovered, children }: DashboardMessengerProps) {
  const { organizationId, me, membership, area, go } = useWorkspace();
  // `enabled` is taken out of the rights because it decides two things: what the host is told, and
  // whether the dock is mounted at all. The dock is merely hidden in the areas for messages and
  // meetings, so it stays mounted there.
  const { enabled, ...rights } = messengerRights(membership);
  return (
    <MessengerDockHost
      org={organizationId}
      userId={me.user.id}
      enabled={enabled}
      {...rights}
      isCovered={isCovered}
      onCall={(conversation) => callOtherMember(conversation, me.user.id)}
      onMeeting={joinMeetingInPanel}
    >
      {children}
      {enabled && (
        <InBackground>
          <MessengerDock
            hidden={area === 'messages' || area === 'meetings'}
            onExpand={(id) => go(id ? encoded`messages/${id}` : 'messages')}
          />
        </InBackground>
      )}
    </MessengerDockHost>
  );
}
