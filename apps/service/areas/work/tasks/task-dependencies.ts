import { randomUUID } from 'node:crypto';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { getTask, type Task } from '#service/areas/work/work-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { saveTask } from './task-news.ts';

export function addDependency(caller: MemberContext, task: Task, dependsOnId: string): Task {
  const prerequisite = getTask(caller, dependsOnId);
  if (task.dependencies.some((edge) => edge.depends_on_id === dependsOnId)) return task;
  if (!task.project_id || prerequisite.project_id !== task.project_id) {
    throw conflict('DEPENDENCY_OUTSIDE_PROJECT', 'A task can only wait for one of its project.');
  }
  if (chainOf(new WorkReading(caller), dependsOnId).has(task.id)) {
    throw conflict('DEPENDENCY_CYCLE', 'These tasks would wait for each other.');
  }
  const dependencies = [...task.dependencies, { id: randomUUID(), depends_on_id: dependsOnId }];
  return saveTask(caller, { ...task, dependencies }, 'task.dependency_added');
}

/** The task and all that it waits for, however indirectly. */
function chainOf(work: WorkReading, taskId: string): Set<string> {
  const chain = new Set([taskId]);
  for (const id of chain) {
    for (const edge of work.find(id)?.dependencies ?? []) chain.add(edge.depends_on_id);
  }
  return chain;
}
