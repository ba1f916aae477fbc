/*
 * Builds the set of calls that Work makes to the service for one company. The task, project and
 * goal groups share one caller bound to the company's path, while notifications and uploads take
 * theirs from the client. A call is named by method and route, and ids fill the `:` parts in
 * order. Filters pass through `workQuery` first, so pages can hand over their state as it is.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { FileCalls } from '#contracts/files/file-calls.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import type { VisitedSections } from '#contracts/notifications/notifications.ts';
import type { TaskStatus } from '#contracts/work/work.ts';
import type {
  CalendarQuery,
  ProjectFilter,
  TaskFilter,
  WorkCalls,
} from '#contracts/work/work-calls.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { ApiScope } from '#core/service/api-scope.ts';
import { productApi } from '#core/service/product-api.ts';

/** A filter as a page holds it: what is not chosen may be null, empty or false. */
type Loose<Filter> = { [Key in keyof Filter]?: Filter[Key] | null | '' | false };

/**
 * These values are also path segments: `archiveGoal` puts them straight into its route, so they
 * must keep the spelling of the routes.
 */
export type GoalLevel = 'goals' | 'objectives' | 'key-results';
/**
 * Derived from the function, so an operation added to a group below appears in the type by itself.
 */
export type WorkApi = ReturnType<typeof workApi>;

export function workApi(organizationId: string, client = productApi) {
  // Routes are relative to this prefix: for `acme`, `work/projects` is sent to
  // `organizations/acme/company/work/projects`.
  const scope = new ApiScope(client.http, encoded`organizations/${organizationId}/company/`);
  const call = callsIn<WorkCalls>(scope);
  return {
    ...taskOperations(call),
    ...projectOperations(call),
    ...goalOperations(call),
    ...notificationOperations(client.calls<NotificationCalls>(organizationId)),
    // `from` and `to` are taken out before the filter is thinned, so the two required days are
    // sent whatever else is chosen.
    calendar: ({ from, to, ...filter }: Loose<CalendarQuery> & { from: string; to: string }) =>
      call('GET work/calendar')({ from, to, ...workQuery<Partial<CalendarQuery>>(filter) }),
    calendarEvents: call('GET calendar/events'),
    team: call('GET work/team'),
    reports: (from: string, to: string) => call('GET work/reports')({ from, to }),
    archive: (collection: 'tasks' | 'projects', id: string, version: number) =>
      call(`POST records/${collection}/:id/archive`)(id, { version }),
    uploadFile: client.calls<FileCalls>(organizationId)('POST company/files'),
    /** Hands the file to the person, under `name`. */
    download: async (fileId: string, name: string) =>
      saveAnswer(await scope.response(encoded`files/${fileId}/download`), name),
  };
}

/** Only what is chosen; 0 counts as chosen. */
function workQuery<Filter>(filter: Loose<Filter>): Filter {
  // `{ q: '', overdue: false, limit: 100, offset: 0 }` leaves `limit` and `offset`. The extra test
  // for 0 is what keeps the first page's offset. An empty array is truthy and stays. The cast is
  // unchecked: a required field that is null would simply be missing.
  const chosen = Object.entries(filter).filter(([, value]) => value || value === 0);
  return Object.fromEntries(chosen) as Filter;
}

/**
 * Operations given as a bare `call(...)` take their arguments in route order: `removeLabel('t1',
 * 'l9')` fills `:id`, then `:labelId`. The others are wrapped to turn plain arguments into a body
 * or query.
 */
function taskOperations(call: Caller<WorkCalls>) {
  return {
    my: (limit = 8) => call('GET work/my')({ limit }),
    // Several statuses travel as one parameter, joined by commas: `['open', 'blocked']` arrives as
    // `status=open%2Cblocked`.
    tasks: (filter: Loose<TaskFilter>) => call('GET work/tasks')(workQuery<TaskFilter>(filter)),
    task: call('GET work/tasks/:id'),
    assignees: call('GET tasks/assignees'),
    createTask: call('POST tasks'),
    updateTask: call('POST work/tasks/:id'),
    // The caller passes the version of the task it holds, and it goes in the body beside the new
    // status, as it does for restoring and archiving.
    transition: (id: string, version: number, status: TaskStatus, reason: string) =>
      call('POST records/tasks/:id/transition')(id, { version, status, reason }),
    restoreTask: (id: string, version: number) =>
      call('POST records/tasks/:id/restore')(id, { version }),
    assign: (id: string, memberId: string) =>
      call('POST work/tasks/:id/assign', { repeatable: true })(id, { memberId }),
    unassign: (id: string, memberId: string) =>
      call('POST work/tasks/:id/unassign', { repeatable: true })(id, { memberId }),
    bulk: call('POST work/tasks/bulk'),
    addDependency: (id: string, dependsOnId: string) =>
      call('POST work/tasks/:id/dependencies')(id, { dependsOnId }),
    removeDependency: call('POST work/tasks/:id/dependencies/:dependencyId/remove'),
    comment: (id: string, body: string, mentions: string[]) =>
      call('POST work/tasks/:id/comments')(id, { body, mentions }),
    attach: (id: string, fileId: string) => call('POST work/tasks/:id/attachments')(id, { fileId }),
    detach: call('POST work/tasks/:id/attachments/:attachmentId/remove'),
    addLabel: (id: string, name: string, color: string) =>
      call('POST work/tasks/:id/labels', { repeatable: true })(id, { name, color }),
    removeLabel: call('POST work/tasks/:id/labels/:labelId/remove'),
  };
}

function projectOperations(call: Caller<WorkCalls>) {
  return {
    // The default lets `projects()` be called bare, which sends no query at all.
    projects: (filter: Loose<ProjectFilter> = {}) =>
      call('GET work/projects')(workQuery<ProjectFilter>(filter)),
    project: call('GET work/projects/:id'),
    graph: call('GET work/projects/:id/graph'),
    files: call('GET work/projects/:id/files'),
    updates: call('GET work/projects/:id/updates'),
    activity: (id: string, limit = 60) => call('GET work/projects/:id/activity')(id, { limit }),
    roomProject: (worldId: string, roomId: string) =>
      call('GET work/room-project')({ worldId, roomId }),
    createProject: call('POST projects'),
    updateProject: call('POST work/projects/:id'),
    postUpdate: call('POST work/projects/:id/updates'),
    // Making someone an owner has to be asked for: `addMember('p', 'm')` sends the role `member`.
    addMember: (id: string, memberId: string, role: 'owner' | 'member' = 'member') =>
      call('POST work/projects/:id/members', { repeatable: true })(id, { memberId, role }),
    // The member is named in the body here, whereas labels and attachments are removed by an id in
    // the path.
    removeMember: (id: string, memberId: string) =>
      call('POST work/projects/:id/members/remove')(id, { memberId }),
    createMilestone: call('POST work/projects/:id/milestones'),
    updateMilestone: call('POST work/milestones/:id'),
  };
}

function goalOperations(call: Caller<WorkCalls>) {
  return {
    goals: call('GET work/goals'),
    createGoal: call('POST work/goals'),
    updateGoal: call('POST work/goals/:id'),
    // One operation serves all three levels: `archiveGoal('key-results', 'k', 2)` posts
    // `{"version":2}` to `work/key-results/k/archive`.
    archiveGoal: (kind: GoalLevel, id: string, version: number) =>
      call(`POST work/${kind}/:id/archive`)(id, { version }),
    createObjective: (goalId: string, name: string) =>
      call('POST work/objectives')({ goalId, name }),
    createKeyResult: call('POST work/key-results'),
    updateKeyResult: call('POST work/key-results/:id'),
  };
}

function notificationOperations(call: Caller<NotificationCalls>) {
  // One route with two kinds of body. A missing id is undefined, which JSON leaves out, so
  // `readNotification()` sends `{}`.
  const markRead = call('POST company/notifications/read', { repeatable: true });
  return {
    notifications: call('GET company/notifications'),
    /** Without an id, all of them. */
    readNotification: (id?: string) => markRead({ id }),
    readSections: (visited: VisitedSections) => markRead(visited),
  };
}
