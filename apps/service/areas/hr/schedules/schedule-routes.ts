/*
 * Serves schedules, their assignment to people and departments, holidays, and the administration's
 * simpler page for the company week. Whatever can change somebody's hours runs inside
 * keepingPastHours, which reads everybody's hours before and after it and keeps the old ones for
 * past days. Creating, replacing and the administration's page all end in one function that checks
 * the slots and saves. Archiving and removing can be repeated: a second request for the same id
 * gets the same answer.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { HR_CALLS, type ScheduleDraft } from '#contracts/people/hr-calls.ts';
import { MAX_SLOTS_PER_DAY } from '#contracts/people/hr-limits.ts';
import { hasBadSlots, rulesToWeek } from '#rules/people/schedule-rules.ts';
import { tellHostsOfHoliday } from '#service/areas/bookings/away-hosts.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { keepingPastHours } from '#service/areas/hr/past-hours.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { schedulesView, workingHoursView } from './schedule-views.ts';
import {
  assignmentsOf,
  findCompanyWeek,
  formerHolidaysOf,
  holidaysOf,
  schedulesOf,
} from './schedules.ts';

export function serveSchedules(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);
  const manages = requires('people.admin');

  serve('GET company/hr/schedules', requires('people.read'), (c) => schedulesView(c.var));

  serve('POST company/hr/schedules', manages, (c, { input }) => {
    // There is one company week at most. Whoever asks for a second one most likely started from a
    // page on which there was none yet, hence the version conflict.
    const isDefault = input.companyDefault === true;
    if (isDefault && findCompanyWeek(c.var)) {
      throw conflict('VERSION_CONFLICT', 'Somebody else saved the company week meanwhile.');
    }
    return saveSchedule(c.var, { id: randomUUID(), isDefault }, input);
  });

  serve('PUT company/hr/schedules/:id', manages, (c, { id, input, seen }) => {
    const schedule = schedulesOf(c.var).get(id);
    refuseUnseen(withVersion(schedule), seen);
    // The id and the default mark come from the stored schedule, so the input can neither turn it
    // into the company week nor stop it being that.
    return saveSchedule(c.var, schedule, input);
  });

  serve('POST company/hr/schedules/:id/archive', manages, (c, { id }) => {
    const schedule = schedulesOf(c.var).find(id);
    if (!schedule) return { id }; // the first answer may have been lost
    if (schedule.isDefault) {
      throw conflict('SCHEDULE_NOT_ARCHIVABLE', 'The company week cannot be removed.');
    }
    const assignments = assignmentsOf(c.var);
    // Both removals belong in one change. The hours are then compared between following this
    // schedule and falling back to the department's or the company's, and no assignment is left
    // pointing at a schedule that is gone.
    keepingPastHours(c.var, () => {
      for (const follower of assignments.where({ scheduleId: id })) assignments.remove(follower.id);
      schedulesOf(c.var).remove(id);
    });
    logAudit(c.var, 'schedule.archived', `schedule:${id}`, schedule.name);
    return { id };
  });

  serve('POST company/hr/schedules/assign', manages, (c, { input: { target, id, scheduleId } }) => {
    // A person is named by account id here and a department by its own id. Both become the key of
    // the assignment, so each has at most one.
    const follower =
      target === 'person' ? findEmployee(c.var, id) : activeDepartments(c.var).get(id);
    if (!follower) throw notFound();
    keepingPastHours(c.var, () => {
      // Null takes the assignment away, and the follower falls back to the next wider schedule.
      if (scheduleId === null) assignmentsOf(c.var).remove(id);
      else assignmentsOf(c.var).save({ id, scheduleId: schedulesOf(c.var).get(scheduleId).id });
    });
    logAudit(c.var, 'schedule.assigned', `${target}:${id}`, follower.name);
    return { id };
  });

  serve('POST company/hr/holidays', manages, (c, { input }) => {
    // The same name on the same day counts as the same holiday. A repeated request gets the stored
    // one back and neither tells the hosts nor writes the audit again.
    const [same] = holidaysOf(c.var).where(input);
    if (same) return same;
    const holiday = holidaysOf(c.var).save({
      id: randomUUID(),
      ...input,
      addedAt: c.var.clock.now(),
    });
    tellHostsOfHoliday(c.var, holiday.day);
    logAudit(c.var, 'holiday.added', `holiday:${holiday.id}`, holiday.name);
    return holiday;
  });

  serve('POST company/hr/holidays/:id/remove', manages, (c, { id }) => {
    const holiday = holidaysOf(c.var).find(id);
    if (!holiday) return { id }; // the first answer may have been lost
    // A holiday stored without the time it was added, as the sample ones are, counts as having
    // stood since 0. The span up to now is kept, so it can still be told when the holiday was in
    // force.
    const { day, addedAt: from = 0 } = holiday;
    formerHolidaysOf(c.var).save({ id, day, from, to: c.var.clock.now() });
    holidaysOf(c.var).remove(id);
    logAudit(c.var, 'holiday.removed', `holiday:${id}`, holiday.name);
    return { id };
  });

  const administers = requires('company.admin.read');

  serve('GET admin/working-hours', administers, (c) => workingHoursView(c.var));

  serve('PUT admin/working-hours', administers, (c, { input: { timezone, days }, seen }) => {
    const present = workingHoursView(c.var);
    // Refused when the right is missing and also when the week is split or flexible, since this
    // page sends plain fixed days that would replace it.
    if (!present.canManage) throw forbidden();
    refuseUnseen(present, seen);
    const unsaved = { id: randomUUID(), name: 'Company week', isDefault: true };
    // An existing week keeps its id and name. Only the first save creates one, and it is then the
    // default.
    const week = findCompanyWeek(c.var) ?? unsaved;
    saveSchedule(c.var, week, { name: week.name, timezone, rules: { kind: 'fixed', days } });
    return workingHoursView(c.var);
  });
}

function saveSchedule(
  caller: MemberContext,
  { id, isDefault }: { id: string; isDefault: boolean },
  { name, timezone, rules }: ScheduleDraft,
) {
  const week = rulesToWeek(rules);
  // Checked on the week built from the rules, before anything is saved. A Sunday with 08:00 to
  // 12:00 and 11:00 to 17:00 overlaps and is refused; starting the second slot at 13:00 passes.
  if (hasBadSlots(week) || Object.values(week).some(({ length }) => length > MAX_SLOTS_PER_DAY)) {
    throw invalid('Slots end after they start, do not overlap, and are at most four a day.');
  }
  const schedule = { id, isDefault, name, timezone, rules, updatedAt: timestamp(caller.clock) };
  keepingPastHours(caller, () => schedulesOf(caller).save(schedule));
  logAudit(caller, 'schedule.saved', `schedule:${id}`, name);
  return { id };
}
