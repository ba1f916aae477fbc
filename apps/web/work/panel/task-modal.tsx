import { MemoryRouter } from 'react-router';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace, WorkspaceProvider } from '#core/session/workspace.tsx';
import { workPath } from '#work/model/task-address.ts';
import { TaskRouteBridge } from '#work/task-route-bridge.tsx';
import { OwnRoot } from '#world/company/sheet/own-root.tsx';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** The panel over the office, under a router of its own: its links must not leave the office. */
export function TaskModal({ taskId, onClose }: OverlayProps['workTask']) {
  const workspace = useWorkspace();
  const base = workPath(workspace.organizationId);

  // After a link the sheet has taken this modal's place already, and must stay.
  function closeIfShown() {
    if (worldUiStore.getState().modal === 'work-task') onClose();
  }

  return (
    <OwnRoot key={taskId}>
      <WorkspaceProvider value={workspace}>
        <MemoryRouter initialEntries={[`${base}?task=${encodeURIComponent(taskId)}`]}>
          <PageBoundary>
            <TaskRouteBridge base={base} onClose={closeIfShown} />
          </PageBoundary>
        </MemoryRouter>
      </WorkspaceProvider>
    </OwnRoot>
  );
}
