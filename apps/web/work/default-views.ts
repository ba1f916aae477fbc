import { useWorkViewSetting } from './model/work-hooks.ts';

/** How projects and the calendar open on this device, each as a value with its setter. */
export function useDefaultViews() {
  const [projects, setProjects] = useWorkViewSetting('projects-view', 'list');
  const [, setProjectsPage] = useWorkViewSetting('projects-view-2', projects);
  // The latest choice holds, also over an earlier one on the page itself.
  const chooseProjects = (view: string) => {
    setProjects(view);
    setProjectsPage(view);
  };
  return {
    projects: [projects, chooseProjects] as const,
    calendar: useWorkViewSetting('calendar-view', 'month'),
  };
}
