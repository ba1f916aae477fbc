/*
 * Keeps the open task in the address, either as a `task` parameter over the current page or as the
 * path `/work/tasks/<id>`. Opening from a page without a panel pushes an entry marked `taskPanel`;
 * going on to another task replaces that entry. Closing reads the mark to choose between stepping
 * back and rewriting the address in place.
 */
import { useCallback } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

// Always through the router: in the office, Work runs in the sheet's own, which has no address bar.

const TASK_PATH = /\/work\/tasks\/([^/?#]+)\/?$/;
/**
 * Not tied to the end of the path, so a page below a project still yields the project's id.
 */
const PROJECT_PATH = /\/work\/projects\/([^/?#]+)/;

export function workPath(organizationId: string, sub = ''): string {
  return `${companyHomePath(organizationId)}/work${sub && `/${sub}`}`;
}

/**
 * The parameter wins over the path, and an empty `task=` counts as none.
 */
function taskIdFromLocation(pathname: string, search: string): string | null {
  return new URLSearchParams(search).get('task') || (TASK_PATH.exec(pathname)?.[1] ?? null);
}

export function useOpenTaskId(): string | null {
  const { pathname, search } = useLocation();
  return taskIdFromLocation(pathname, search);
}

export function useOpenProjectId(): string | null {
  return PROJECT_PATH.exec(useLocation().pathname)?.[1] ?? null;
}

/** From one task to the next adds no history: one step back always leaves the panel. */
export function useOpenTask() {
  const { pathname, search, state } = useLocation();
  const navigate = useNavigate();
  return useCallback(
    (id: string) => {
      const isPanelOpen = taskIdFromLocation(pathname, search) !== null;
      // The state must travel with the replacement. Without it the `taskPanel` mark would be lost,
      // and closing would rewrite the entry instead of stepping back.
      const how = isPanelOpen ? { replace: true, state } : { state: { taskPanel: true } };
      void navigate(withTask(pathname, search, id), how);
    },
    [navigate, pathname, search, state],
  );
}

export function useCloseTask() {
  const { pathname, search, state } = useLocation();
  const navigate = useNavigate();
  return useCallback(() => {
    // The mark means that the page under the panel is the previous entry. An address opened
    // directly has no such entry, so stepping back could leave Work.
    if (state?.taskPanel === true) void navigate(-1);
    else void navigate(withTask(pathname, search, null), { replace: true });
  }, [navigate, pathname, search, state]);
}

function withTask(pathname: string, search: string, id: string | null) {
  const query = new URLSearchParams(search);
  if (id === null) query.delete('task');
  else query.set('task', id);
  // An id in the path must go too, or that task would still be open after closing:
  // `/work/tasks/X/` becomes `/work/tasks`.
  return { pathname: pathname.replace(TASK_PATH, '/work/tasks'), search: query.toString() };
}

/** `go('projects/7')`. Inside Work, `go('tasks/7')` opens the panel over the current page. */
export function useWorkNavigate() {
  const { organizationId } = useWorkspace();
  const isInWork = /\/work(\/|$)/.test(useLocation().pathname);
  const navigate = useNavigate();
  const openTask = useOpenTask();
  return useCallback(
    (sub: string) => {
      // Matches a bare task id alone, so `tasks?scope=mine` is an ordinary page.
      const taskId = /^tasks\/([^/?#]+)$/.exec(sub)?.[1];
      if (taskId && isInWork) openTask(taskId);
      else void navigate(workPath(organizationId, sub));
    },
    [isInWork, navigate, openTask, organizationId],
  );
}

/** Below Work: `projectPath('7', 'tasks?view=board')`. */
export function projectPath(projectId: string, sub = ''): string {
  return `projects/${encodeURIComponent(projectId)}${sub && `/${sub}`}`;
}
