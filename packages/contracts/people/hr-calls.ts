/*
 * Describes the calls for job profiles, departments, leave, approvals, attendance, schedules and
 * working hours. Small schemas for days, names, notes and versions come first, and the bodies are
 * built from them; `HR_CALLS` then ties each body or query to a route and an answer type. The
 * order matters, since these constants are evaluated from top to bottom when the module loads.
 * Most writes answer `Unread`, while the reads have typed views.
 */
import { z } from 'zod';
import { isDay, WEEKDAYS } from '#contracts/calendar-days.ts';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { timeOfDay, Versioned, version, wholeIn } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { AttendancePolicy, MyAttendance, TeamAttendance } from './attendance.ts';
import {
  type Department,
  EMPLOYMENT_TYPES,
  type HrDirectory,
  type HrInbox,
  type LeaveView,
} from './hr.ts';
import {
  MAX_HR_NAME_LENGTH,
  MAX_HR_NOTE_LENGTH,
  MAX_SCHEDULE_NAME_LENGTH,
  MAX_SLOTS_PER_DAY,
  MIN_CORRECTION_REASON_LENGTH,
  POLICY_BOUNDS,
} from './hr-limits.ts';
import { type CompanyWorkingHours, SCHEDULE_KINDS, type SchedulesView } from './work-schedules.ts';

/** Names what an action made or changed. Pages load their view again. */
type Done = { id: string };

const Day = z.string().refine(isDay, 'This is no day');
const TimeZone = z.string().max(64).refine(isValidTimeZone, 'This is no time zone');
const Name = visibleName({ max: MAX_HR_NAME_LENGTH });
/**
 * Lets an empty string through beside a proper name. The key itself must still be sent.
 */
const OptionalName = z.literal('').or(Name);
/**
 * Trimming comes before the length checks, here and in schemas that add a `min`: a note of three
 * spaces becomes empty, and spaces at the ends do not count towards the maximum.
 */
const Note = z.string().trim().max(MAX_HR_NOTE_LENGTH);
const Reference = z.string().nullable();
const Verdict = Versioned.extend({ decision: z.enum(['approved', 'rejected']) });
/**
 * A missing note becomes an empty one, so an approval passes without it and a rejection does not.
 * The check looks at two fields, so it has to sit on the object and not on `note`.
 */
const NotedVerdict = Verdict.extend({ note: Note.default('') }).refine(
  ({ decision, note }) => decision === 'approved' || note !== '',
  'Declining needs a reason',
);
/**
 * A body without a version counts as version 0, the number that profiles and the attendance policy
 * carry before their first save.
 */
const FirstOrSeen = z.object({ version: z.number().int().default(0) });

/**
 * Years 2000 to 2999 and months 01 to 12: "2025-09" passes, "2025-9" and "2025-13" do not. Without
 * a month the query is still valid.
 */
export const MonthQuery = z.object({
  month: z
    .string()
    .regex(/^2\d{3}-(0[1-9]|1[0-2])$/)
    .optional(),
});

/** Without `people`, only the corrections that wait: a month of a large company takes its time. */
const TeamQuery = MonthQuery.extend({ people: z.stringbool().default(true).meta({ ours: true }) });
/**
 * The output side: once parsed, `people` is a boolean and present, although the query holds it as
 * text or leaves it out.
 */
export type TeamQuery = z.output<typeof TeamQuery>;

export const NewDepartment = z.object({ name: Name });

/**
 * Apart from `version` and `startedOn`, each field is required, so a change to one of them has to
 * carry the others along. Null is accepted for the department and the manager.
 */
const ProfileChange = FirstOrSeen.extend({
  jobTitle: OptionalName,
  departmentId: Reference,
  managerUserId: Reference,
  workLocation: OptionalName,
  employmentType: z.enum(EMPLOYMENT_TYPES),
  startedOn: Day.optional(),
});

const DepartmentChange = Versioned.extend({
  name: Name,
  description: Note,
  headUserId: Reference,
  parentId: Reference,
});

const NewLeave = z.object({ leaveTypeId: z.string(), startsOn: Day, endsOn: Day, reason: Note });
export type NewLeave = z.infer<typeof NewLeave>;

/**
 * The ranges come from `POLICY_BOUNDS`, so a limit is changed there and not here.
 */
const PolicyChange = FirstOrSeen.extend({
  enabled: z.boolean(),
  worldAuto: z.boolean(),
  graceMinutes: wholeIn(POLICY_BOUNDS.graceMinutes),
  lateAllowance: wholeIn(POLICY_BOUNDS.lateAllowance),
  earlyMinutes: wholeIn(POLICY_BOUNDS.earlyMinutes),
  correctionDays: wholeIn(POLICY_BOUNDS.correctionDays),
});

/**
 * The reason is measured after trimming: " ok " counts as 2 characters and falls short of the 3
 * needed.
 */
const NewCorrection = z.object({
  workDate: Day,
  checkIn: timeOfDay,
  checkOut: timeOfDay,
  wholeDay: z.boolean().optional().meta({ ours: true }),
  reason: Note.min(MIN_CORRECTION_REASON_LENGTH),
});
export type NewCorrection = z.infer<typeof NewCorrection>;

/**
 * At least one slot is needed. The maximum is for the whole list: seven weekdays with 4 slots each
 * make 28.
 */
const Slots = z
  .array(z.object({ day: z.enum(WEEKDAYS), start: timeOfDay, end: timeOfDay }))
  .min(1)
  .max(WEEKDAYS.length * MAX_SLOTS_PER_DAY);

/**
 * Daily hours go in half-hour steps, so 7.5 passes and 7.25 fails. The weekly maximum of 168 is 7
 * days of 24 hours.
 */
const ScheduleDraft = z.object({
  name: visibleName({ max: MAX_SCHEDULE_NAME_LENGTH }),
  timezone: TimeZone,
  rules: z.object({
    kind: z.enum(SCHEDULE_KINDS),
    days: Slots,
    hoursPerDay: z.number().min(0.5).max(24).multipleOf(0.5).optional(),
    hoursPerWeek: z.number().min(1).max(168).optional(),
  }),
  companyDefault: z.boolean().optional(),
});
export type ScheduleDraft = z.infer<typeof ScheduleDraft>;

/**
 * `scheduleId` may be null, but it may not be left out.
 */
const Assignment = z.object({
  target: z.enum(['department', 'person']),
  id: z.string(),
  scheduleId: Reference,
});
export type ScheduleAssignment = z.infer<typeof Assignment>;

const ClockAction = z.object({ action: z.enum(['start', 'end']) });
/**
 * Stricter than `NotedVerdict`: an approval needs a reason too, and spaces alone do not count as
 * one.
 */
const ReasonedVerdict = Verdict.extend({ reason: Note.min(1) });
const WorkingHours = z.object({ timezone: TimeZone, days: Slots });

/**
 * `ScheduleDraft` and `WorkingHours` have no version field, so the two PUT calls that use them
 * name `version` separately through `seeing`.
 */
export const HR_CALLS = {
  'GET company/hr/people': gives<HrDirectory>(),
  'PATCH company/hr/people/:id': takes(ProfileChange).gives<Unread>(),
  'GET company/hr/departments': gives<{ items: Department[] }>(),
  'POST company/resources/departments': takes(NewDepartment).gives<Done>(),
  'PATCH company/hr/departments/:id': takes(DepartmentChange).gives<Unread>(),

  'GET company/hr/leave': gives<LeaveView>(),
  'POST company/hr/leave': takes(NewLeave).gives<Unread>(),
  'POST company/hr/leave/:id/decision': takes(NotedVerdict).gives<Unread>(),
  'POST company/hr/leave/:id/cancel': takes(Versioned).gives<Unread>(),

  'GET company/hr/approvals': gives<HrInbox>(),
  'POST company/approval-requests/:id/decision': takes(ReasonedVerdict).gives<Unread>(),

  'GET company/hr/attendance/me': takes(MonthQuery).gives<MyAttendance>(),
  'POST company/hr/attendance/clock': takes(ClockAction).gives<Unread>(),
  'GET company/hr/attendance/team': takes(TeamQuery).gives<TeamAttendance>(),
  'GET company/hr/attendance/settings': gives<AttendancePolicy>(),
  'PUT company/hr/attendance/settings': takes(PolicyChange).gives<Unread>(),
  'POST company/hr/attendance/corrections': takes(NewCorrection).gives<Unread>(),
  'POST company/hr/attendance/corrections/:id/decision': takes(NotedVerdict).gives<Unread>(),
  'POST company/hr/attendance/corrections/:id/cancel': takes(Versioned).gives<Unread>(),

  'GET company/hr/schedules': gives<SchedulesView>(),
  'POST company/hr/schedules': takes(ScheduleDraft).gives<Unread>(),
  'PUT company/hr/schedules/:id': seeing({ version }, takes(ScheduleDraft).gives<Unread>()),
  'POST company/hr/schedules/:id/archive': gives<Unread>(),
  'POST company/hr/schedules/assign': takes(Assignment).gives<Unread>(),
  'POST company/hr/holidays': takes(z.object({ day: Day, name: Name })).gives<Unread>(),
  'POST company/hr/holidays/:id/remove': gives<Unread>(),

  'GET admin/working-hours': gives<CompanyWorkingHours>(),
  'PUT admin/working-hours': seeing({ version }, takes(WorkingHours).gives<Unread>()),
};

export type HrCalls = typeof HR_CALLS;
