/*
 * Routes the addresses of the work area to its pages and lays the task panel, the creation
 * dialogs, the undo toast and the shortcuts beside them. Which of these shows is read from the
 * address and the person's rights, and closing or finishing a dialog works by replacing the
 * address. The panel is independent of the routes, so it can stand over whichever page is open.
 */
import { useRef } from 'react';
import { Navigate, Route, Routes, useLocation, useNavigate } from 'react-router';
import { useNews } from '#core/live/use-news.ts';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { UndoToastHost } from './actions/work-toast.tsx';
import { NewProjectDialog } from './dialogs/new-project-dialog.tsx';
import { NewTaskDialog } from './dialogs/new-task-dialog.tsx';
import { WorkShortcuts } from './dialogs/work-shortcuts.tsx';
import { useCloseTask, useOpenTaskId, workPath } from './model/task-address.ts';
import { lookAtWorkAgain } from './model/work-changes.ts';
import { useWorkPermissions } from './model/work-hooks.ts';
import {
  Calendar,
  Goals,
  MyWorkPage,
  ProjectPage,
  ProjectsPage,
  TaskPanel,
  TasksView,
  Team,
  WorkReports,
} from './work-pages.tsx';
import { WhileLoading, WorkTabs } from './work-tabs.tsx';

/** Tab, panel and dialogs follow from the address alone, so each can be linked and reloaded. */
export function WorkArea() {
  const { organizationId } = useWorkspace();
  const { manage, has } = useWorkPermissions();
  const taskId = useOpenTaskId();
  const closeTask = useCloseTask();
  useNews(lookAtWorkAgain);

  return (
    <>
      <Routes>
        {has('projects.read') && (
          <Route
            path="projects/:projectId/*"
            element={
              <WhileLoading>
                <ProjectPage />
              </WhileLoading>
            }
          />
        )}
        <Route element={<WorkTabs />}>
          <Route index element={<MyWorkPage />} />
          <Route path="projects/*" element={<ProjectsPage />} />
          <Route path="tasks/:taskId?" element={<TasksView />} />
          <Route path="calendar" element={<Calendar />} />
          {manage && <Route path="team" element={<Team />} />}
          <Route path="goals" element={<Goals />} />
          <Route path="reports" element={<WorkReports />} />
          <Route path="*" element={<Navigate to={workPath(organizationId)} replace />} />
        </Route>
      </Routes>
      {taskId && (
        <PageBoundary key={taskId}>
          <TaskPanel taskId={taskId} onClose={closeTask} />
        </PageBoundary>
      )}
      <CreationDialogs />
      <UndoToastHost />
      <WorkShortcuts />
    </>
  );
}

function CreationDialogs() {
  const { organizationId } = useWorkspace();
  const { createTask, createProject } = useWorkPermissions();
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  const wanted = new URLSearchParams(search).get('new');
  // Replaces the history entry, so that going back does not open a finished dialog again.
  const show = (path: string) => void navigate(path, { replace: true });

  // Without the right to create, `?new=project` shows nothing, since the check further down is for
  // `task` only.
  if (wanted === 'project' && createProject) {
    const showProject = (id: string) =>
      show(workPath(organizationId, `projects/${encodeURIComponent(id)}`));
    return <NewProjectDialog onClose={() => show(pathname)} onCreated={showProject} />;
  }
  return (
    wanted === 'task' && createTask && <NewTaskAtAddress show={(query) => show(pathname + query)} />
  );
}

function NewTaskAtAddress({ show }: { show(query: string): void }) {
  // The dialog closes after a creation too, which must not take the new task's panel away.
  const isCreated = useRef(false);

  function showTask({ id }: { id: string }) {
    isCreated.current = true;
    show(`?task=${encodeURIComponent(id)}`);
  }

  // A ref is read here because a close right after the creation must see the flag at once, before
  // any new render. Otherwise `show('')` would replace the fresh `?task=…` with the bare path.
  return <NewTaskDialog onClose={() => isCreated.current || show('')} onCreated={showTask} />;
}
