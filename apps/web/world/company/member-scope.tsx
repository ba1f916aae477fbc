import { type ReactNode, useMemo } from 'react';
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
  const workspace = useMemo<WorkspaceContextValue>(
    () => ({ ...member, surface: 'spatial', area, go: openWorldPath, openWorld }),
    [member, area, openWorld],
  );
  return <WorkspaceProvider value={workspace}>{children}</WorkspaceProvider>;
}
