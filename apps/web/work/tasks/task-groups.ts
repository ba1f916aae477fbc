/*
 * Splits a list of tasks into labelled groups for one grouping. groupOf gives each task a key and
 * a label, and groupTasks collects the tasks under that key.
 */
import type { WorkTask } from '#contracts/work/work.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';
import { projectLabel } from '#work/model/project-label.ts';
import { PRIORITY_LABELS, TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import type { TaskFilters } from './task-filters.ts';

type Grouping = Exclude<TaskFilters['group'], 'none'>;
type Text = (key: DictionaryKey) => string;

/** In the order of each group's first task. */
export function groupTasks(tasks: readonly WorkTask[], by: Grouping, t: Text) {
  // A Map keeps its keys in the order they were first set, and setting a key again does not move
  // it. Tasks therefore keep their sorted order within a group.
  const groups = new Map<string, { key: string; label: string; tasks: WorkTask[] }>();
  for (const task of tasks) {
    const [key, label] = groupOf(task, by, t);
    const group = groups.get(key) ?? { key, label, tasks: [] };
    group.tasks.push(task);
    groups.set(key, group);
  }
  return [...groups.values()];
}

function groupOf(task: WorkTask, by: Grouping, t: Text): [key: string, label: string] {
  // There is no default, so a new grouping needs its own case.
  switch (by) {
    case 'status':
      return [task.status, t(TASK_STATUS_LABELS[task.status])];
    case 'priority':
      return [task.priority, t(PRIORITY_LABELS[task.priority])];
    case 'project':
      // Tasks without a project share the empty key and so form one group.
      return [task.project_id ?? '', projectLabel(task.project_id, task.project_name, t)];
    case 'assignee': {
      const names = task.assignees.map(({ name }) => name).join('، ');
      return [task.assignees[0]?.employeeId ?? '', names || t('unassigned')];
    }
  }
}
