import { WEEKDAYS, type Weekday, weekdayOf } from '#contracts/calendar-days.ts';
import type { ScheduleRules, ScheduleSlot } from '#contracts/people/work-schedules.ts';

export type Slot = Omit<ScheduleSlot, 'day'>;
/** A day without a slot is a day off. */
export type Week = Readonly<Record<Weekday, readonly Slot[]>>;

export const SCHEDULE_WEEK_DAYS = ['sat', 'sun', 'mon', 'tue', 'wed', 'thu', 'fri'] as const;
export const DEFAULT_SLOT: Slot = { start: '09:00', end: '17:00' };
export const DEFAULT_HOURS_PER_DAY = 8;
export const DEFAULT_HOURS_PER_WEEK = 40;

const LAST_MINUTE = 24 * 60 - 1;
const NEXT_SLOT_MINUTES = { start: 60, end: 240 };

export const DEFAULT_WEEK = weekOf((day) => (day === 'sat' || day === 'sun' ? [] : [DEFAULT_SLOT]));
export const DEFAULT_RULES: ScheduleRules = { kind: 'fixed', days: weekToDays(DEFAULT_WEEK) };

export function weekdayKeyOf(day: string): Weekday {
  return WEEKDAYS[weekdayOf(day)] as Weekday;
}

export function rulesToWeek(rules?: Pick<ScheduleRules, 'days'>): Week {
  if (!rules) return DEFAULT_WEEK;
  return weekOf((day) =>
    byStart(rules.days.filter((slot) => slot.day === day)).map(({ start, end }) => ({
      start,
      end,
    })),
  );
}

export function weekToDays(week: Week): ScheduleSlot[] {
  return SCHEDULE_WEEK_DAYS.flatMap((day) => week[day].map((slot) => ({ day, ...slot })));
}

export function workingDaysOf(week: Week): Weekday[] {
  return SCHEDULE_WEEK_DAYS.filter((day) => week[day].length > 0);
}

/** Slots may touch, but not overlap. */
export function hasBadSlots(week: Week): boolean {
  return SCHEDULE_WEEK_DAYS.some((day) =>
    byStart(week[day]).some(
      ({ start, end }, index, slots) => end <= start || start < (slots[index - 1]?.end ?? ''),
    ),
  );
}

function minutesOf(time: string): number {
  return Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
}

export function addMinutesCapped(time: string, minutes: number): string {
  const total = Math.min(minutesOf(time) + minutes, LAST_MINUTE);
  return [Math.floor(total / 60), total % 60].map((part) => `${part}`.padStart(2, '0')).join(':');
}

export function withSlotAdded(slots: readonly Slot[]): Slot[] {
  const { end } = slots.at(-1) ?? DEFAULT_SLOT;
  const next = {
    start: addMinutesCapped(end, NEXT_SLOT_MINUTES.start),
    end: addMinutesCapped(end, NEXT_SLOT_MINUTES.end),
  };
  return [...slots, next];
}

export function copyToWorkingDays(week: Week, from: Weekday): Week {
  return weekOf((day) => (week[day].length > 0 ? week[from] : []));
}

function weekOf(slotsOn: (day: Weekday) => readonly Slot[]): Week {
  return Object.fromEntries(SCHEDULE_WEEK_DAYS.map((day) => [day, slotsOn(day)])) as Week;
}

function byStart(slots: readonly Slot[]): Slot[] {
  return slots.toSorted((one, other) => one.start.localeCompare(other.start));
}
