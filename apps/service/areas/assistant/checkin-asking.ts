/*
 * Asks followed people for their daily check-in and reminds them at the last call, with two jobs
 * that are keyed by the user. Planning picks the next asking time; the asking job marks the day's
 * check-in as asked, notifies, and plans the reminder. Both jobs check everything again when they
 * run, because rules, working hours and the check-in itself may have changed since they were
 * planned.
 */
import type { CheckinRules } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { type Employee, findEmployee, staffOf } from '#service/areas/hr/staff.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { checkinRulesOf } from './assistant-settings.ts';
import { checkinOn, checkinsOf, isFollowed, isOpen } from './checkins.ts';
import { visitForCheckin } from './office/checkin-visits.ts';
import { notifyAsAilune } from './on-behalf.ts';

const AFTER_START_MS = 15 * MINUTE_MS;
const WITHOUT_HOURS = '09:00';

/** After a change of who is followed, or when. */
export function planCheckins(company: CompanyContext): void {
  for (const person of staffOf(company)) planCheckin(company, person);
}

export function planCheckin(company: CompanyContext, person: Employee): void {
  const { userId } = person;
  if (!isFollowed(company, person)) {
    asking.cancel(company, userId);
    return;
  }
  const rules = checkinRulesOf(company);
  const calendar = workingDaysOf(company, person);
  // Done on each planning, so that a changed last call also reaches someone who was asked earlier
  // today.
  planLastCall(company, userId, calendar);
  const now = company.clock.now();
  // On days off too: holidays and hours may change until the morning itself.
  const [today = now, tomorrow = now] = [0, 1].map((days) =>
    askingTime(rules, calendar, addDays(calendar.today, days)),
  );
  // With work starting at 09:00 the time is 09:15. At 09:10 that is still today's; from 09:15 on
  // it is tomorrow's.
  const next = today > now ? today : tomorrow;
  asking.schedule(company, { userId }, { inMs: next - now, key: userId });
}

/**
 * A fixed time applies to everyone alike. Otherwise it is a quarter of an hour after the person's
 * own start, or 09:00 on a day without one.
 */
function askingTime(
  rules: CheckinRules,
  calendar: ReturnType<typeof workingDaysOf>,
  day: string,
): number {
  if (rules.timing === 'fixed') return calendar.instantOf(day, rules.fixedTime);
  const start = calendar.startOn(day);
  return start
    ? calendar.instantOf(day, start) + AFTER_START_MS
    : calendar.instantOf(day, WITHOUT_HOURS);
}

export const asking = defineJob({
  name: 'assistant/ask-checkin',
  run(company, { userId }: { userId: string }): void {
    const person = findEmployee(company, userId);
    if (!person) return;
    const rules = checkinRulesOf(company);
    const calendar = workingDaysOf(company, person);
    const { today: day, isAtWork } = calendar;
    // The hours may have moved to later since this was planned. Nothing is asked then, and
    // planning again finds the later time today.
    if (askingTime(rules, calendar, day) > company.clock.now()) return;
    const checkin = checkinOn(company, userId, day);
    // Any status means that the day was already asked, put off or answered, so nobody is asked
    // twice.
    if (!isAtWork() || !isFollowed(company, person) || checkin.status !== null) return;
    // Must be saved before planLastCall, which reads the status back and would cancel the reminder
    // for a blank one.
    checkinsOf(company).save({ ...checkin, status: 'asked' });
    tell(company, userId, 'ailune_checkin');
    planLastCall(company, userId, calendar);
  },
  planNext(company, { userId }): void {
    const person = findEmployee(company, userId);
    if (person) planCheckin(company, person);
  },
});

/** For whoever was asked today, and has not answered. One who comes later anyway hears it then. */
export function planLastCall(
  company: CompanyContext,
  userId: string,
  { today: day, instantOf }: ReturnType<typeof workingDaysOf>,
): void {
  const { status, snoozedUntilMs = 0 } = checkinOn(company, userId, day);
  const atMs = instantOf(day, checkinRulesOf(company).lastCall);
  const inMs = atMs - company.clock.now();
  // With the last call at 17:00, a snooze until 16:30 leaves the check-in awaited, while one until
  // 17:10 does not.
  const isAwaited = status === 'asked' || (status === 'snoozed' && snoozedUntilMs < atMs);
  if (isAwaited && inMs > 0) reminding.schedule(company, { userId, day }, { inMs, key: userId });
  else reminding.cancel(company, userId);
}

/** At the last call, and when a snooze has run out. */
export const reminding = defineJob({
  name: 'assistant/remind-checkin',
  run(company, { userId, day }: { userId: string; day: string }): void {
    const person = findEmployee(company, userId);
    const checkin = checkinOn(company, userId, day);
    if (!person || !isFollowed(company, person) || !isOpen(checkin)) return;
    // A reminder that runs after its day has ended is dropped.
    const { today, isAtWork } = workingDaysOf(company, person);
    // A day that became leave owes no answer, but who put it off asked to hear again.
    if (today !== day || (checkin.status !== 'snoozed' && !isAtWork())) return;
    // Ends the snooze, and lets the visit in `tell` count as a new one.
    checkinsOf(company).save({ ...checkin, status: 'asked', isVisited: false });
    tell(company, userId, 'ailune_checkin_reminder');
  },
});

function tell(company: CompanyContext, userId: string, kind: string): void {
  notifyAsAilune(company, userId, { kind, title: { says: 'checkin' }, link: 'ailune/today' });
  visitForCheckin(company, userId);
}
