/*
 * Works out what a date asked of a person, sets that beside the recorded stints, and begins new
 * stints. A plan comes from holidays first, then from the schedule's slots, then from approved
 * leave, and both the month's figures and the start of a day are built on it. Times of day become
 * instants in the schedule's zone before they are compared with the clock. A stint is written with
 * its end already set, so a day can end without a further call.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { AttendancePolicy } from '#contracts/people/attendance.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import {
  DEFAULT_HOURS_PER_DAY,
  DEFAULT_HOURS_PER_WEEK,
  weekdayKeyOf,
} from '#rules/people/schedule-rules.ts';
import { leaveOf, type StoredLeave } from '#service/areas/hr/leave/leave.ts';
import type { Hours } from '#service/areas/hr/schedules/schedules.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import type { Employee } from '#service/areas/hr/staff.ts';
import { termsOf } from '#service/directory/members.ts';
import { HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { attendanceSettings, leniencyOn, wasRecording } from './attendance-policy.ts';
import { findWorkday, hasStarted, saveWorkday, workdaysOf } from './clocked-days.ts';
import {
  type DayPlan,
  type Leniency,
  minutesIn,
  monthFigures,
  type Span,
  sum,
} from './lateness-and-hours.ts';

/** Between two nights of work. Less is a break in one. */
const SHORTEST_REST_MS = 6 * HOUR_MS;

/** Holds what was recorded against what was expected. One for a request. */
export class AttendanceBook {
  readonly calendar: WorkCalendar;
  readonly policy: AttendancePolicy;
  readonly #company: CompanyContext;
  /**
   * Both functions keep the settings that the constructor read, so one book judges its dates by
   * one state of the policy.
   */
  readonly #wasRecording: (atMs: number) => boolean;
  readonly #leniencyOn: (date: string) => Leniency;

  constructor(company: CompanyContext) {
    const settings = attendanceSettings(company);
    this.calendar = new WorkCalendar(company);
    this.policy = settings.policy;
    this.#company = company;
    this.#wasRecording = (atMs) => wasRecording(settings, atMs);
    this.#leniencyOn = (date) => leniencyOn(settings, date);
  }

  /** Up to the person's today, without days on which nothing was asked of them but came of it. */
  month(person: Employee, month: string) {
    const first = `${month}-01`;
    const today = this.calendar.todayOf(person);
    // Thirty days after the first reach the 31st. In a shorter month the surplus goes by its
    // prefix, as 2026-07-01 does for 2026-06.
    const dates = daysFrom(first, addDays(first, 30)).filter(
      (date) => date.startsWith(month) && date <= today,
    );
    // Dates are compared as text, so the 31st is a fitting upper bound for a month of 30 days too.
    const ofMonth = { userId: person.userId, date: { from: first, upTo: `${month}-31` } };
    const recorded = workdaysOf(this.#company).where(ofMonth);
    const planOn = this.plans(person, first);
    const facts = dates.flatMap((date) => {
      const { stints = [], edited = false } = recorded.find((day) => day.date === date) ?? {};
      const plan = planOn(date);
      // Holidays, days off and leave have no `from` and count if the person belonged here that
      // day; a day with hours must also be due. A recorded stint brings in the day in either case.
      const isTheirs = this.#belongedOn(person, date) && (!('from' in plan) || plan.isDue);
      return isTheirs || stints.length > 0 ? [{ date, plan, stints, edited }] : [];
    });
    const { days, totals } = monthFigures(facts, this.#leniencyOn, this.#company.clock.now());
    // The schedule is asked for each date, so a day carries the zone that belongs to it and not
    // one for the month.
    const zoned = days.map((day) => ({
      ...day,
      timezone: this.calendar.hoursOn(person, day.date).timezone,
    }));
    return { days: zoned, totals };
  }

  correctable(person: Employee) {
    // With 7 correction days and today on 10 June, the oldest day is 3 June.
    const from = addDays(this.calendar.todayOf(person), -this.policy.correctionDays);
    const days = workdaysOf(this.#company).where({ userId: person.userId, date: { from } });
    return days.map(({ date, stints }) => {
      const { timezone } = this.calendar.hoursOn(person, date);
      return { date, timezone, stints };
    });
  }

  /**
   * A term that ends exactly at the day's first midnight does not touch the day, while one that
   * begins at noon does. The next midnight is looked up and not added as 24 hours, since a clock
   * change makes a day shorter or longer.
   */
  #belongedOn(person: Employee, date: string): boolean {
    const { timezone } = this.calendar.hoursOn(person, date);
    const midnight = (day: string) => this.calendar.instantOf(day, '00:00', timezone);
    const [begins, ends] = [midnight(date), midnight(addDays(date, 1))];
    return termsOf(person.member).some((term) => term.from < ends && begins < term.to);
  }

  canStart(person: Employee): boolean {
    return this.#nextStint(person) !== undefined;
  }

  /** Says whether it did. */
  start(person: Employee, earlyMinutes = this.policy.earlyMinutes): boolean {
    // The stint may begin later than now, for somebody who is early or in a break.
    const stint = this.#nextStint(person, earlyMinutes);
    if (!stint) return false;
    const [userId, date] = [person.userId, this.calendar.todayOf(person)];
    this.#record(userId, date, stint);
    this.#startNightShiftsMorning(person, stint);
    return true;
  }

  /**
   * Appends to the day and keeps the mark of a correction, so who ends and starts again has both
   * spans.
   */
  #record(userId: string, date: string, stint: Span): void {
    const { stints = [], edited = false } = findWorkday(this.#company, userId, date) ?? {};
    saveWorkday(this.#company, { userId, date, stints: [...stints, stint], edited });
  }

  /** Who works past midnight has two slots that touch there, and starts once. */
  #startNightShiftsMorning(person: Employee, { to }: Span): void {
    const date = addDays(this.calendar.todayOf(person), 1);
    const plan = this.plans(person, date)(date);
    // An evening that ends at midnight meets a plan that begins at 00:00. The instants must be
    // equal: after any gap the morning needs a start of its own.
    if (plan.kind !== 'fixed' || plan.from !== to) return;
    // With slots from 00:00 to 06:00 and from 22:00 to midnight, the morning stops at 06:00 and
    // does not run on into the second night.
    this.#record(person.userId, date, { from: plan.from, to: plan.rest?.from ?? plan.to });
  }

  /** Good for the days from `first` on. */
  plans(person: Employee, first: string): (date: string) => DayPlan {
    const leaveOn = this.approvedLeave(person, first);
    return (date) => {
      // A holiday wins over leave and schedule. Leave shows only on a day that was due, so a day
      // off within it stays a day off.
      if (this.calendar.isHoliday(date)) return { kind: 'holiday' };
      const isAway = leaveOn(date) !== undefined;
      const plan = this.#scheduled(person, date, isAway);
      return isAway && 'from' in plan && plan.isDue ? { kind: 'leave', usual: plan } : plan;
    };
  }

  /** Good for the days from `first` on. */
  approvedLeave(person: Employee, first: string): (date: string) => StoredLeave | undefined {
    // Leave that ended before `first` is not read, which is why the result is no good for earlier
    // dates.
    const own = { userId: person.userId, lastDay: { from: first } };
    // Not asked for by status: its index leads through everybody's leave.
    const leave = leaveOf(this.#company)
      .where(own)
      .filter(({ status }) => status === 'approved');
    return (date) => leave.find(({ firstDay, lastDay }) => firstDay <= date && date <= lastDay);
  }

  /**
   * Gives the span that a start at this moment would record, and writes nothing. Undefined does
   * not tell the reasons apart: recording is off, the day has no hours, it is too early or too
   * late, or a day is already running.
   */
  #nextStint(person: Employee, earlyMinutes = this.policy.earlyMinutes): Span | undefined {
    const now = this.#company.clock.now();
    const today = this.calendar.todayOf(person);
    const plan = this.plans(person, today)(today);
    if (!this.policy.enabled || !('from' in plan)) return undefined;
    // With 60 early minutes, hours from 09:00 to 17:00 admit a start from 08:00 until just before
    // 17:00.
    const isInHours = plan.from - earlyMinutes * MINUTE_MS <= now && now < plan.to;
    if (!isInHours || hasStarted(this.#company, person.userId)) return undefined;
    // At any time means also late in the evening: the day then lasts until its hours are done.
    const isFree = plan.kind !== 'fixed';
    // Another night may begin that evening.
    const end = plan.rest && now < plan.rest.from ? plan.rest.from : plan.to;
    // With 480 expected minutes, a free start at 22:00 lasts until 06:00 the next morning, and one
    // at 08:00 until midnight.
    const to = isFree ? Math.max(plan.to, now + plan.expectedMinutes * MINUTE_MS) : end;
    // People are promised that nothing is recorded outside their hours, and may still come earlier.
    const pause = plan.breaks.find((gap) => gap.from <= now && now < gap.to);
    // At 08:30 for hours from 09:00 this gives 09:00; in a break from 09:00 to 13:00 it gives
    // 13:00; within a slot it gives now.
    return { from: Math.max(now, pause?.to ?? plan.from), to };
  }

  #scheduled(person: Employee, date: string, isAway: boolean): DayPlan {
    const hours = this.calendar.hoursOn(person, date);
    const { rules, timezone } = hours;
    const at = (time: string, day = date) => this.calendar.instantOf(day, time, timezone);
    const midnight = at('00:00', addDays(date, 1));
    // Sorted, because a break is taken from the end of one slot to the start of the next.
    const slots = rules.days
      .filter(({ day }) => day === weekdayKeyOf(date))
      .map(({ start, end }) => ({ from: at(start), to: this.calendar.endOf(date, end, hours) }))
      .sort((one, other) => one.from - other.from);
    if (slots.length === 0) return { kind: 'off' };

    // Free hours may be worked at any time, so their slots only say that the weekday counts, and
    // the span is the whole day.
    const spans = rules.kind === 'fixed' ? slots : [{ from: at('00:00'), to: midnight }];
    const from = Math.min(...spans.map((span) => span.from));
    const to = Math.max(...spans.map((span) => span.to));
    // Slots from 05:00 to 09:00 and 13:00 to 17:00 give a gap of four hours. The last span has no
    // successor and gives an empty gap, in which no instant lies.
    const breaks = spans.map((span, index) => ({
      from: span.to,
      to: spans[index + 1]?.from ?? to,
    }));
    // A rest is looked for only in a day that begins at midnight, where the early hours may belong
    // to the night before. To be due, the whole span must lie within one term, and recording must
    // have been on at its first instant.
    return {
      kind: rules.kind,
      from,
      to,
      breaks,
      rest: breaks.find((gap) => from === at('00:00') && gap.to - gap.from >= SHORTEST_REST_MS),
      expectedMinutes: expectedMinutes(rules, slots),
      // Leave counts also on the day on which somebody leaves the company.
      isDue:
        (isAway || termsOf(person.member).some((term) => term.from <= from && to <= term.to)) &&
        this.#wasRecording(from) &&
        !hours.isUnrecorded &&
        this.calendar.isExpected(person, date, hours),
    };
  }
}

function expectedMinutes(rules: Hours['rules'], slots: readonly Span[]): number {
  switch (rules.kind) {
    case 'fixed':
      return sum(slots.map(minutesIn));
    case 'flexible_daily':
      return (rules.hoursPerDay ?? DEFAULT_HOURS_PER_DAY) * 60;
    case 'flexible_weekly': {
      // A weekday with two slots counts once, so 40 hours over five weekdays make 480 minutes a
      // day. The set is not empty here, as a day without slots was planned as off before.
      const workingDays = new Set(rules.days.map(({ day }) => day)).size;
      return Math.round(((rules.hoursPerWeek ?? DEFAULT_HOURS_PER_WEEK) * 60) / workingDays);
    }
  }
}
