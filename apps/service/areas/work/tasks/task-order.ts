/*
 * Holds the comparisons behind each way to sort tasks. They are chained with ||, so the next one
 * is asked only when the one before gives 0.
 */
import { TASK_PRIORITIES, TASK_STATUSES } from '#contracts/work/work.ts';
import type { TaskFilter } from '#contracts/work/work-calls.ts';
import { byDueDay } from '#rules/work/due-rules.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import type { Task } from '#service/areas/work/work-records.ts';

type Order = (one: Task, other: Task) => number;

/**
 * With one unfinished and the other not, this gives 0 - 1 = -1, and the unfinished one comes
 * first.
 */
const unfinishedFirst: Order = (one, other) =>
  Number(isUnfinished(other)) - Number(isUnfinished(one));

/** Or a card that was just completed would sink below months of old ones. */
const latestFinishedFirst: Order = (one, other) =>
  finishedDay(other).localeCompare(finishedDay(one));

/**
 * The due day goes before the day of completion. Two unfinished tasks both give an empty text, so
 * they tie and the next comparison decides.
 */
const finishedDay = (task: Task) =>
  isUnfinished(task) ? '' : (task.due_on ?? task.completed_on ?? '');

/**
 * What stands last in TASK_PRIORITIES comes first.
 */
const byPriority: Order = (one, other) =>
  TASK_PRIORITIES.indexOf(other.priority) - TASK_PRIORITIES.indexOf(one.priority);

export const TASK_ORDERS: Record<NonNullable<TaskFilter['sort']>, Order> = {
  due: (one, other) =>
    unfinishedFirst(one, other) ||
    latestFinishedFirst(one, other) ||
    byDueDay(one, other) ||
    byPriority(one, other),
  priority: (one, other) =>
    unfinishedFirst(one, other) || byPriority(one, other) || byDueDay(one, other),
  updated: (one, other) => other.updated_at.localeCompare(one.updated_at),
  name: (one, other) => one.name.localeCompare(other.name),
  // Follows the order of TASK_STATUSES alone, without putting unfinished tasks first.
  status: (one, other) =>
    TASK_STATUSES.indexOf(one.status) - TASK_STATUSES.indexOf(other.status) || byDueDay(one, other),
};
