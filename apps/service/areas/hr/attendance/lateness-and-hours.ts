import type {
  AttendanceDay,
  AttendancePolicy,
  AttendanceStatus,
  AttendanceTotals,
} from '#contracts/people/attendance.ts';
import type { ScheduleKind } from '#contracts/people/work-schedules.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';

/** In milliseconds. */
export interface Span {
  from: number;
  to: number;
}

interface PlannedHours extends Span {
  kind: ScheduleKind;
  /** Between the slots of a split day. */
  breaks: Span[];
  /** From the end of a night's work that began the evening before until people come again. */
  rest?: Span | undefined;
  expectedMinutes: number;
  /** False when recording or the membership began after the day did: nothing is held against it. */
  isDue: boolean;
}

/** What is expected of one person on one day. */
export type DayPlan =
  | { kind: 'off' | 'holiday' }
  /** Who went home ill has worked part of the usual hours, and no overtime. */
  | { kind: 'leave'; usual: PlannedHours }
  | PlannedHours;

export interface DayFacts {
  date: string;
  plan: DayPlan;
  /** A running one ends in the future. */
  stints: readonly Span[];
  edited: boolean;
}

/** What is forgiven. */
export type Leniency = Pick<AttendancePolicy, 'graceMinutes' | 'lateAllowance'>;

/** The days of one month, oldest first: the allowance goes to its first late arrivals. */
export function monthFigures(
  facts: readonly DayFacts[],
  leniencyOn: (date: string) => Leniency,
  now: number,
) {
  const days = facts.map((day) => dayFigures(day, leniencyOn(day.date), now));
  const late = days.filter(({ lateMinutes }) => lateMinutes > 0);
  for (const [place, day] of late.entries())
    day.lateTolerated = place < leniencyOn(day.date).lateAllowance;
  const totals: AttendanceTotals = {
    present: days.filter(({ firstIn }) => firstIn).length,
    late: late.length,
    lateCounted: late.filter(({ lateTolerated }) => !lateTolerated).length,
    absent: days.filter(({ status }) => status === 'absent').length,
    workedMinutes: sum(days.map(({ workedMinutes }) => workedMinutes)),
    expectedMinutes: sum(facts.map(({ plan }, at) => expectedOn(plan, days[at]?.workedMinutes))),
  };
  return { days, totals };
}

function dayFigures(facts: DayFacts, { graceMinutes }: Leniency, now: number): AttendanceDay {
  const { date, plan, edited } = facts;
  const recorded = facts.stints.filter(({ from }) => from <= now);
  const stints = recorded.map(asWritten);
  const [firstIn, lastOut] = [stints[0]?.from, stints.at(-1)?.to];
  const open = lastOut !== undefined && lastOut > now;
  const hours = hoursOf(plan);
  const done = stints.map(({ from, to }) => ({ from, to: Math.min(to, now) }));
  const workedMinutes = minutesBeside(hours?.breaks, done);
  const fixed = plan.kind === 'fixed' && plan.isDue ? plan : undefined;
  const missed = (from: number, to: number) =>
    from < to ? minutesBeside(fixed?.breaks, [{ from, to }]) : 0;
  const delay = fixed && firstIn ? missed(startFor(fixed, firstIn), firstIn) : 0;
  const lateMinutes = delay > graceMinutes ? delay : 0;
  const attended = lateMinutes > 0 ? 'late' : open ? 'working' : 'present';
  const overtime = workedMinutes - (hours?.expectedMinutes ?? 0);
  return {
    date,
    status: firstIn ? attended : statusWithoutWork(plan, now),
    workedMinutes,
    lateMinutes,
    lateTolerated: false,
    // Until the hours are over, it may be a break.
    earlyLeaveMinutes: fixed && lastOut && fixed.to <= now ? missed(lastOut, fixed.to) : 0,
    overtimeMinutes: hours?.kind === 'flexible_weekly' ? 0 : Math.max(0, overtime),
    edited,
    firstIn: isoOf(recorded[0]?.from),
    lastOut: open ? null : isoOf(recorded.at(-1)?.to),
    open,
  };
}

const isoOf = (time?: number) => (time ? new Date(time).toISOString() : null);

/** Without the seconds, which nobody sees: the minutes between "in" and "out" are those that count. */
function asWritten({ from, to }: Span): Span {
  return { from: from - (from % MINUTE_MS), to: to - (to % MINUTE_MS) };
}

function hoursOf(plan: DayPlan): PlannedHours | undefined {
  if (plan.kind === 'leave') return plan.usual;
  return 'from' in plan ? plan : undefined;
}

/** When somebody who came at this time should have come. */
function startFor({ from, rest }: PlannedHours, firstIn: number) {
  return rest && firstIn >= rest.from ? rest.to : from;
}

function statusWithoutWork(plan: DayPlan, now: number): AttendanceStatus {
  if (!('from' in plan)) return plan.kind;
  if (now < plan.to) return 'upcoming';
  // Who owes hours by the week may leave out a day.
  return plan.isDue && plan.kind !== 'flexible_weekly' ? 'absent' : 'off';
}

function minutesBeside(breaks: readonly Span[] = [], spans: readonly Span[]): number {
  const lengths = spans.map(({ from, to }) => {
    const paused = breaks.map((gap) =>
      Math.max(0, Math.min(to, gap.to) - Math.max(from, gap.from)),
    );
    return to - from - sum(paused);
  });
  return Math.floor(sum(lengths) / MINUTE_MS);
}

/** Of a day that is not due as a whole, only what was done of it: it owes nothing, and is no overtime. */
function expectedOn(plan: DayPlan, workedMinutes = 0): number {
  const usual = hoursOf(plan)?.expectedMinutes ?? 0;
  return isDue(plan) ? usual : Math.min(workedMinutes, usual);
}

function isDue(plan: DayPlan): plan is PlannedHours {
  return 'from' in plan && plan.isDue;
}

export function minutesIn({ from, to }: Span): number {
  return Math.max(0, Math.floor((to - from) / MINUTE_MS));
}

export function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
