import { isDeepStrictEqual } from 'node:util';
import { addDays } from '#contracts/calendar-days.ts';
import { DEFAULT_HOURS_PER_DAY, weekdayKeyOf } from '#rules/people/schedule-rules.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { AttendanceBook } from './attendance/attendance-book.ts';
import { endWorkdays, findWorkday } from './attendance/clocked-days.ts';
import type { Span } from './attendance/lateness-and-hours.ts';
import { type Hours, pastHoursOf } from './schedules/schedules.ts';
import { WorkCalendar } from './schedules/working-days-and-holidays.ts';
import { staffEver } from './staff.ts';

/**
 * For whatever may change somebody's hours: new ones hold from today for whoever has not come yet.
 * They make nobody late or absent on a day that has passed, nor by having begun before they were set.
 */
export function keepingPastHours<Result>(company: CompanyContext, change: () => Result): Result {
  const earlier = hoursOfAll(company);
  const result = change();
  const later = hoursOfAll(company);
  const calendar = new WorkCalendar(company);
  const now = company.clock.now();
  const waiting: string[] = [];
  for (const [id, was] of earlier) {
    const is = later.get(id);
    if (!is || isDeepStrictEqual(was.hours, is.hours)) continue;
    // Further west it may still be yesterday; the new hours hold from the earlier of the two days.
    const [earlierDay = is.today] = [is.today, was.today].sort();
    const workday = findWorkday(company, id, was.today);
    const hasCome = workday?.edited || workday?.stints.some(({ from }) => from <= now);
    const kept = pastHoursOf(company).find(id)?.periods ?? [];
    // What was set and changed again on one day never held, unless somebody came by it.
    const morning = hasCome ? undefined : kept.find(({ until }) => until === was.today);
    const held = morning ?? kept.find(({ before }) => before > was.today) ?? was.hours;
    const [old, next] = [spanOn(calendar, held, was.today), spanOn(calendar, is.hours, is.today)];
    // Its clock alone was put right: whoever has not come yet would be kept out until the old hours.
    const isMoved =
      was.scheduleId === is.scheduleId &&
      isDeepStrictEqual(held.rules, is.hours.rules) &&
      (!old || now < old.from) &&
      next &&
      now < next.to;
    const holdsToday = !hasCome && (isMoved || mayReplace(old, next, now));
    // Further east, a day may have begun on which nobody has come by the old ones.
    const before = holdsToday ? earlierDay : addDays(was.today, 1);
    const ended = kept.filter((period) => period !== morning && period.before <= before);
    const isKnown = ended.at(-1)?.before === before;
    const last = isKnown ? [] : [{ ...held, before, until: was.today }];
    pastHoursOf(company).save({ id, periods: [...ended, ...last] });
    if (workday && holdsToday) waiting.push(id);
  }
  if (waiting.length > 0) beginWithNewHours(company, waiting);
  return result;
}

/** For those who came before their hours, and wait for them to begin. */
function beginWithNewHours(company: CompanyContext, userIds: readonly string[]): void {
  const book = new AttendanceBook(company);
  for (const person of staffEver(company).filter(({ userId }) => userIds.includes(userId))) {
    endWorkdays(company, person.userId);
    book.start(person, DAY_MS / MINUTE_MS);
  }
}

function hoursOfAll(company: CompanyContext) {
  const calendar = new WorkCalendar(company);
  return new Map(
    staffEver(company).map((person) => [
      person.userId,
      {
        scheduleId: calendar.scheduleOf(person).id,
        hours: calendar.hoursNow(person),
        today: calendar.todayOf(person),
      },
    ]),
  );
}

/** From when on somebody who has not come is late, and until when they still may. */
function spanOn(calendar: WorkCalendar, hours: Hours, day: string): Span | undefined {
  const { rules, timezone, isUnrecorded } = hours;
  const slots = rules.days.filter((slot) => slot.day === weekdayKeyOf(day));
  if (isUnrecorded || slots.length === 0) return undefined;
  if (rules.kind === 'fixed') {
    const [from = '', to = ''] = [slots.map(({ start }) => start), slots.map(({ end }) => end)].map(
      (times, place) => times.sort().at(-place),
    );
    return {
      from: calendar.instantOf(day, from, timezone),
      to: calendar.instantOf(day, to, timezone),
    };
  }
  const midnight = calendar.instantOf(addDays(day, 1), '00:00', timezone);
  return {
    from: midnight - (rules.hoursPerDay ?? DEFAULT_HOURS_PER_DAY) * HOUR_MS,
    to: midnight,
  };
}

/** A day that is over stays as it was, and nobody is late by hours that had begun when they were set. */
function mayReplace(old: Span | undefined, next: Span | undefined, now: number): boolean {
  if (!next) return !old || now < old.to;
  return now < next.to && (now < next.from || (old !== undefined && old.from <= next.from));
}
