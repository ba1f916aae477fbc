import type { MeetingTitle } from '#contracts/communications/meetings.ts';
import type { ProjectHealth } from '#contracts/work/work.ts';

export const CHECKIN_TASK_STATES = ['done', 'doing', 'blocked'] as const;

export type CheckinTaskState = (typeof CHECKIN_TASK_STATES)[number];
export type CheckinStatus = 'asked' | 'snoozed' | 'answered' | 'skipped' | 'missed';

export type CheckinLine =
  | { kind: 'status'; taskName: string; status: string }
  | { kind: 'comment'; taskName: string; body: string }
  | { kind: 'task'; name: string; dueOn?: string };

export type RecordedLine = CheckinLine & { ok: boolean; code?: string };

export interface CheckinProposal {
  /** False when the words could not be sorted, and are kept as written. */
  interpreted: boolean;
  lines: CheckinLine[];
  summary: string;
  managerName?: string;
}

export interface CheckinTask {
  id: string;
  name: string;
  project?: string;
  dueOn?: string;
  overdue: boolean;
}

export interface CheckinToday {
  /** Null until the member has been asked. */
  status: CheckinStatus | null;
  day: string;
  /** @ours Nobody asks for an update then, though one may be given. */
  dayOff?: boolean;
  followed: boolean;
  team: boolean;
  drafts: number;
  canSnooze: boolean;
  meetings: (MeetingTitle & { startsAt: string })[];
  tasks: CheckinTask[];
  note: string | null;
  proposal: CheckinProposal | null;
  summary: string | null;
  actions: RecordedLine[];
  version: number;
}

export interface CheckinDay {
  id: string;
  day: string;
  status: CheckinStatus;
  blocked: boolean;
  summary: string | null;
}

export interface MyCheckins {
  from: string;
  to: string;
  days: (CheckinDay & { note: string | null })[];
}

export interface TeamCheckins {
  from: string;
  to: string;
  week: { weekEnd: string; summary: string; interpreted: boolean } | null;
  blocked: { userId: string; name: string; day: string; summary: string | null }[];
  people: { userId: string; name: string; days: CheckinDay[] }[];
}

export interface ProjectUpdateDraft {
  id: string;
  /** Its name. */
  project: string;
  weekEnd: string;
  health: ProjectHealth;
  body: string;
}

/** Times of day are hh:mm. */
export interface CheckinRules {
  version: number;
  enabled: boolean;
  timing: 'workday_start' | 'fixed';
  fixedTime: string;
  lastCall: string;
  scope: 'everyone' | 'selected';
  /** Of accounts. */
  people: string[];
  departments: string[];
  notifyManager: boolean;
  walkInOffice: boolean;
}

export interface CheckinSettings extends CheckinRules {
  departmentOptions: { id: string; name: string }[];
  members: { userId: string; name: string }[];
}

/** How long Ailune waits beside somebody for their check-in. */
export const CHECKIN_DWELL_MS = 90_000;
