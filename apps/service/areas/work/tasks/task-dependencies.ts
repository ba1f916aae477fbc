/*
 * Guards the rule that tasks of a project never wait for each other in a circle. Adding a
 * dependency refuses one that would close a circle, and openCircles cuts such dependencies when
 * tasks return or change project. Both ask chainOf, which follows the stored dependencies.
 */
import { randomUUID } from 'node:crypto';
import {
  getTask,
  isAwaited,
  isListed,
  type Task,
  tasksOf,
} from '#service/areas/work/work-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { saveTask } from './task-news.ts';

export function addDependency(caller: MemberContext, task: Task, dependsOnId: string): Task {
  const prerequisite = getTask(caller, dependsOnId);
  if (!task.project_id || prerequisite.project_id !== task.project_id) {
    throw conflict('DEPENDENCY_OUTSIDE_PROJECT', 'A task can only wait for one of its project.');
  }
  if (task.dependencies.some((edge) => edge.depends_on_id === dependsOnId)) return task;
  // If A waits for B and B for C, the chain of A is A, B, C, so C cannot wait for A. A chain
  // starts with its own task, which rules out waiting for itself.
  if (chainOf(caller, dependsOnId).has(task.id)) {
    throw conflict('DEPENDENCY_CYCLE', 'These tasks would wait for each other.');
  }
  const dependencies = [...task.dependencies, { id: randomUUID(), depends_on_id: dependsOnId }];
  return saveTask(caller, { ...task, dependencies }, 'task.dependency_added');
}

/**
 * While tasks were archived or in another project, others may have come to wait for each other round
 * them. What was decided since holds.
 */
export function openCircles(company: CompanyContext, cameBack: readonly Pick<Task, 'id'>[]): void {
  // Each task is read anew, so cuts made earlier in the loop count. If A and B wait for each
  // other, A loses its dependency and B then keeps its own.
  for (const { id } of cameBack) {
    const { dependencies } = getTask(company, id);
    const open = dependencies.filter((edge) => !chainOf(company, edge.depends_on_id).has(id));
    if (open.length < dependencies.length) tasksOf(company).update(id, { dependencies: open });
  }
}

/** The task and all that it waits for, however indirectly. */
function chainOf(company: CompanyContext, taskId: string): Set<string> {
  const stored = tasksOf(company);
  const chain = new Set([taskId]);
  // The set grows while the loop runs, and the loop reaches the added ids too. An id enters once,
  // so even a circle comes to an end.
  for (const id of chain) {
    const task = stored.find(id);
    if (!isListed(task)) continue;
    for (const { depends_on_id: next } of task.dependencies) {
      if (isAwaited(task, stored.find(next))) chain.add(next);
    }
  }
  return chain;
}
