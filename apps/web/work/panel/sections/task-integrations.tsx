/*
 * Places the drive and GitHub sections in the task panel without loading them up front. Both sit
 * inside Folded, which renders its children from the first toggle on; that rendering is what
 * starts the lazy import and lets the section ask for its data.
 */
import { type ReactNode, useState } from 'react';
import type { ExternalFilesProps } from '#business/integrations/external-files-section.tsx';
import type { TaskSectionProps } from '#business/integrations/github-task-section.tsx';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';

/**
 * The import sits inside a function, so its code is loaded on demand. A static import of the
 * component would pull it in with the panel; the type imports above cost nothing at run time.
 */
const ExternalFilesSection = lazyPage<'ExternalFilesSection', ExternalFilesProps>(
  () => import('#business/integrations/external-files-section.tsx'),
  'ExternalFilesSection',
);
const GithubTaskSection = lazyPage<'GithubTaskSection', TaskSectionProps>(
  () => import('#business/integrations/github-task-section.tsx'),
  'GithubTaskSection',
);

export function TaskDriveLinks({ taskId }: { taskId: string }) {
  return (
    <Folded title="Google Drive · OneDrive">
      <ExternalFilesSection compact target={{ type: 'tasks', id: taskId }} />
    </Folded>
  );
}

/**
 * Completed and cancelled both count as closed; any other status is passed on as open.
 */
export function TaskCode({ task: { id, status } }: { task: WorkTaskDetail }) {
  return (
    <PanelSection>
      <Folded title="GitHub">
        <GithubTaskSection
          taskId={id}
          taskOpen={status !== 'completed' && status !== 'cancelled'}
        />
      </Folded>
    </PanelSection>
  );
}

/** Code and records are fetched when it is first unfolded. */
function Folded({ title, children }: { title: string; children: ReactNode }) {
  // Goes from false to true once and never back, so folding the group again does not discard what
  // was loaded.
  const [wasOpened, setOpened] = useState(false);
  return (
    <CollapsibleGroup title={title} open={false} onToggle={() => setOpened(true)}>
      {wasOpened && <PageBoundary loading={<LoadingLine />}>{children}</PageBoundary>}
    </CollapsibleGroup>
  );
}
