/*
 * Describes the calls for tasks, projects, goals, calendar and reports in one table, keyed by HTTP
 * method and path. Small field schemas are combined into filters, creations and changes, which the
 * three call tables use and WORK_CALLS spreads together with a few calls of its own. The zod
 * schemas check input at run time, while the answer types given to "gives" exist for the compiler
 * alone. The schemas are constants built at load, so each has to stand above those that use it.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import { Versioned } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import type { ActivityEvent } from '#contracts/records/records.ts';
import {
  type AssigneeScope,
  type CalendarEvents,
  type MyWork,
  PROJECT_HEALTH_VALUES,
  PROJECT_STATUSES,
  type ProjectFile,
  type ProjectGraph,
  type ProjectUpdate,
  type RoomProject,
  TASK_PRIORITIES,
  TASK_STATUSES,
  type TaskList,
  type TeamRow,
  type WorkCalendar,
  type WorkGoal,
  type WorkProject,
  type WorkProjectDetail,
  type WorkReport,
  type WorkTask,
  type WorkTaskDetail,
} from './work.ts';
import {
  MAX_COMMENT_LENGTH,
  MAX_DESCRIPTION_LENGTH,
  MAX_LABEL_LENGTH,
  MAX_UNIT_LENGTH,
  MAX_UPDATE_LENGTH,
  MAX_WORK_NAME_LENGTH,
} from './work-limits.ts';

/**
 * Any text that is not empty passes; the form of an id is not checked here.
 */
const Id = z.string().min(1);
const Name = visibleName({ max: MAX_WORK_NAME_LENGTH });
const Description = z.string().max(MAX_DESCRIPTION_LENGTH);
/**
 * The check runs on the text and leaves it as it is, so a day stays a string and never becomes a
 * Date.
 */
const Day = z.string().refine(isDay, 'Not a day of the calendar');
const Status = z.enum(TASK_STATUSES);
const Priority = z.enum(TASK_PRIORITIES);
/**
 * Turns text into a number first: "20" gives 20, while "-1", "1.5" and "ten" fail. As "optional"
 * comes last, a missing value stays undefined and is not coerced to NaN, which would be refused.
 */
const Count = z.coerce.number().int().min(0).optional();
/**
 * Reads words such as "true" and "false". Coercing to a boolean would not do, since the text
 * "false" would become true.
 */
const Flag = z.stringbool().optional();
const Limit = z.object({ limit: Count });
const Range = z.object({ from: Day, to: Day });
const OneMember = z.object({ memberId: Id });

/**
 * Splits one text into a list, then checks every item: "open,,blocked" gives open and blocked,
 * because empty pieces are dropped first. An empty text gives an empty list, a missing one gives
 * undefined, and a single unknown word refuses the whole list.
 */
function commaList<Item extends string>(item: z.ZodType<Item, string>) {
  return z
    .string()
    .transform((text) => text.split(',').filter(Boolean))
    .pipe(z.array(item))
    .optional();
}

/**
 * Numbers, flags and lists are read from text here, so what goes in differs in type from what
 * comes out. The "ours" mark is metadata and changes nothing about what passes.
 */
const TaskFilter = z.object({
  scope: z.enum(['mine', 'team', 'all']).optional(),
  status: commaList(Status),
  priority: commaList(Priority),
  assigneeUserId: Id.optional(),
  projectId: Id.optional(),
  milestoneId: Id.optional(),
  label: z.string().optional(),
  overdue: Flag,
  unassigned: Flag,
  includeSubtasks: Flag,
  /** Those that can be restored, and no others. */
  archived: Flag.meta({ ours: true }),
  q: z.string().optional(),
  sort: z.enum(['due', 'priority', 'updated', 'name', 'status']).optional(),
  limit: Count,
  offset: Count,
});

/**
 * Picks its filters from TaskFilter, so a change to one of them there applies here too. Unlike
 * these, "from" and "to" are required. Paging and sorting are not picked, and zod drops such keys
 * if they are sent.
 */
const CalendarQuery = TaskFilter.pick({
  scope: true,
  status: true,
  priority: true,
  assigneeUserId: true,
  projectId: true,
}).extend(Range.shape);

/**
 * The status here is narrower than that of a project: "active" or "all" pass, "completed" and
 * "archived" do not.
 */
const ProjectFilter = z.object({
  status: z.enum(['active', 'all']).optional(),
  q: z.string().optional(),
  sort: z.enum(['due', 'updated', 'name', 'progress']).optional(),
  limit: Count,
  customerId: Id.optional().meta({ ours: true }),
});

/**
 * Only the name is required. A field without a value has to be left out, since null is refused
 * here, unlike in a change. There is no status to choose.
 */
const NewTask = z.object({
  name: Name,
  priority: Priority.optional(),
  description: Description.optional(),
  projectId: Id.optional(),
  milestoneId: Id.optional(),
  parentId: Id.optional(),
  dueOn: Day.optional(),
  startsOn: Day.optional(),
  assignee: OneMember.extend({ type: z.literal('member') }).optional(),
});

// In a change, null clears a field and a missing one stays as it is.
const TaskChange = Versioned.extend({
  name: Name.optional(),
  description: Description.nullish(),
  priority: Priority.optional(),
  dueOn: Day.nullish(),
  startsOn: Day.nullish(),
  projectId: Id.nullish(),
  milestoneId: Id.nullish(),
});

/**
 * Exactly one change may go with the ids: a status alone passes, while none at all, or a status
 * with a priority, fails. Unknown keys are stripped before the count. Keys are counted and not
 * values, so leave an unused one out instead of setting it to undefined. The list of ids may be
 * empty and ends at 500.
 */
const BulkChange = z
  .object({
    ids: z.array(Id).max(500),
    status: Status.optional(),
    priority: Priority.optional(),
    assignMemberId: Id.optional(),
  })
  .refine(({ ids: _ids, ...change }) => Object.keys(change).length === 1, 'Name one change');

/** Of the tasks that a bulk change names, in the same order. */
const ShownTasks = { versions: z.array(z.int()) };

const NewProject = z.object({
  name: Name,
  description: Description.optional(),
  startsOn: Day.optional(),
  dueOn: Day.optional(),
  customerId: Id.optional(),
  dealId: Id.optional(),
});

/**
 * Takes what NewProject does not: a room, named by worldId and roomId, and a status. The status
 * may be left out but, like the name, cannot be null.
 */
const ProjectChange = Versioned.extend({
  name: Name.optional(),
  description: Description.nullish(),
  startsOn: Day.nullish(),
  dueOn: Day.nullish(),
  customerId: Id.nullish(),
  dealId: Id.nullish(),
  worldId: Id.nullish(),
  roomId: Id.nullish(),
  status: z.enum(PROJECT_STATUSES).optional(),
});

/**
 * Types share their names with the schemas. For the filters this is the parsed side: a status sent
 * as "open,blocked" is a list of two here.
 */
export type TaskFilter = z.output<typeof TaskFilter>;
export type CalendarQuery = z.output<typeof CalendarQuery>;
export type ProjectFilter = z.output<typeof ProjectFilter>;
export type NewTask = z.infer<typeof NewTask>;
export type TaskChange = z.infer<typeof TaskChange>;
export type BulkChange = z.infer<typeof BulkChange>;
export type NewProject = z.infer<typeof NewProject>;
export type ProjectChange = z.infer<typeof ProjectChange>;

/** Of a change whose result the page loads anew. */
type Saved = { id: string };

/**
 * The general change of a task has no status or assignee. A status goes through "transition",
 * whose reason must be present but may be empty, or through the bulk call; assignees have calls of
 * their own. A comment is trimmed before its length is checked, so one made of spaces fails.
 */
const TASK_CALLS = {
  'GET work/my': takes(Limit).gives<MyWork>(),
  'GET work/tasks': takes(TaskFilter).gives<TaskList>(),
  'GET work/tasks/:id': gives<WorkTaskDetail>(),
  'GET tasks/assignees': gives<AssigneeScope>(),
  'POST tasks': takes(NewTask).gives<WorkTask>(),
  'POST work/tasks/bulk': seeing(
    ShownTasks,
    takes(BulkChange).gives<{ results: { id: string; ok: boolean }[] }>(),
  ),
  'POST work/tasks/:id': takes(TaskChange).gives<WorkTask>(),
  'POST records/tasks/:id/transition': takes(
    Versioned.extend({ status: Status, reason: z.string().max(500) }),
  ).gives<WorkTask>(),
  'POST records/tasks/:id/archive': takes(Versioned).gives<Unread>(),
  /** @ours */
  'POST records/tasks/:id/restore': takes(Versioned).gives<Unread>(),
  'POST work/tasks/:id/assign': takes(OneMember).gives<Unread>(),
  'POST work/tasks/:id/unassign': takes(OneMember).gives<Unread>(),
  'POST work/tasks/:id/dependencies': takes(z.object({ dependsOnId: Id })).gives<Unread>(),
  'POST work/tasks/:id/dependencies/:dependencyId/remove': gives<Unread>(),
  'POST work/tasks/:id/comments': takes(
    z.object({ body: z.string().trim().min(1).max(MAX_COMMENT_LENGTH), mentions: z.array(Id) }),
  ).gives<Unread>(),
  'POST work/tasks/:id/attachments': takes(z.object({ fileId: Id })).gives<Unread>(),
  'POST work/tasks/:id/attachments/:attachmentId/remove': gives<Unread>(),
  'POST work/tasks/:id/labels': takes(
    z.object({
      name: visibleName({ max: MAX_LABEL_LENGTH }),
      color: z.string().regex(COLOUR_PATTERN),
    }),
  ).gives<Unread>(),
  'POST work/tasks/:id/labels/:labelId/remove': gives<Unread>(),
};

/**
 * Removals are POST calls as well. A member to remove is named in the body, whereas a task's label
 * or attachment is named in the path. The text of an update is trimmed first, so blanks alone
 * fail.
 */
const PROJECT_CALLS = {
  'GET work/projects': takes(ProjectFilter).gives<{
    items: WorkProject[];
    summary: { active: number };
  }>(),
  'GET work/projects/:id': gives<WorkProjectDetail>(),
  'GET work/projects/:id/graph': gives<ProjectGraph>(),
  'GET work/projects/:id/files': gives<{ items: ProjectFile[] }>(),
  'GET work/projects/:id/updates': gives<{ items: ProjectUpdate[] }>(),
  'GET work/projects/:id/activity': takes(Limit).gives<{ items: ActivityEvent[] }>(),
  'GET work/room-project': takes(z.object({ worldId: Id, roomId: Id })).gives<RoomProject>(),
  'POST projects': takes(NewProject).gives<Saved>(),
  'POST work/projects/:id': takes(ProjectChange).gives<Unread>(),
  'POST records/projects/:id/archive': takes(Versioned).gives<Unread>(),
  'POST work/projects/:id/updates': takes(
    z.object({
      health: z.enum(PROJECT_HEALTH_VALUES),
      body: z.string().trim().min(1).max(MAX_UPDATE_LENGTH),
    }),
  ).gives<Unread>(),
  'POST work/projects/:id/members': takes(
    OneMember.extend({ role: z.enum(['owner', 'member']) }),
  ).gives<Unread>(),
  'POST work/projects/:id/members/remove': takes(OneMember).gives<Unread>(),
  'POST work/projects/:id/milestones': takes(
    z.object({ name: Name, dueOn: Day.optional(), description: Description.optional() }),
  ).gives<Unread>(),
  'POST work/milestones/:id': takes(
    Versioned.extend({
      name: Name.optional(),
      dueOn: Day.nullish(),
      description: Description.nullish(),
      completed: z.boolean().optional(),
    }),
  ).gives<Unread>(),
};

/**
 * Changing a goal takes its name and day every time: null clears the day, but leaving it out
 * fails. A key result needs a target above zero, while its current value may be zero or negative.
 * Its unit is set on creation, and the change call does not take one.
 */
const GOAL_CALLS = {
  'GET work/goals': gives<{ items: WorkGoal[]; overall: number | null }>(),
  'POST work/goals': takes(
    z.object({ name: Name, ownerMemberId: Id.optional(), dueOn: Day.optional() }),
  ).gives<Unread>(),
  'POST work/goals/:id': takes(
    Versioned.extend({ name: Name, dueOn: Day.nullable() }),
  ).gives<Unread>(),
  'POST work/objectives': takes(z.object({ goalId: Id, name: Name })).gives<Unread>(),
  'POST work/key-results': takes(
    z.object({
      objectiveId: Id,
      name: Name,
      target: z.number().positive(),
      current: z.number(),
      unit: visibleName({ max: MAX_UNIT_LENGTH }),
    }),
  ).gives<Unread>(),
  'POST work/key-results/:id': takes(
    Versioned.extend({
      current: z.number(),
      target: z.number().positive().optional(),
      name: Name.optional(),
    }),
  ).gives<Unread>(),
  'POST work/goals/:id/archive': takes(Versioned).gives<Unread>(),
  'POST work/objectives/:id/archive': takes(Versioned).gives<Unread>(),
  'POST work/key-results/:id/archive': takes(Versioned).gives<Unread>(),
};

/** All of them lie below "company/". */
export const WORK_CALLS = {
  ...TASK_CALLS,
  ...PROJECT_CALLS,
  ...GOAL_CALLS,
  'GET work/calendar': takes(CalendarQuery).gives<WorkCalendar>(),
  'GET calendar/events': takes(Range).gives<CalendarEvents>(),
  'GET work/team': takes(Limit).gives<{ items: TeamRow[] }>(),
  'GET work/reports': takes(Range).gives<WorkReport>(),
};

/**
 * WORK_CALLS carries no type annotation, so this keeps every path as a literal key with its own
 * input and answer. Annotating it as a general record would lose them.
 */
export type WorkCalls = typeof WORK_CALLS;
