import { todayIso } from '#contracts/calendar-days.ts';

export const MOST_SUBMISSIONS = 100_000;

export function sampleList({ withField }: { withField: boolean }): string {
  const [column, value] = withField ? [',Salary', ',1000'] : ['', ''];
  return `name,email,title${column}\nOndine Marwick,ondine@example.com,Engineer${value}\n`;
}

/** On this device's calendar; empty for no end. */
export function endDayOf(expiresAt: string | null): string {
  return expiresAt ? todayIso(new Date(expiresAt)) : '';
}

/** An end that was set in another time zone stays as it is while its day is not changed. */
export function endOf(day: string, loaded: string | null): string | null {
  if (day === endDayOf(loaded)) return loaded;
  return day ? new Date(`${day}T23:59:59`).toISOString() : null;
}
