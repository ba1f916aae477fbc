import type {
  MilestoneState,
  ProjectStatus,
  TaskPriority,
  TaskStatus,
} from '#contracts/work/work.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';

type Tones<Value extends string> = Readonly<Record<Value, Tone>>;
type Labels<Value extends string> = Readonly<Record<Value, DictionaryKey>>;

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

const PROJECT_COLORS = [
  '#4f7df9',
  '#16a34a',
  '#9333ea',
  '#ea580c',
  '#0891b2',
  '#db2777',
  '#ca8a04',
  '#4338ca',
  '#0d9488',
  '#dc2626',
];
const NO_PROJECT_COLOR = '#9aa3b2';

/** The same for one id, everywhere and always. */
export function projectColor(id: string | null | undefined): string {
  if (!id) return NO_PROJECT_COLOR;
  const hash = id.split('').reduce((sum, unit) => (sum * 31 + unit.charCodeAt(0)) >>> 0, 0);
  return PROJECT_COLORS[hash % PROJECT_COLORS.length] ?? NO_PROJECT_COLOR;
}
