import type { Holiday, WorkSchedule } from '#contracts/people/work-schedules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredSchedule extends WorkSchedule {
  updatedAt: string;
}

export type Hours = Pick<WorkSchedule, 'timezone' | 'rules'>;

export const schedulesOf = companyCollection<StoredSchedule>('work-schedules');
export const holidaysOf = companyCollection<Holiday>('holidays');

/** The id is a department's or an account's. */
export const assignmentsOf = companyCollection<{ id: string; scheduleId: string }>(
  'schedule-assignments',
);

/** By account id: the hours that held before each change, oldest first. */
export const pastHoursOf = companyCollection<{
  id: string;
  periods: (Hours & { before: string })[];
}>('past-hours');

export function findCompanyWeek(company: CompanyContext): StoredSchedule | undefined {
  return schedulesOf(company).where({ isDefault: true })[0];
}
