// Who works when. Times of day are HH:MM, so that their order as text is their order in time.

import type { Weekday } from '#contracts/calendar-days.ts';
import type { LooselyVersioned } from '#contracts/fields.ts';
import type { Open } from '#contracts/open-set.ts';

export const SCHEDULE_KINDS = ['fixed', 'flexible_daily', 'flexible_weekly'] as const;
export type ScheduleKind = (typeof SCHEDULE_KINDS)[number];

export interface ScheduleSlot {
  day: Weekday;
  start: string;
  end: string;
}

export interface ScheduleRules {
  kind: ScheduleKind;
  /** For the flexible kinds they only mark the working days. */
  days: ScheduleSlot[];
  hoursPerDay?: number;
  hoursPerWeek?: number;
}

export interface WorkSchedule extends LooselyVersioned {
  id: string;
  name: string;
  timezone: string;
  /** The company week. */
  isDefault: boolean;
  rules: ScheduleRules;
}

/** "default" is the company week before it was ever saved. */
export type ScheduleSource = Open<'person' | 'department' | 'company' | 'default'>;

export interface Holiday {
  id: string;
  day: string;
  name: string;
}

export interface ScheduledPerson {
  userId: string;
  name: string;
  department: string | null;
  personalScheduleId: string | null;
  effective: { id: string | null; name: string | null; source: ScheduleSource };
}

export interface SchedulesView {
  schedules: WorkSchedule[];
  people: ScheduledPerson[];
  departments: { id: string; name: string; work_schedule_id: string | null }[];
  holidays: Holiday[];
  canManage: boolean;
  timezone: string;
}

/** The company week in the administration's plain form: one interval a day. */
export interface CompanyWorkingHours extends LooselyVersioned {
  timezone: string;
  days: ScheduleSlot[];
  scheduleId: string | null;
  canManage: boolean;
  updatedAt: string | null;
}
