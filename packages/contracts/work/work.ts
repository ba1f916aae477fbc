import type { MeetingTitle } from '#contracts/communications/meetings.ts';
import type { ActivityEvent } from '#contracts/records/records.ts';

// Days are YYYY-MM-DD on the company's calendar; a progress runs from 0 to 1.

export const TASK_STATUSES = ['open', 'in_progress', 'blocked', 'completed', 'cancelled'] as const;
export const TASK_PRIORITIES = ['low', 'normal', 'high', 'urgent'] as const;
export const PROJECT_STATUSES = ['active', 'completed', 'archived'] as const;
export const PROJECT_HEALTH_VALUES = ['on_track', 'at_risk', 'off_track'] as const;

export type TaskStatus = (typeof TASK_STATUSES)[number];
export type TaskPriority = (typeof TASK_PRIORITIES)[number];
export type ProjectStatus = (typeof PROJECT_STATUSES)[number];
export type ProjectHealth = (typeof PROJECT_HEALTH_VALUES)[number];
export type MilestoneState = 'completed' | 'in_progress' | 'upcoming' | 'overdue';

/** Of a task for which nobody chose one. */
export const USUAL_TASK_PRIORITY: TaskPriority = 'normal';

export interface Named {
  id: string;
  name: string;
}

export interface TaskAssignee {
  employeeId: string;
  /** Null for somebody without an account. */
  userId: string | null;
  name: string;
}

export interface TaskLabel extends Named {
  color: string;
}

interface TaskFields extends Named {
  status: TaskStatus;
  priority: TaskPriority;
  version: number;
  due_on: string | null;
  starts_on: string | null;
  overdue: boolean;
  project_id: string | null;
  project_name: string | null;
  parent_id: string | null;
  assignees: TaskAssignee[];
  labels: TaskLabel[];
  /** How many unfinished tasks it depends on. */
  waiting_on: number;
  approval_required: boolean;
  /** @ours With its project, which takes no new tasks, or with a task. It is late for nobody. */
  calledOff?: 'project' | 'task';
}

/** A task as lists show it. */
export interface WorkTask extends TaskFields {
  subtasks: { total: number; done: number };
  comments: number;
  attachments: number;
}

export interface TaskComment {
  id: string;
  body: string;
  author: { name: string; userId: string | null };
  created_at: string;
}

interface TaskAttachment extends Named {
  file_id: string;
  size_bytes: number;
}

export interface TaskDependency {
  id: string;
  task: Named & { status: TaskStatus };
}

export interface WorkTaskDetail extends TaskFields {
  description: string | null;
  project: Named | null;
  milestone_id: string | null;
  milestone_name: string | null;
  subtasks: WorkTask[];
  comments: TaskComment[];
  attachments: TaskAttachment[];
  dependencies: { dependsOn: TaskDependency[]; blocks: TaskDependency[] };
  /** Anything but "approved" and "rejected" counts as pending. */
  approval: { status: string } | null;
  meetings: { name: string }[];
  activity: ActivityEvent[];
  creator_name: string | null;
  created_at: string;
  /** @ours Shown to those who may restore it, and not to be changed until then. */
  archived?: true;
}

export interface TaskList {
  items: WorkTask[];
  /** All matches, beyond the page. */
  total: number;
  /** @ours The reader may list archived tasks, and restore them. */
  mayRestore?: boolean;
}

/** A task may stand in more than one of the lists. */
export interface MyWork
  extends Record<'overdue' | 'blocked' | 'today' | 'upcoming' | 'later', WorkTask[]> {
  day: string;
  linked: boolean;
  counts: Record<'open' | 'today' | 'overdue' | 'blocked' | 'upcoming' | 'completedToday', number>;
}

/** Whom the member may assign. Assignments take `memberId`; assignees are matched by `userId`. */
export interface AssigneeScope {
  scope: 'self' | 'everyone';
  items: { memberId: string; userId: string; name: string }[];
}

export interface WorkMilestone extends Named {
  description: string | null;
  due_on: string | null;
  state: MilestoneState;
  tasks: { total: number; done: number };
  version: number;
}

interface ProjectFields extends Named {
  description: string | null;
  status: ProjectStatus;
  due_on: string | null;
  /** Null without tasks. */
  progress: number | null;
  tasks: Record<'total' | 'completed' | 'in_progress' | 'blocked' | 'overdue', number>;
  last_update: { health: ProjectHealth; at: string; author: string | null } | null;
  created_at: string;
}

/** A project as lists show it. */
export interface WorkProject extends ProjectFields {
  /** Only the first few. */
  members: TaskAssignee[];
  member_count: number;
  customer_id: string | null;
  deal_id: string | null;
}

export interface ProjectRoom {
  worldId: string;
  worldName: string;
  roomId: string;
  roomName: string;
  roomNameAr: string | null;
}

export interface WorkProjectDetail extends ProjectFields {
  version: number;
  starts_on: string | null;
  owner: TaskAssignee | null;
  members: { id: string; role: 'owner' | 'member'; person: TaskAssignee }[];
  milestones: WorkMilestone[];
  files: number;
  customer_id: string | null;
  deal_id: string | null;
  customer: Named | null;
  deal: { name: string; status: string } | null;
  world_id: string | null;
  room_id: string | null;
  room: ProjectRoom | null;
  meetings: Named[];
  upcoming: WorkTask[];
  day: string;
  activity: ActivityEvent[];
}

export interface DependencyEdge {
  id: string;
  /** The task that waits. */
  task_id: string;
  depends_on_id: string;
}

export interface ProjectGraph {
  tasks: WorkTask[];
  edges: DependencyEdge[];
  milestones: WorkMilestone[];
  day: string;
}

export interface ProjectUpdate {
  id: string;
  health: ProjectHealth;
  body: string;
  created_at: string;
  author: { name: string } | null;
}

export interface ProjectFile extends Named {
  mime_type: string;
  size_bytes: number;
  uploader_name: string | null;
  updated_at: string;
  /** Null when the file belongs to the project itself. */
  task_id: string | null;
  task_name: string | null;
}

export interface RoomProject {
  project: WorkProject | null;
  milestones: WorkMilestone[];
  tasks: WorkTask[];
}

export interface KeyResult extends Named {
  current: number;
  target: number;
  /** "count" is not shown. */
  unit: string;
  progress: number;
  version: number;
}

export interface Objective extends Named {
  progress: number | null;
  version: number;
  keyResults: KeyResult[];
}

export interface WorkGoal extends Named {
  due_on: string | null;
  version: number;
  owner: TaskAssignee | null;
  progress: number | null;
  objectives: Objective[];
}

export interface TeamRow
  extends Record<
    'open' | 'in_progress' | 'blocked' | 'overdue' | 'completed30' | 'projects',
    number
  > {
  memberId: string;
  userId: string;
  name: string;
  position?: string | null;
  department?: string | null;
}

export interface WorkCalendar {
  day: string;
  /** Those that touch the range; ours adds the first unfinished ones that have no day yet. */
  tasks: WorkTask[];
  /** @ours How many have no day yet, also beyond those. */
  undated?: number;
  milestones: (WorkMilestone & {
    /** @ours */
    project_id?: string;
  })[];
}

export interface CalendarEvents {
  /** `host` is true when the reader holds it. */
  meetings: (MeetingTitle & { id: string; status: string; startsAt: string; host: boolean })[];
  leave: { name: string; startsOn: string; endsOn: string }[];
}

export interface WorkReport {
  from: string;
  to: string;
  tasks: Record<
    'completed_in_range' | 'created_in_range' | 'overdue' | 'blocked' | 'completed_on_time',
    number
  >;
  /** Oldest week first. */
  trend: { week: string; completed: number; created: number }[];
  byStatus: Partial<Record<TaskStatus, number>>;
  projects: { active: number; completed: number };
  delivery: Pick<WorkProject, 'id' | 'name' | 'tasks' | 'progress' | 'due_on' | 'last_update'>[];
}
