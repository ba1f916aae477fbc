/*
 * Wraps the pages of the work area as lazy components, each from a dynamic import and the name of
 * the export to take from it. That name has to match an export of the imported module.
 */
import { lazyPage } from '#core/routes/lazy-page.tsx';
import type { TaskPanelProps } from './panel/task-panel.tsx';
import type { TasksViewProps } from './tasks/tasks-view.tsx';

// The pages that the area routes to. Each is fetched when it is first shown.

export const MyWorkPage = lazyPage(() => import('./my-work/my-work-page.tsx'), 'MyWorkPage');

/**
 * This page takes props, so their type is given explicitly. It comes from a type-only import,
 * which is erased and does not load the page early.
 */
export const TasksView = lazyPage<'TasksView', TasksViewProps>(
  () => import('./tasks/tasks-view.tsx'),
  'TasksView',
);

export const TaskPanel = lazyPage<'TaskPanel', TaskPanelProps>(
  () => import('./panel/task-panel.tsx'),
  'TaskPanel',
);

export const Calendar = lazyPage(() => import('./calendar/calendar-page.tsx'), 'Calendar');

export const Team = lazyPage(() => import('./team/team-page.tsx'), 'Team');

export const Goals = lazyPage(() => import('./goals/goals-page.tsx'), 'Goals');

export const WorkReports = lazyPage(() => import('./reports/work-reports.tsx'), 'WorkReports');

export const ProjectsPage = lazyPage(
  () => import('./projects/list/projects-page.tsx'),
  'ProjectsPage',
);

export const ProjectPage = lazyPage(() => import('./projects/project-page.tsx'), 'ProjectPage');
