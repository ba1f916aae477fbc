import type { Decision } from './hr.ts';
import type { ScheduleRules, ScheduleSource } from './work-schedules.ts';

export interface AttendancePolicy {
  enabled: boolean;
  /** Entering the office starts the workday. */
  worldAuto: boolean;
  graceMinutes: number;
  /** Late arrivals a month that are shown, but not counted against the person. */
  lateAllowance: number;
  /** How long before the schedule a person may start. */
  earlyMinutes: number;
  correctionDays: number;
  /** 0 before the first save. */
  version: number;
}

export type AttendanceStatus =
  'off' | 'holiday' | 'leave' | 'upcoming' | 'working' | 'present' | 'late' | 'absent';

export interface AttendanceDay {
  date: string;
  status: AttendanceStatus;
  workedMinutes: number;
  lateMinutes: number;
  lateTolerated: boolean;
  earlyLeaveMinutes: number;
  overtimeMinutes: number;
  edited: boolean;
  /** @ours Where it was recorded. Without it, the schedule's. */
  timezone?: string;
  firstIn: string | null;
  lastOut: string | null;
  open: boolean;
}

export interface AttendanceTotals {
  present: number;
  late: number;
  /** The late days beyond the allowance. */
  lateCounted: number;
  absent: number;
  workedMinutes: number;
  expectedMinutes: number;
}

/** From when to when somebody worked, in milliseconds. */
export interface Stint {
  from: number;
  to: number;
}

export interface AttendanceCorrection {
  id: string;
  user_id: string | null;
  name: string | null;
  work_date: string;
  /** @ours That of its times. Without it, the schedule's. */
  timezone?: string;
  checked_in: string;
  checked_out: string;
  /** @ours Nothing else was worked that day: what else was recorded goes. */
  wholeDay?: boolean;
  reason: string;
  status: 'submitted' | Decision | 'cancelled';
  decision_note: string | null;
  version: number;
}

export interface MyAttendance {
  policy: AttendancePolicy;
  schedule: { source: ScheduleSource; name: string | null; timezone: string; rules: ScheduleRules };
  /** In the schedule's time zone, by the service's clock. */
  today: string;
  month: string;
  days: AttendanceDay[];
  totals: AttendanceTotals;
  openSince: string | null;
  canStart: boolean;
  /** @ours The days that can be corrected and have something recorded. */
  recorded?: { date: string; timezone: string; stints: Stint[] }[];
  corrections: AttendanceCorrection[];
  /** @ours Nobody else may decide a correction of theirs: it counts as soon as it is sent. */
  decidesAlone?: boolean;
}

export interface TeamMemberAttendance {
  userId: string;
  name: string;
  department: string | null;
  today: AttendanceDay | null;
  totals: AttendanceTotals;
}

export interface TeamAttendance {
  /** Sees the whole company and changes the settings; others see their own reports. */
  canManage: boolean;
  month: string;
  people: TeamMemberAttendance[];
  corrections: AttendanceCorrection[];
}
