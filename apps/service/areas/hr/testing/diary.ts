import { addDays, WEEKDAYS, type Weekday, weekdayOf } from '#contracts/calendar-days.ts';

/** Minutes after midnight, also beyond the next one. */
export type Stretch = readonly [from: number, to: number];
export interface Week {
  hours: Partial<Record<Weekday, Stretch>>;
  /** They choose when to work as many hours. */
  isFree?: boolean;
}

export const MIDNIGHT = 24 * 60;
const GRACE = 10;

/**
 * One person's own books: minute by minute where they were, and what was agreed with them. It adds
 * up days as anybody would with a pencil, and asks the service nothing.
 */
export class Diary {
  /** Nothing is expected before the first day, nor after the last. */
  readonly firstDay: string;
  readonly lastDay: string;
  /** They were told in the morning that nobody works. */
  readonly excused = new Set<string>();
  readonly leave = new Map<string, 'annual' | 'sick'>();
  readonly #holidays: ReadonlySet<string>;
  readonly #weeks: { from: string; week: Week }[] = [];
  readonly #there = new Map<string, Set<number>>();

  constructor(holidays: ReadonlySet<string>, { firstDay = '', lastDay = '9999' }) {
    this.#holidays = holidays;
    this.firstDay = firstDay;
    this.lastDay = lastDay;
  }

  agree(from: string, week: Week): void {
    this.#weeks.push({ from, week });
  }

  weekOn(day: string): Week {
    return this.#weeks.findLast(({ from }) => from <= day)?.week ?? { hours: {} };
  }

  hoursOn(day: string): Stretch | undefined {
    const isOwed = this.firstDay <= day && day <= this.lastDay && !this.excused.has(day);
    return isOwed ? this.weekOn(day).hours[WEEKDAYS[weekdayOf(day)] as Weekday] : undefined;
  }

  isAtWork(day: string): boolean {
    return this.hoursOn(day) !== undefined && !this.#holidays.has(day) && !this.leave.has(day);
  }

  wasThere(day: string, [from, to]: Stretch): void {
    const minutes = this.#there.get(day) ?? new Set();
    for (let minute = from; minute < Math.min(to, MIDNIGHT); minute++) minutes.add(minute);
    this.#there.set(day, minutes);
    if (to > MIDNIGHT)
      this.wasThere(addDays(day, 1), [Math.max(0, from - MIDNIGHT), to - MIDNIGHT]);
  }

  /** Nobody spends leave on a day off. */
  leaveDays(kind: 'annual' | 'sick'): number {
    const days = [...this.leave].filter(([, one]) => one === kind).map(([day]) => day);
    return days.filter((day) => this.hoursOn(day) && !this.#holidays.has(day)).length;
  }

  /** Each day's state, with the minutes worked, late, gone early and over. */
  lines(first: string, last: string): string[] {
    const lines: string[] = [];
    for (let day = first; day <= last; day = addDays(day, 1)) {
      const line = this.#lineOf(day);
      if (line) lines.push(`${day} ${line}`);
    }
    return lines;
  }

  #lineOf(day: string): string | undefined {
    const [start = MIDNIGHT] = this.hoursOn(day) ?? [];
    const owed = this.#minutesOwed(day);
    const there = [...(this.#there.get(day) ?? [])].sort((one, other) => one - other);
    const [first] = there;
    if (first === undefined) {
      if (this.#holidays.has(day) && day <= this.lastDay) return 'holiday 0 0 0 0';
      if (owed.length === 0) return undefined;
      const kind = this.leave.get(day);
      return `${kind ? `${kind} leave` : 'absent'} 0 0 0 0`;
    }
    const isOwed = !this.leave.has(day) && !this.weekOn(day).isFree;
    const delay = isOwed && first - start > GRACE ? first - start : 0;
    const early = isOwed ? owed.filter((minute) => minute > (there.at(-1) ?? 0)).length : 0;
    const over = this.excused.has(day) ? 0 : Math.max(0, there.length - owed.length);
    return [delay ? 'late' : 'present', there.length, delay, early, over].join(' ');
  }

  /** The end of a night's work belongs to the day on which it is done. */
  #minutesOwed(day: string): number[] {
    const minutesOf = ([from, to]: Stretch) =>
      Array.from({ length: to - from }, (_, index) => from + index);
    const begun = minutesOf(this.hoursOn(addDays(day, -1)) ?? [0, 0]);
    const today = minutesOf(this.hoursOn(day) ?? [0, 0]);
    return [...begun.map((minute) => minute - MIDNIGHT), ...today].filter(
      (minute) => 0 <= minute && minute < MIDNIGHT,
    );
  }
}
