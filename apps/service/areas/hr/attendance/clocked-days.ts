import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import type { Span } from './lateness-and-hours.ts';

/** A stint is saved with the end of the day's hours, so one that nobody ends stops by itself. */
export interface Workday {
  id: string;
  userId: string;
  date: string;
  stints: Span[];
  edited: boolean;
  /** Of the last stint. */
  endsAt: number;
}

export const workdaysOf = companyCollection<Workday>('workdays', {
  indexes: [
    ['userId', 'date'],
    ['userId', 'endsAt'],
  ],
});

export function findWorkday(company: CompanyContext, userId: string, date: string) {
  return workdaysOf(company).find(`${userId} ${date}`);
}

export function saveWorkday(company: CompanyContext, day: Omit<Workday, 'id' | 'endsAt'>): void {
  const endsAt = day.stints.at(-1)?.to ?? 0;
  workdaysOf(company).save({ ...day, id: `${day.userId} ${day.date}`, endsAt });
}

/** Of one person, or of all. */
function runningWorkdays(company: CompanyContext, userId?: string): Workday[] {
  const now = company.clock.now();
  const unfinished = workdaysOf(company).where({ userId, endsAt: { above: now } });
  return unfinished.filter(({ stints }) => stints.every(({ from }) => from <= now));
}

export function openSince(company: CompanyContext, userId: string): string | null {
  const stint = runningWorkdays(company, userId)[0]?.stints.at(-1);
  return stint ? new Date(stint.from).toISOString() : null;
}

/** Of one person, or of all. */
export function endWorkdays(company: CompanyContext, userId?: string): void {
  const now = company.clock.now();
  for (const day of runningWorkdays(company, userId)) {
    const stints = day.stints.map(({ from, to }) => ({ from, to: Math.min(to, now) }));
    saveWorkday(company, { ...day, stints });
  }
}
