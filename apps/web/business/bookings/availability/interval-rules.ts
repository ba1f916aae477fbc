import type { HoursInterval } from '#contracts/weekly-hours.ts';

const TIME = /^\d{2}:\d{2}$/;

export function isValidInterval([start, end]: HoursInterval): boolean {
  return TIME.test(start) && TIME.test(end) && start < end;
}

/** The time select ends at 23:55, so midnight as an end is its 00:00. */
export function toPickerEnd(end: string): string {
  return end === '24:00' ? '00:00' : end;
}

export function fromPickerEnd(end: string): string {
  return end === '00:00' ? '24:00' : end;
}

/** Two hours from the next full hour on, as far as the day has them. */
export function nextInterval(lastEnd: string): HoursInterval | null {
  const hour = Number(lastEnd.slice(0, 2)) + 1;
  const onTheHour = (full: number) => `${String(full).padStart(2, '0')}:00`;
  return hour < 24 ? [onTheHour(hour), onTheHour(Math.min(24, hour + 2))] : null;
}
