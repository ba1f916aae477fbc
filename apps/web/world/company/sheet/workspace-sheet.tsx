/*
 * Turns the request for an area into a start path and draws the sheet in a React root of its own,
 * under a memory router. The world's two contexts are read outside that root and provided again
 * inside it, because context does not cross from one root to another. The memory router takes its
 * initial entries only when it mounts, so later requests reach the frame through `opening`.
 */
import { use } from 'react';
import { MemoryRouter } from 'react-router';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import { InterfaceErrorBoundary } from '#core/entry/interface-error-boundary.tsx';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { WorldClientContext, WorldSessionContext } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { OwnRoot } from './own-root.tsx';
import { SheetFrame } from './sheet-frame.tsx';
import { requestedPath } from './sheet-paths.ts';

/** The company's areas over the office, under a router that leaves the page's address alone. */
export function CompanyWorkspaceSheet(props: OverlayProps['workspaceSheet']) {
  const engine = use(WorldClientContext);
  const session = use(WorldSessionContext);
  const turn = worldUiStore(({ areaOpenings }) => areaOpenings);
  const path = pathInCompany(props.member.organizationId, requestedPath(props.area, props.detail));
  return (
    <OwnRoot>
      <InterfaceErrorBoundary>
        <WorldClientContext value={engine}>
          <WorldSessionContext value={session}>
            <MemoryRouter initialEntries={[path]}>
              <SheetFrame {...props} opening={{ path, turn }} />
            </MemoryRouter>
          </WorldSessionContext>
        </WorldClientContext>
      </InterfaceErrorBoundary>
    </OwnRoot>
  );
}
