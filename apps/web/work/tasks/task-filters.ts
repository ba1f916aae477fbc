/*
 * Turns the strings of the page address into typed filters, and those filters into the query for
 * the task service. The address is all strings, with an empty one for "not set"; readFilters
 * replaces unknown values by defaults, so queryOf can rely on what it gets.
 */
import { TASK_PRIORITIES, TASK_STATUSES } from '#contracts/work/work.ts';

export const TASKS_PAGE_SIZE = 100;
export const TASKS_UNPAGED_LIMIT = 500;

export const SCOPES = ['mine', 'team', 'all'] as const;
export const SORTS = ['due', 'priority', 'updated', 'name', 'status'] as const;
export const GROUPINGS = ['none', 'status', 'project', 'assignee', 'priority'] as const;

/** The keys that narrow the list; scope, sort and group do not count among them. */
export const NO_FILTERS = {
  status: '',
  priority: '',
  assignee: '',
  project: '',
  milestone: '',
  label: '',
  overdue: '',
  unassigned: '',
  archived: '',
  q: '',
};

export const EMPTY_ADDRESS = {
  ...NO_FILTERS,
  view: '',
  scope: '',
  sort: '',
  group: '',
  offset: '',
};

export type TaskAddress = typeof EMPTY_ADDRESS;
export type TaskFilters = ReturnType<typeof readFilters>;
export type ChangeFilters = (changes: Partial<TaskAddress>) => void;

/** What an address asks for, with a default in place of every value that means nothing. */
export function readFilters(address: TaskAddress, projectId?: string) {
  // An unknown status or priority becomes undefined and so counts as no filter. On a project's
  // page the address's project is blanked, so the page's own project is not counted as a filter
  // either.
  const narrowing = {
    status: TASK_STATUSES.find((status) => status === address.status),
    priority: TASK_PRIORITIES.find((priority) => priority === address.priority),
    assignee: address.assignee,
    project: projectId ? '' : address.project,
    milestone: address.milestone,
    label: address.label,
    overdue: address.overdue === '1',
    unassigned: address.unassigned === '1',
    archived: address.archived === '1',
    q: address.q,
  };
  // With q 'tax' and overdue '1', isFiltered is true and filterCount is 1. An offset of '-5' or of
  // ten digits fails the pattern and becomes 0.
  return {
    ...narrowing,
    isFiltered: Object.values(narrowing).some(Boolean),
    /** The search box, always in sight, does not count. */
    filterCount: Object.values({ ...narrowing, q: '' }).filter(Boolean).length,
    projectId: projectId ?? address.project,
    scope: SCOPES.find((scope) => scope === address.scope) ?? (projectId ? 'all' : 'mine'),
    sort: SORTS.find((sort) => sort === address.sort) ?? 'due',
    group: GROUPINGS.find((group) => group === address.group) ?? 'none',
    offset: /^\d{1,9}$/.test(address.offset) ? Number(address.offset) : 0,
  };
}

export function queryOf(filters: TaskFilters, { isBoard }: { isBoard: boolean }) {
  const { scope, status, priority, projectId, label, q, sort, overdue, unassigned } = filters;
  // The board and grouped lists need their tasks together, so they ask for up to 500 from the
  // start and ignore an offset left in the address.
  const isPaged = !isBoard && filters.group === 'none';
  return {
    scope,
    status: status && !isBoard ? [status] : null,
    priority: priority ? [priority] : null,
    archived: filters.archived && !isBoard,
    assigneeUserId: filters.assignee,
    milestoneId: filters.milestone,
    ...{ projectId, label, q, sort, overdue, unassigned },
    limit: isPaged ? TASKS_PAGE_SIZE : TASKS_UNPAGED_LIMIT,
    offset: isPaged ? filters.offset : 0,
  };
}
