import type { WorkProject } from '#contracts/work/work.ts';
import { countIn, doneOfTotal, type WorkReading } from '#service/areas/work/work-reading.ts';
import type { Task } from '#service/areas/work/work-records.ts';

/** The share of its tasks that are done, and what they are counted from. */
export function progressOf(
  work: WorkReading,
  projectId: string,
): Pick<WorkProject, 'progress' | 'tasks'> {
  const tasks = plannedIn(work, projectId);
  const { total, done } = doneOfTotal(tasks);
  return {
    progress: total > 0 ? done / total : null,
    tasks: {
      total,
      completed: done,
      in_progress: countIn(tasks, 'in_progress'),
      blocked: countIn(tasks, 'blocked'),
      overdue: tasks.filter(work.isOverdue).length,
    },
  };
}

/** Without subtasks, like the list that a project's counters lead to. */
export function plannedIn(work: WorkReading, projectId: string): Task[] {
  return work.inProject(projectId).filter((task) => !task.parent_id);
}
