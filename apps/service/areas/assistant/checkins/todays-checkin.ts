/*
 * Carries one member through today's check-in: showing it, answering, confirming, putting it off
 * or skipping it. An answer becomes a stored proposal and changes no task; confirming applies the
 * proposed lines on the caller's behalf, records how each went and plans the news for the manager.
 * The four calls that change the check-in first go through the same gate, which refuses people who
 * are not followed and days already closed.
 */
import type { CheckinAnswer, CheckinConfirmation } from '#contracts/assistant/assistant-calls.ts';
import type { CheckinToday } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import type { TaskStatus } from '#contracts/work/work.ts';
import { planLastCall, reminding } from '#service/areas/assistant/checkin-asking.ts';
import {
  type Checkin,
  checkinOn,
  checkinsOf,
  isFollowed,
  isOpen,
  type StoredLine,
  teamOf,
} from '#service/areas/assistant/checkins.ts';
import { refusalOf } from '#service/areas/assistant/on-behalf.ts';
import { ownWorkingDays, workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { findEmployee, ownEmployee } from '#service/areas/hr/staff.ts';
import { meetingsOn } from '#service/areas/meetings/meeting-help.ts';
import {
  commentOnTask,
  createOwnTask,
  openTasksOf,
  setTaskStatus,
} from '#service/areas/work/work-on-behalf.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { proposalFrom, summaryOf } from './answer-rules.ts';
import { draftsFor } from './project-drafts.ts';
import { planTeamNews } from './team-news.ts';

const SNOOZE_MS = 30 * MINUTE_MS;
/**
 * Counted on the check-in itself, so each day starts anew.
 */
const MOST_SNOOZES = 2;
const MOST_TASKS = 12;

/**
 * Does not pass the gate of the changing calls, so a closed check-in, or one of a person who is
 * not followed, can still be shown.
 */
export function todayFor(caller: MemberContext): CheckinToday {
  const person = ownEmployee(caller);
  const { today, timezone, isAtWork } = workingDaysOf(caller, person);
  const checkin = checkinOn(caller, person.userId, today);
  const { status, day, note, proposal, summary, actions, version } = checkin;
  // The task list leaves out open tasks due more than seven days after the check-in's day: an open
  // one due in eight days is missing, a blocked one with the same date is there. The cut to the
  // maximum comes after this filter.
  return {
    status,
    day,
    dayOff: !isAtWork(),
    note,
    proposal,
    summary,
    actions,
    version,
    followed: isFollowed(caller, person),
    team: teamOf(caller).length > 0,
    drafts: draftsFor(caller).length,
    canSnooze: isOpen(checkin) && checkin.snoozes < MOST_SNOOZES,
    meetings: meetingsOn(caller, day, timezone),
    tasks: openTasksOf(caller)
      .filter((task) => task.status !== 'open' || !task.due_on || task.due_on <= addDays(day, 7))
      .slice(0, MOST_TASKS)
      .map(({ id, name, project_name, due_on, overdue }) => ({
        id,
        name,
        project: project_name ?? undefined,
        dueOn: due_on ?? undefined,
        overdue,
      })),
  };
}

/**
 * Throws instead of giving back nothing, so callers can save straight on top of the record they
 * get.
 */
function openCheckin(caller: MemberContext): Checkin {
  const person = ownEmployee(caller);
  if (!isFollowed(caller, person)) throw forbidden('Daily updates are not on for you.');
  const checkin = checkinOn(caller, person.userId, workingDaysOf(caller, person).today);
  if (!isOpen(checkin)) throw conflict('CHECKIN_CLOSED', 'Today’s update is already closed.');
  return checkin;
}

/** Only proposes. */
export function answerCheckin(caller: MemberContext, answer: CheckinAnswer): void {
  const checkin = openCheckin(caller);
  const setting = { tasks: openTasksOf(caller), day: checkin.day, language: caller.company.locale };
  const managerName = findEmployee(caller, ownEmployee(caller).profile.managerUserId)?.name;
  // Answering again replaces the note and the proposal. The raised version lets confirmCheckin
  // tell the proposal a person has seen from a newer one. A snoozed check-in stays snoozed.
  checkinsOf(caller).save({
    ...checkin,
    status: checkin.status ?? 'asked',
    note: answer.note || null,
    proposal: { ...proposalFrom(answer, setting), managerName },
    version: checkin.version + 1,
  });
}

export async function confirmCheckin(
  caller: MemberContext,
  { version, skip, summary }: CheckinConfirmation,
) {
  const checkin = openCheckin(caller);
  // Prepares the closed record but does not save it; the results of the lines are still to come.
  const answered = revise(checkin, version, {
    status: 'answered',
    proposal: null,
  });
  // Has to stand before the loop, so that this refusal leaves the tasks untouched.
  if (!checkin.proposal) throw conflict('INVALID_TRANSITION', 'There is nothing to confirm yet.');
  const lines: StoredLine[] = checkin.proposal.lines;
  const actions: Checkin['actions'] = [];
  // `skip` holds positions in the list as proposed. Of three lines with skip [1], the first and
  // the third are applied, one after the other.
  for (const line of lines.filter((_, index) => !skip.includes(index))) {
    // A refusal comes back as a code, so the lines after it still run. The line is kept with ok
    // false and that code.
    const code = await refusalOf(caller, () => apply(caller, line));
    actions.push({ ...line, ok: !code, ...(code && { code }) });
  }
  // Their manager reads of what was done, and a refused change was not.
  const say = (told: readonly StoredLine[]) => summaryOf(told, caller.company.locale);
  const refused = actions.filter(({ ok }) => !ok).map(({ taskId }) => taskId);
  // Where the sent summary still holds the proposal's exact wording, that part is written again
  // without the status lines of refused tasks. Text with no such match stays as sent. The
  // replacement is a function because a `$` in a task name could otherwise be read as a pattern.
  const told = summary.replace(say(lines), () =>
    say(lines.filter(({ kind, taskId }) => kind !== 'status' || !refused.includes(taskId))),
  );
  // Saved before the news is planned, since the weekly job reads the stored answers. A blank
  // summary is stored as null.
  checkinsOf(caller).save({ ...answered, summary: told.trim() || null, actions });
  planTeamNews(caller, ownEmployee(caller));
}

function apply(caller: MemberContext, line: StoredLine): void {
  const { taskId = '' } = line;
  // The last branch takes every kind other than 'status' and 'comment'.
  if (line.kind === 'status') setTaskStatus(caller, taskId, line.status as TaskStatus);
  else if (line.kind === 'comment') commentOnTask(caller, taskId, line.body);
  else createOwnTask(caller, { name: line.name, dueOn: line.dueOn });
}

export function snoozeCheckin(caller: MemberContext): void {
  const checkin = openCheckin(caller);
  const { userId, day, snoozes } = checkin;
  // The count goes from 0 to 1 to 2; the third try is refused.
  if (snoozes >= MOST_SNOOZES) throw conflict('SNOOZE_LIMIT', 'It cannot be put off again today.');
  const snoozedUntilMs = caller.clock.now() + SNOOZE_MS;
  const snoozed = { status: 'snoozed', snoozes: snoozes + 1, snoozedUntilMs } as const;
  // Note, proposal and version stay, so a proposal made before the pause can still be confirmed.
  checkinsOf(caller).save({ ...checkin, ...snoozed });
  reminding.schedule(caller, { userId, day }, { inMs: SNOOZE_MS, key: `${userId} snoozed` });
  planLastCall(caller, userId, ownWorkingDays(caller));
}

/**
 * The note is kept but the proposal goes, and no team news is planned.
 */
export function skipCheckin(caller: MemberContext): void {
  checkinsOf(caller).save({ ...openCheckin(caller), status: 'skipped', proposal: null });
}
