import { useWorkViewSetting } from './model/work-hooks.ts';

/** How projects and the calendar open on this device, each as a value with its setter. */
export function useDefaultViews() {
  return {
    projects: useWorkViewSetting('projects-view', 'list'),
    calendar: useWorkViewSetting('calendar-view', 'month'),
  };
}
