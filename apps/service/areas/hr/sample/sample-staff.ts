/*
 * Sets up the sample company's departments, job profiles, schedules and holidays from the tables
 * at the top. Records refer to each other through ids that are derived from names and sample keys,
 * so a link can be written without reading the other record back. Dates are offsets from the
 * current day. The attendance and leave samples build on what is stored here.
 */
import { addDays, type Weekday } from '#contracts/calendar-days.ts';
import type { EmploymentType } from '#contracts/people/hr.ts';
import type { ScheduleRules } from '#contracts/people/work-schedules.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { departments } from '#service/areas/hr/departments.ts';
import { assignmentsOf, holidaysOf, schedulesOf } from '#service/areas/hr/schedules/schedules.ts';
import { profilesOf } from '#service/areas/hr/staff.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';

/**
 * These names also make the department ids, so changing one moves its department to another id.
 */
const [STUDIO, SALES, FINANCE] = ['Design Studio', 'Sales', 'Finance'];
const [PEOPLE, CARE] = ['الموارد البشرية', 'خدمة العملاء'];

const DEPARTMENTS: [name: string, head: SampleKey, description: string][] = [
  [STUDIO, 'manager', 'Interiors, from the first sketch to the hand-over'],
  [SALES, 'sales', 'Proposals and new customers'],
  [FINANCE, 'finance', 'Invoices, payments and budgets'],
  [PEOPLE, 'hr', 'التوظيف والإجازات وشؤون الموظفين'],
  [CARE, 'support', 'الرد على العملاء ومتابعة طلباتهم'],
];

interface Job {
  /**
   * The title is the one thing each job must state; the rest falls back to no department, no
   * manager, Dubai and full time.
   */
  title: string;
  department?: string;
  manager?: SampleKey;
  place?: string;
  type?: EmploymentType;
}

/**
 * The order counts: the position sets both start date and employee number. Profiles are saved
 * directly, without the route's loop check, so the managers named here must lead upwards without a
 * circle, as from support to admin to owner.
 */
const JOBS: Record<SampleKey, Job> = {
  owner: { title: 'Founder and managing director' },
  admin: { title: 'Operations lead', manager: 'owner' },
  manager: { title: 'Studio director', department: STUDIO, manager: 'owner' },
  employee: { title: 'Interior designer', department: STUDIO, manager: 'manager' },
  sales: { title: 'مديرة المبيعات', department: SALES, manager: 'owner' },
  finance: {
    title: 'Financial controller',
    department: FINANCE,
    manager: 'owner',
    place: 'London',
  },
  hr: { title: 'مسؤولة الموارد البشرية', department: PEOPLE, manager: 'owner' },
  support: { title: 'Customer care specialist', department: CARE, manager: 'admin' },
  restricted: {
    title: '3D visualiser',
    department: STUDIO,
    manager: 'manager',
    type: 'contractor',
  },
  newcomer: { title: 'Junior designer', department: STUDIO, manager: 'manager', type: 'intern' },
};

const CARE_DAYS: Weekday[] = ['sat', 'sun', 'mon', 'tue', 'wed'];
/**
 * Two slots on each of five days, ten in all, with a break from 13:00 to 16:00 and eight hours of
 * work a day.
 */
const SPLIT_SHIFT: ScheduleRules = {
  kind: 'fixed',
  days: CARE_DAYS.flatMap((day) => [
    { day, start: '09:00', end: '13:00' },
    { day, start: '16:00', end: '20:00' },
  ]),
};

/**
 * The entry without a follower becomes the company week, so exactly one may lack it. A follower is
 * either a department or a person, and both kinds of id are stored the same way.
 */
const SCHEDULES = [
  { name: 'Company week', timezone: 'Asia/Dubai', rules: DEFAULT_RULES },
  {
    name: 'Customer care shift',
    timezone: 'Asia/Dubai',
    rules: SPLIT_SHIFT,
    for: departmentId(CARE),
  },
  {
    name: 'London, flexible',
    timezone: 'Europe/London',
    rules: { ...DEFAULT_RULES, kind: 'flexible_daily', hoursPerDay: 7.5 } as const,
    for: samplePerson('finance').accountId,
  },
];

/**
 * Days from today: the first lies 17 days back, the others are still to come.
 */
const HOLIDAYS = { 'Studio anniversary': -17, 'Team retreat': 40, 'يوم العائلة': 75 };

export function addSampleStaff(company: CompanyContext): void {
  // Acting 300 days back dates the departments and schedules before the recent attendance and
  // leave.
  const hr = sampleActor(company, 'hr', { daysAgo: 300 });
  const today = timestamp(company.clock).slice(0, 10);
  for (const [name, head, description] of DEPARTMENTS) {
    const details = { description, head_user_id: samplePerson(head).accountId };
    departments.create(hr, { id: departmentId(name), name, status: 'active', ...details });
  }
  for (const [index, [key, job]] of Object.entries(JOBS).entries()) {
    profilesOf(company).save({
      id: samplePerson(key as SampleKey).accountId,
      jobTitle: job.title,
      departmentId: job.department ? departmentId(job.department) : null,
      managerUserId: job.manager ? samplePerson(job.manager).accountId : null,
      workLocation: job.place ?? 'Dubai',
      employmentType: job.type ?? 'full_time',
      startedOn: addDays(today, key === 'newcomer' ? 0 : index * 30 - 700),
      employeeNumber: `E-${String(index + 1).padStart(4, '0')}`,
      version: 1,
    });
  }
  for (const { for: follower, ...schedule } of SCHEDULES) {
    const id = sampleId(`schedule ${schedule.name}`);
    const updatedAt = timestamp(hr.clock);
    // The follower was taken out of the entry, so it is not stored with the schedule; it only
    // decides whether this is the default and who gets an assignment.
    schedulesOf(company).save({ ...schedule, id, isDefault: !follower, updatedAt });
    if (follower) assignmentsOf(company).save({ id: follower, scheduleId: id });
  }
  for (const [name, inDays] of Object.entries(HOLIDAYS)) {
    holidaysOf(company).save({
      id: sampleId(`holiday ${name}`),
      name,
      day: addDays(today, inDays),
    });
  }
}

function departmentId(name: string): string {
  return sampleId(`department ${name}`);
}
