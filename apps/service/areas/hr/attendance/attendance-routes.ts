/*
 * Connects the attendance calls to the code that answers them, and holds the rules that span
 * several modules. Each route names the permission it needs; a decision on a correction also
 * demands that the caller may decide for the person concerned. Clocking and changing the settings
 * both act on running days, so the order of their steps matters.
 */
import type { Hono } from 'hono';
import { HR_CALLS, MonthQuery } from '#contracts/people/hr-calls.ts';
import { demandDecider } from '#service/areas/hr/approvers.ts';
import { ownEmployee } from '#service/areas/hr/staff.ts';
import { download } from '#service/bytes/download.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logSettings } from '#service/records/audit.ts';
import { AttendanceBook } from './attendance-book.ts';
import { policyOf, requireRecording, savePolicy } from './attendance-policy.ts';
import { attendanceExport, myAttendance, teamAttendance } from './attendance-views.ts';
import { endWorkdays, hasStarted, openSince } from './clocked-days.ts';
import {
  cancelCorrection,
  correctionsOf,
  decideCorrection,
  requestCorrection,
} from './corrections.ts';
import { resumeWorkdays } from './office-clock.ts';

export function serveAttendance(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);
  const reads = requires('people.read');
  const manages = requires('people.admin');

  serve('GET company/hr/attendance/me', reads, (c, { input }) => myAttendance(c.var, input.month));

  serve('GET company/hr/attendance/team', reads, (c, { input }) => teamAttendance(c.var, input));

  // Answers with a file and is registered without `serve`, so it reads the month out of the query
  // itself.
  company.get('/company/hr/attendance/export', reads, (c) => {
    const { month } = MonthQuery.parse(c.req.query());
    return download(c, { ...attendanceExport(c.var, month), type: 'text/csv' });
  });

  // Starting a running day and ending an ended one succeed: the office may have been quicker.
  serve('POST company/hr/attendance/clock', reads, (c, { input }) => {
    // Stands before both actions, so ending is refused as well while recording is off.
    requireRecording(c.var);
    const me = ownEmployee(c.var);
    // A running day is asked about first, because `start` also gives false for one, and the caller
    // would be told that these are not their hours.
    if (input.action === 'end') endWorkdays(c.var, me.userId);
    else if (!hasStarted(c.var, me.userId) && !new AttendanceBook(c.var).start(me)) {
      throw conflict('INVALID_TRANSITION', 'These are not your working hours.');
    }
    // May be null after a start that succeeded: who is early has a stint that begins later.
    return { openSince: openSince(c.var, me.userId) };
  });

  serve('GET company/hr/attendance/settings', manages, (c) => policyOf(c.var));

  serve('PUT company/hr/attendance/settings', manages, (c, { input: { version, ...values } }) => {
    // Read before saving, since the turn from off to on and the log entry both need the former
    // state.
    const before = policyOf(c.var);
    const policy = revise(before, version, values);
    savePolicy(c.var, policy);
    // No user is named, unlike in the clock call: turning recording off concerns everybody's
    // running day.
    if (!policy.enabled) endWorkdays(c.var);
    else if (!before.enabled) resumeWorkdays(c.var);
    const page = `company:${c.var.organizationId}` as const;
    logSettings(c.var, 'attendance.settings_changed', page, before, values);
    return policy;
  });

  serve('POST company/hr/attendance/corrections', reads, (c, { input }) =>
    requestCorrection(c.var, input),
  );

  serve('POST company/hr/attendance/corrections/:id/decision', reads, (c, { id, input }) => {
    const correction = correctionsOf(c.var).get(id);
    // The person is taken from the stored correction and not from the request, and is checked
    // before anything is decided.
    demandDecider(c.var, correction.user_id);
    return decideCorrection(c.var, correction, input);
  });

  serve('POST company/hr/attendance/corrections/:id/cancel', reads, (c, { id, input }) =>
    cancelCorrection(c.var, id, input.version),
  );
}
