export interface DateParts {
  year: number;
  month: number;
  day: number;
}

/** Texts whose first ten characters are dates. */
export interface DateBounds {
  min?: string;
  max?: string;
}

const MINUTES_PER_DAY = 24 * 60;
const YEARS_AROUND_NOW = 5;

/** For a choice among the full hours of a day. */
export const HOUR_OPTIONS = numbersFrom(0, 23).map((hour) => ({
  value: String(hour),
  label: `${twoDigits(hour)}:00`,
}));

export function datePartOf(text: string): string {
  return text.slice(0, 10);
}

/** The parts of a value; while there is none, of the date on offer that is nearest to today. */
export function shownParts(value: string, now: Date, bounds: DateBounds): DateParts {
  const today = { year: now.getFullYear(), month: now.getMonth() + 1, day: now.getDate() };
  return partsOf(value) ?? partsOf(composeDate(today, bounds)) ?? today;
}

function partsOf(text: string): DateParts | undefined {
  const [year, month, day] = datePartOf(text).split('-').map(Number);
  return year && month && day ? { year, month, day } : undefined;
}

export function daysOffered(shown: DateParts): number[] {
  return numbersFrom(1, daysInMonth(shown));
}

export function yearsOffered(shownYear: number, { min, max }: DateBounds, now: Date): number[] {
  const thisYear = now.getFullYear();
  return numbersFrom(
    min ? Number(min.slice(0, 4)) : Math.min(shownYear, thisYear - YEARS_AROUND_NOW),
    max ? Number(max.slice(0, 4)) : Math.max(shownYear, thisYear + YEARS_AROUND_NOW),
  );
}

/** The nearest date that exists and lies within the bounds. */
export function composeDate(parts: DateParts, { min, max }: DateBounds): string {
  const day = Math.min(parts.day, daysInMonth(parts));
  const date = `${parts.year}-${twoDigits(parts.month)}-${twoDigits(day)}`;
  if (min && date < datePartOf(min)) return datePartOf(min);
  return max && date > datePartOf(max) ? datePartOf(max) : date;
}

/** A time that is off the step stays on offer for as long as it is the value. */
export function timesOffered(value: string, stepMinutes: number): string[] {
  const times = Array.from({ length: Math.ceil(MINUTES_PER_DAY / stepMinutes) }, (_, index) => {
    const minutes = index * stepMinutes;
    return `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
  });
  return value && !times.includes(value) ? [...times, value].sort() : times;
}

function daysInMonth({ year, month }: DateParts): number {
  return new Date(year, month, 0).getDate();
}

function numbersFrom(first: number, last: number): number[] {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}

function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}
