/*
 * Builds the workspace value for pages in the dashboard shell: the area is read from the address,
 * and targets are turned into paths of the current company. It is memoized, so consumers get a new
 * object only when an input changes.
 */
import { useMemo } from 'react';
import { useLocation, useNavigate } from 'react-router';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { prepareOffice } from '#core/routes/office-entry.ts';
import { worldPath } from '#core/session/paths.ts';
import type { WorkspaceContextValue } from '#core/session/workspace.tsx';
import { sectionPathOf } from './badge-counts.ts';
import { pathInCompany } from './company-paths.ts';

export type CompanyMember = Pick<WorkspaceContextValue, 'me' | 'membership' | 'organizationId'>;

export function useShellWorkspace(
  { me, membership, organizationId }: CompanyMember,
  worlds: readonly WorldRow[] | null,
): WorkspaceContextValue {
  const navigate = useNavigate();
  const area = sectionPathOf(useLocation().pathname).split('/')[0] || 'home';
  return useMemo(
    () => ({
      me,
      membership,
      organizationId,
      surface: 'shell',
      area,
      go: (target) => navigate(pathInCompany(organizationId, target)),
      expectWorld: (id) => prepareOffice(organizationId, id),
      openWorld(target) {
        // For w1?room=r7 the id is w1, and ?room=r7 is put back behind the path. While the list is
        // null or lacks the world, the bare id stands in for its row.
        const id = target.replace(/\?.*/s, '');
        const world = worlds?.find((each) => each.id === id) ?? id;
        prepareOffice(organizationId, id);
        navigate(worldPath(membership, world) + target.slice(id.length));
      },
    }),
    [me, membership, organizationId, area, worlds, navigate],
  );
}
