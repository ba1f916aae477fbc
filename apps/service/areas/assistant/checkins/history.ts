/*
 * Builds the seven-day check-in history, once for the caller alone and once for the caller's team.
 * Both exports fix one window of days, then load each person's records through the same helper,
 * which pairs the stored check-in with a reduced view. The view goes out; the stored half stays
 * here and feeds the private note or the weekly summary. Nothing is saved.
 */
import type { CheckinDay, MyCheckins, TeamCheckins } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { ownWords } from '#rules/assistant/own-words.ts';
import { type Checkin, checkinsOf, isOpen, teamOf } from '#service/areas/assistant/checkins.ts';
import { isOnLeave, ownWorkingDays, workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { type Employee, ownEmployee } from '#service/areas/hr/staff.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { isBlockedLine, summaryOf } from './answer-rules.ts';

/** The seven days that end with `week`, or today. */
function windowOf(caller: MemberContext, week?: string) {
  const to = week ?? ownWorkingDays(caller).today;
  // Both ends count, so six days back makes seven: a window that ends on a Sunday starts on the
  // Monday before.
  return { from: addDays(to, -6), to };
}

function daysOf(
  caller: MemberContext,
  person: Employee,
  { from, to }: { from: string; to: string },
) {
  // Today is asked for this person, not for the caller.
  const { today } = workingDaysOf(caller, person);
  const checkins = checkinsOf(caller).where(
    { userId: person.userId, day: { from, upTo: to } },
    { orderBy: 'day' },
  );
  // A day that became leave owes no answer.
  const owed = checkins.filter((one) => !isOpen(one) || !isOnLeave(caller, person, one.day));
  return owed.map((checkin) => ({ checkin, view: dayView(checkin, today) }));
}

/** Without the person's own words, which are for them alone. */
function dayView(checkin: Checkin, today: string): CheckinDay {
  const { id, day, summary, actions } = checkin;
  // An open check-in of an earlier day is shown as missed without touching the record. One that is
  // open today keeps its status, or reads 'asked' if it has none yet.
  const status = isOpen(checkin) && day < today ? 'missed' : (checkin.status ?? 'asked');
  return { id, day, status, summary, blocked: actions.some(isBlockedLine) };
}

export function myCheckins(caller: MemberContext, week?: string): MyCheckins {
  const range = windowOf(caller, week);
  const days = daysOf(caller, ownEmployee(caller), range);
  // The records come oldest first, so the reversal puts the newest day on top.
  return {
    ...range,
    days: days.map(({ checkin, view }) => ({ ...view, note: keptWords(checkin) })).reverse(),
  };
}

/** What became a task's comment is read by everybody there. */
function keptWords({ note, summary, actions }: Checkin): string | null {
  // A refused comment did not reach the task, so its words do not count as public.
  const comments = actions.flatMap((line) => (line.kind === 'comment' && line.ok ? line.body : []));
  return ownWords(note, [summary, ...comments]) || null;
}

export function teamCheckins(caller: MemberContext, week?: string): TeamCheckins {
  const range = windowOf(caller, week);
  const team = teamOf(caller)
    .map((person) => ({
      userId: person.userId,
      name: person.name,
      days: daysOf(caller, person, range),
    }))
    .filter(({ days }) => days.length > 0);
  // Drops the stored check-ins, and the notes in them, before the result is built.
  const people = team.map((person) => ({ ...person, days: person.days.map(({ view }) => view) }));
  const summary = team
    .flatMap(({ name, days }) => {
      // Joins one person's confirmed actions of the whole week into one list. Without any text
      // from them, the name is left out too.
      const done = days.flatMap(({ checkin }) => checkin.actions).filter(({ ok }) => ok);
      const confirmed = summaryOf(done, caller.company.locale);
      return confirmed ? `${name}\n${confirmed}` : [];
    })
    .join('\n\n');
  // Someone blocked on two days is listed twice under `blocked`, once for each day.
  return {
    ...range,
    people,
    week: summary ? { weekEnd: range.to, summary, interpreted: false } : null,
    blocked: people.flatMap(({ userId, name, days }) =>
      days
        .filter(({ blocked }) => blocked)
        .map(({ day, summary }) => ({ userId, name, day, summary })),
    ),
  };
}
