/*
 * Gives tested components the workspace context they read. One membership object goes both to the
 * person and to the context, so the two describe the same rights.
 */
import type { ReactNode } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';

const TASK_RIGHTS: Permission[] = ['projects.read', 'tasks.read', 'tasks.create', 'tasks.update'];

export function InWorkspace({
  permissions = TASK_RIGHTS,
  children,
}: {
  permissions?: Permission[];
  children: ReactNode;
}) {
  const membership = memberOf({ permissions });
  const me = personWith([membership]);
  return (
    <WorkspaceProvider
      value={{
        organizationId: ACME_ID,
        membership,
        me,
        surface: 'shell',
        area: 'work',
        // Navigation does nothing here, so a test cannot see an address change through the
        // context.
        go() {},
        openWorld() {},
      }}
    >
      {children}
    </WorkspaceProvider>
  );
}
