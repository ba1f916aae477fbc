/*
 * Fills the last weeks with clocked days for the whole sample staff. It switches the attendance
 * policy on, asks the attendance book for each person's plan day by day, and shifts the planned
 * start and end by minutes from two fixed tables. The result is the same on each run for the same
 * clock and staff. One day of one person is left unclocked and handed in as a correction instead.
 * Staff and schedules have to exist before this runs.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import { AttendanceBook } from '#service/areas/hr/attendance/attendance-book.ts';
import { policyOf, savePolicy } from '#service/areas/hr/attendance/attendance-policy.ts';
import { saveWorkday } from '#service/areas/hr/attendance/clocked-days.ts';
import { correctionsOf } from '#service/areas/hr/attendance/corrections.ts';
import type { DayPlan, Span } from '#service/areas/hr/attendance/lateness-and-hours.ts';
import { type Employee, staffOf } from '#service/areas/hr/staff.ts';
import { HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';

const RECORDED_DAYS = 35;
/** Minutes after the start and before the end. Null is a day of absence. */
const ARRIVALS = [
  -6,
  2,
  -12,
  4,
  0,
  18,
  -3,
  7,
  -20,
  1,
  -8,
  26,
  3,
  -5,
  0,
  5,
  null,
  -2,
  6,
  -15,
  14,
  -4,
  2,
];
/**
 * Its length of 11 shares no factor with the 23 arrivals, so a pair of arrival and departure comes
 * round again only after 253 turns.
 */
const DEPARTURES = [0, 0, 0, 0, 0, 0, 35, 0, 0, 0, 0];

export function addSampleAttendance(company: CompanyContext): void {
  const policy = { ...policyOf(company), enabled: true, lateAllowance: 2, version: 1 };
  savePolicy(sampleActor(company, 'hr', { daysAgo: RECORDED_DAYS }), policy);
  const book = new AttendanceBook(company);
  for (const [place, person] of staffOf(company).entries()) {
    const today = book.calendar.todayOf(person);
    const first = addDays(today, -RECORDED_DAYS - 1);
    const planOn = book.plans(person, first);
    // The turn is the day's index plus five for each place in the staff list, so colleagues do not
    // come late on the same days. The second person starts at turn 5, which is 18 minutes late.
    const workdays = daysFrom(first, today).flatMap((date, index) => {
      const stint = sampleStint(planOn(date), index + place * 5);
      // Days off and absences give no stint, and a stint that would start later than now is
      // dropped, so nobody has already arrived in the future.
      return stint && stint.from <= company.clock.now() ? [{ date, stint }] : [];
    });
    const isForgetful = person.userId === samplePerson('employee').accountId;
    // Splice takes the last workday but one out of the list, so the loop below does not save it as
    // clocked. Without workdays there is nothing to take and no correction.
    const [forgotten] = isForgetful ? workdays.splice(-2, 1) : [];
    if (forgotten) {
      const { timezone } = book.calendar.scheduleOf(person);
      addCorrection(company, person, { ...forgotten, timezone });
    }
    for (const { date, stint } of workdays) {
      saveWorkday(company, { userId: person.userId, date, stints: [stint], edited: false });
    }
  }
}

/**
 * Turn 6 gives -3 and 35: in three minutes before the start, out 35 minutes before the end. Turn
 * 16 meets the null and is an absence although the day is due.
 */
function sampleStint(plan: DayPlan, turn: number): Span | undefined {
  const arrival = ARRIVALS[turn % ARRIVALS.length] ?? null;
  if (!('from' in plan) || !plan.isDue || arrival === null) return undefined;
  // A plan that is not fixed has no set hours to shift, so the day starts nine hours after the
  // plan's beginning and lasts the expected minutes; 450 of them make 7.5 hours.
  const start = plan.kind === 'fixed' ? plan.from : plan.from + 9 * HOUR_MS;
  const end = plan.kind === 'fixed' ? plan.to : start + plan.expectedMinutes * MINUTE_MS;
  const departure = DEPARTURES[turn % DEPARTURES.length] ?? 0;
  return { from: start + arrival * MINUTE_MS, to: end - departure * MINUTE_MS };
}

function addCorrection(
  company: CompanyContext,
  { userId }: Employee,
  { date, stint, timezone }: { date: string; stint: Span; timezone: string },
): void {
  correctionsOf(company).save({
    id: sampleId('correction site visit'),
    user_id: userId,
    work_date: date,
    timezone,
    checked_in: new Date(stint.from).toISOString(),
    checked_out: new Date(stint.to).toISOString(),
    reason: 'On site with the customer all day',
    status: 'submitted',
    decision_note: null,
    version: 1,
  });
}
