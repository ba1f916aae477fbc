import type { Holiday, WorkSchedule } from '#contracts/people/work-schedules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredSchedule extends WorkSchedule {
  updatedAt: string;
}

export interface Hours extends Pick<WorkSchedule, 'timezone' | 'rules'> {
  /** For a role without a way to record time: nothing is due then. */
  isUnrecorded?: boolean;
}

interface StoredHoliday extends Holiday {
  addedAt?: number;
}

export const schedulesOf = companyCollection<StoredSchedule>('work-schedules');
export const holidaysOf = companyCollection<StoredHoliday>('holidays');

/** Those that were taken back when their day had begun: for whoever had it off, it stays free. */
export const formerHolidaysOf = companyCollection<{
  id: string;
  day: string;
  from: number;
  to: number;
}>('former-holidays');

/** The id is a department's or an account's. */
export const assignmentsOf = companyCollection<{ id: string; scheduleId: string }>(
  'schedule-assignments',
);

export interface PastHours extends Hours {
  before: string;
  /** The day on which they were replaced. */
  until?: string;
}

/** By account id: the hours that held before each change, oldest first. */
export const pastHoursOf = companyCollection<{
  id: string;
  periods: PastHours[];
}>('past-hours');

export function findCompanyWeek(company: CompanyContext): StoredSchedule | undefined {
  return schedulesOf(company).where({ isDefault: true })[0];
}
