/*
 * Decides what the assistant's area shows. An embedding host gets the bare chat; otherwise a
 * member who may not open the area is sent to the company home, and everyone else gets the routes
 * for chat, approvals, check-ins and settings. Unknown addresses below the area lead back to the
 * chat.
 */
import { Navigate, Route, Routes } from 'react-router';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MemberApprovalsPage } from './approvals/member-approvals-page.tsx';
import { assistantLink, CHECKIN_ROUTES } from './assistant-links.ts';
import { AssistantChat } from './chat/assistant-chat.tsx';
import { CheckinPageFrame } from './checkin/checkin-page-frame.tsx';
import { CheckinTodayPage } from './checkin/checkin-today-page.tsx';
import { MyUpdatesPage } from './checkin/my-updates-page.tsx';
import { TeamUpdatesPage } from './checkin/team-updates-page.tsx';

const AiluneSettings = lazyPage(() => import('./admin/ailune-settings.tsx'), 'AiluneSettings');

/**
 * Each path serves as the route, its key and the page name given to the frame, so it has to be
 * unique.
 */
const CHECKIN_PAGES = [
  [CHECKIN_ROUTES.today, CheckinTodayPage],
  [CHECKIN_ROUTES.mine, MyUpdatesPage],
  [CHECKIN_ROUTES.team, TeamUpdatesPage],
] as const;

interface AiluneAreaProps {
  /** The chat alone, for a host that embeds it. */
  compact?: boolean;
  /**
   * Read only in the compact form; the routed chat does not receive it.
   */
  agentId?: string;
}

export function AiluneArea({ compact = false, agentId }: AiluneAreaProps) {
  const { organizationId, membership } = useWorkspace();
  // The key remounts the chat when the agent changes, so no state of one agent's conversation
  // carries over to the next.
  if (compact) return <AssistantChat key={agentId} compact agentId={agentId} />;
  // Replaces the history entry, so that Back does not return to the refused address and redirect
  // again.
  if (!canOpenArea(membership, 'ailune'))
    return <Navigate to={companyHomePath(organizationId)} replace />;
  return (
    <Routes>
      {/* One view for both, or an answer would be lost when the address moves to its new thread. */}
      <Route element={<AssistantChat key={organizationId} />}>
        <Route index element={null} />
        <Route path="t/:threadId" element={null} />
      </Route>
      <Route path="approvals" element={<MemberApprovalsPage />} />
      {CHECKIN_PAGES.map(([path, CheckinPage]) => (
        <Route
          key={path}
          path={path}
          element={
            <CheckinPageFrame page={path}>
              <CheckinPage />
            </CheckinPageFrame>
          }
        />
      ))}
      <Route path="settings/*" element={<AiluneSettings />} />
      <Route path="*" element={<Navigate to={assistantLink(organizationId)} replace />} />
    </Routes>
  );
}
