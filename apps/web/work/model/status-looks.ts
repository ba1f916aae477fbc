/*
 * Maps each status, priority and milestone state to a tone and to a label. The tables are plain
 * lookups by the contract's value, and a label is a dictionary key that still has to be
 * translated.
 */
import type {
  MilestoneState,
  ProjectStatus,
  TaskPriority,
  TaskStatus,
} from '#contracts/work/work.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';

/**
 * `Record` requires an entry for each value of the union, so a value added to the contract fails
 * type checking until it has a tone here.
 */
type Tones<Value extends string> = Readonly<Record<Value, Tone>>;
type Labels<Value extends string> = Readonly<Record<Value, DictionaryKey>>;

/**
 * `open` and `cancelled` differ in tone, so a task not begun isn't taken for one given up.
 */
export const TASK_STATUS_TONES: Tones<TaskStatus> = {
  open: 'muted',
  in_progress: 'info',
  blocked: 'danger',
  completed: 'success',
  cancelled: 'outline',
};

export const TASK_STATUS_LABELS: Labels<TaskStatus> = {
  open: 'taskOpen',
  in_progress: 'taskInProgress',
  blocked: 'taskBlocked',
  completed: 'taskCompleted',
  cancelled: 'taskCancelled',
};

export const PRIORITY_TONES: Tones<TaskPriority> = {
  low: 'muted',
  normal: 'info',
  high: 'warning',
  urgent: 'danger',
};

export const PRIORITY_LABELS: Labels<TaskPriority> = {
  low: 'priorityLow',
  normal: 'priorityNormal',
  high: 'priorityHigh',
  urgent: 'priorityUrgent',
};

export const PROJECT_STATUS_TONES: Tones<ProjectStatus> = {
  active: 'info',
  completed: 'success',
  archived: 'muted',
};

export const PROJECT_STATUS_LABELS: Labels<ProjectStatus> = {
  active: 'projectActive',
  completed: 'projectCompleted',
  archived: 'projectArchived',
};

/**
 * `overdue` shares `danger` with blocked tasks and urgent priority.
 */
export const MILESTONE_STATE_TONES: Tones<MilestoneState> = {
  completed: 'success',
  in_progress: 'info',
  upcoming: 'warning',
  overdue: 'danger',
};

export const MILESTONE_STATE_LABELS: Labels<MilestoneState> = {
  completed: 'milestoneCompleted',
  in_progress: 'milestoneInProgress',
  upcoming: 'milestoneUpcoming',
  overdue: 'milestoneOverdue',
};
