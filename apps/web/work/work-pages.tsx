import type { Named } from '#contracts/work.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

// The pages that the area routes to. Each is fetched when it is first shown:
// `export const Goals = lazyPage(() => import('./goals/goals-page.tsx'), 'Goals');`

export const MyWorkPage = () => <NotBuiltYet />;

export const TasksView = (_props: { projects: Named[] }) => <NotBuiltYet />;

export const TaskPanel = (_props: { taskId: string; onClose(): void; onChanged(): void }) => null;

export const Calendar = (_props: { projects: Named[] }) => <NotBuiltYet />;

export const Team = () => <NotBuiltYet />;

export const Goals = () => <NotBuiltYet />;

export const WorkReports = lazyPage(() => import('./reports/work-reports.tsx'), 'WorkReports');

export const ProjectsPage = () => <NotBuiltYet />;

export const ProjectPage = () => <NotBuiltYet />;
