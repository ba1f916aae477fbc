import { type ComponentProps, useState } from 'react';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useOpenProjectId } from '#work/model/task-address.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { NewProjectDialog } from './new-project-dialog.tsx';
import { NewTaskDialog } from './new-task-dialog.tsx';

/** For the dashboard's "New" menu: over any page, and then on to what was made. */
export function NewWorkDialog({ kind, onClose }: { kind: 'task' | 'project'; onClose(): void }) {
  const { go } = useWorkspace();

  function showTask({ id }: { id: string }) {
    go(`work/tasks/${encodeURIComponent(id)}`);
  }

  function showProject(id: string) {
    onClose();
    go(`work/projects/${encodeURIComponent(id)}`);
  }

  return kind === 'task' ? (
    <NewTaskHere onClose={onClose} onCreated={showTask} />
  ) : (
    <NewProjectDialog onClose={onClose} onCreated={showProject} />
  );
}

/** In the project that one was looking at when it opened, which the dialog names and can leave. */
function NewTaskHere(dialog: Pick<ComponentProps<typeof NewTaskDialog>, 'onClose' | 'onCreated'>) {
  const api = useWorkApi();
  const openProjectId = useOpenProjectId();
  const [projectId] = useState(openProjectId);
  const project = useResource(
    async () => (projectId ? api.project(projectId) : null),
    [api, projectId],
  ).data;
  const here = projectId && {
    defaults: { projectId },
    choosesProject: true,
    milestones: project?.milestones ?? [],
  };
  return <NewTaskDialog {...here} {...dialog} />;
}
