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

/** Of one person, or of all. The morning of a night shift may still be to come. */
function unfinishedWorkdays(company: CompanyContext, userId?: string): Workday[] {
  return workdaysOf(company).where({ userId, endsAt: { above: company.clock.now() } });
}

/** Also when their hours are still to begin. */
export function hasStarted(company: CompanyContext, userId: string): boolean {
  return workdaysOf(company).count({ userId, endsAt: { above: company.clock.now() } }) > 0;
}

export function openSince(company: CompanyContext, userId: string): string | null {
  const now = company.clock.now();
  const [running] = unfinishedWorkdays(company, userId)
    .flatMap(({ stints }) => stints)
    .filter(({ from, to }) => from <= now && now < to);
  return running ? new Date(running.from).toISOString() : null;
}

/** Of one person, or of all. */
export function endWorkdays(company: CompanyContext, userId?: string): void {
  const now = company.clock.now();
  for (const day of unfinishedWorkdays(company, userId)) {
    const begun = day.stints.filter(({ from }) => from <= now);
    const stints = begun.map(({ from, to }) => ({ from, to: Math.min(to, now) }));
    if (stints.length > 0) saveWorkday(company, { ...day, stints });
    else workdaysOf(company).remove(day.id);
  }
}
