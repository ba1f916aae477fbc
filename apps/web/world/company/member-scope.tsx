/*
 * Provides the workspace context to a component shown over the office. It takes the member's data,
 * replaces the membership by the rights in the given area, and routes links through the world's
 * own navigation.
 */
import { type ReactNode, useMemo } from 'react';
import { useRightsIn } from '#core/session/current-rights.ts';
import { type WorkspaceContextValue, WorkspaceProvider } from '#core/session/workspace.tsx';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import type { MemberSession } from '#world/state/world-contexts.ts';

interface ScopeProps {
  session: MemberSession;
  area?: string;
  children: ReactNode;
}

/** For an area's component that is shown over the office, outside the sheet. Its links open that. */
export function MemberWorkspaceScope({ session, area = 'work', children }: ScopeProps) {
  const { member, openWorld } = session;
  const membership = useRightsIn(area, member.membership);
  // Memoized, so consumers of the context do not render again with every render of the parent. The
  // narrowed membership comes after the spread, or the member's own would win.
  const workspace = useMemo<WorkspaceContextValue>(
    () => ({ ...member, membership, surface: 'spatial', area, go: openWorldPath, openWorld }),
    [member, membership, area, openWorld],
  );
  return <WorkspaceProvider value={workspace}>{children}</WorkspaceProvider>;
}
