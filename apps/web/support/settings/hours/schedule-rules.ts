import { WEEKDAYS, type Weekday } from '#contracts/calendar-days.ts';
import type { HoursInterval, WeeklyHours } from '#contracts/weekly-hours.ts';

const MAX_FOUND_ZONES = 200;

export const OFFICE_DAY: HoursInterval = ['09:00', '17:00'];
export const EVENING: HoursInterval = ['18:00', '20:00'];

export const presetSunThu = () => openOn(WEEKDAYS.slice(0, 5));
export const presetMonFri = () => openOn(WEEKDAYS.slice(1, 6));

function openOn(days: readonly Weekday[]): WeeklyHours {
  return Object.fromEntries(days.map((day) => [day, [OFFICE_DAY]]));
}

/** Neighbouring days with the same hours, together. Closed days are left out. */
export function scheduleRuns(schedule: WeeklyHours) {
  const runs: { first: Weekday; last: Weekday; hours: string }[] = [];
  for (const day of WEEKDAYS) {
    const hours = (schedule[day] ?? []).map((interval) => interval.join('–')).join(', ');
    const run = runs.at(-1);
    if (run?.hours === hours) run.last = day;
    else runs.push({ first: day, last: day, hours });
  }
  return runs.filter(({ hours }) => hours !== '');
}

/** The present zone is always among them, so that searching never changes it. */
export function zoneChoices(zones: readonly string[], search: string, present: string) {
  const wanted = search.trim().toLowerCase().replaceAll(' ', '_');
  const found = wanted
    ? zones.filter((zone) => zone.toLowerCase().includes(wanted)).slice(0, MAX_FOUND_ZONES)
    : zones;
  return found.includes(present) ? found : [present, ...found];
}
