/*
 * Shapes attendance for its three readers: the person, whoever leads or manages a team, and the
 * payroll file. All of them take their figures from an AttendanceBook, so a day has the same
 * status on the page and in the file. The team page and the export share one reading of who is
 * shown, while corrections go by who may decide them.
 */
import type { MyAttendance, TeamAttendance } from '#contracts/people/attendance.ts';
import type { TeamQuery } from '#contracts/people/hr-calls.ts';
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { decidersFor, mayDecideFor } from '#service/areas/hr/approvers.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { type Employee, ownEmployee, staffEver } from '#service/areas/hr/staff.ts';
import { writeCsv } from '#service/bytes/csv.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { AttendanceBook } from './attendance-book.ts';
import { openSince } from './clocked-days.ts';
import { correctionsOf } from './corrections.ts';

/**
 * The order of the keys is the order of the columns. The header is made from the values, and each
 * row of the export lists its cells in the same order, so a new column needs its place in both.
 */
const EXPORT_COLUMNS = defineTexts({
  name: ['Name', 'الاسم'],
  department: ['Department', 'القسم'],
  date: ['Date', 'التاريخ'],
  status: ['Status', 'الحالة'],
  in: ['In', 'الدخول'],
  out: ['Out', 'الخروج'],
  timezone: ['Time zone', 'المنطقة الزمنية'],
  worked: ['Worked minutes', 'دقائق العمل'],
  late: ['Late minutes', 'دقائق التأخير'],
  leftEarly: ['Left early minutes', 'دقائق الانصراف المبكر'],
  overtime: ['Overtime minutes', 'دقائق العمل الإضافي'],
  edited: ['Corrected', 'مصحَّح'],
  tolerated: ['Late within allowance', 'تأخير ضمن المسموح'],
  // It tells those of one name apart.
  email: ['Email', 'البريد الإلكتروني'],
});

/**
 * Holds the statuses of a day together with the types of leave, as either may fill the status
 * cell, and the word for the two yes columns.
 */
const EXPORT_WORDS = defineTexts({
  off: ['off', 'يوم راحة'],
  holiday: ['holiday', 'عطلة'],
  leave: ['leave', 'في إجازة'],
  annual: ['annual leave', 'إجازة سنوية'],
  sick: ['sick leave', 'إجازة مرضية'],
  unpaid: ['unpaid leave', 'إجازة بلا راتب'],
  upcoming: ['upcoming', 'لم يبدأ الدوام'],
  working: ['working', 'في العمل'],
  present: ['present', 'حضور'],
  late: ['late', 'تأخير'],
  absent: ['absent', 'غياب'],
  yes: ['yes', 'نعم'],
});

export function myAttendance(caller: MemberContext, askedMonth?: string): MyAttendance {
  const me = ownEmployee(caller);
  const book = new AttendanceBook(caller);
  const { source, name, timezone, rules } = book.calendar.scheduleOf(me);
  // The person's own date, which also picks the month when none is asked for: on the evening of 31
  // July in Los Angeles that is July, though it is August further east.
  const today = book.calendar.todayOf(me);
  const month = askedMonth ?? today.slice(0, 7);
  const corrections = correctionsOf(caller).where({ user_id: me.userId });
  return {
    policy: book.policy,
    schedule: { source, name, timezone, rules },
    today,
    month,
    ...book.month(me, month),
    openSince: openSince(caller, me.userId),
    canStart: book.canStart(me),
    recorded: book.correctable(me),
    corrections: corrections.map((correction) => ({ ...correction, name: me.name })).reverse(),
    decidesAlone: decidersFor(caller).length === 0,
  };
}

export function teamAttendance(caller: MemberContext, asked: TeamQuery): TeamAttendance {
  const { book, month, everybody, team, departmentOf } = readTeam(caller, asked.month);
  // Without `people` no month is worked out for anybody, and the answer still has the corrections.
  const people = (asked.people ? team : []).map((person) => {
    const today = book.calendar.todayOf(person);
    const shown = book.month(person, month);
    // Today's row lies in the person's current month. When another month is shown, that one is
    // worked out as well, for the row alone.
    const current = today.startsWith(month) ? shown : book.month(person, today.slice(0, 7));
    return {
      userId: person.userId,
      name: person.name,
      department: departmentOf(person),
      today: current.days.find(({ date }) => date === today) ?? null,
      totals: shown.totals,
    };
  });
  const corrections = correctionsOf(caller)
    .where({ status: 'submitted' })
    .flatMap((correction) => {
      // Looked up among everybody and not in the team, which is empty while recording is off. A
      // correction whose requester is not found is left out.
      const requester = everybody.find(({ userId }) => userId === correction.user_id);
      const isMine = requester && mayDecideFor(caller, requester);
      return isMine ? [{ ...correction, name: requester.name }] : [];
    });
  return { canManage: may(caller, 'people.admin'), month, people, corrections };
}

/**
 * A row for each person and day, with times in the zone that the row names. In the company's language,
 * not the reader's: whoever does the payroll gets each month alike.
 */
export function attendanceExport(caller: MemberContext, askedMonth?: string) {
  const { locale } = caller.company;
  const { book, month, team, departmentOf } = readTeam(caller, askedMonth);
  const rows = team.flatMap((person) => {
    const { member, userId } = person;
    // Whoever has left may have a private address by now, or none.
    const email = member.status === 'active' ? accountsIn(caller).get(userId).email : null;
    // The book's days say only that somebody was on leave, so the type is found by a second look
    // at the date.
    const leaveOn = book.approvedLeave(person, `${month}-01`);
    return book.month(person, month).days.map((day) => {
      // Only some leave is paid.
      const leave = day.status === 'leave' ? leaveOn(day.date)?.typeId : undefined;
      // Drops the eleven characters of the date and its T, so 2026-07-31T16:00 becomes 16:00. A
      // missing time stays null.
      const time = (instant: string | null) =>
        instant && isoToZonedLocal(instant, day.timezone).slice(11);
      // The cells follow the keys of EXPORT_COLUMNS one by one. A type of leave that has no word
      // of its own is written as plain leave.
      return [
        person.name,
        departmentOf(person),
        day.date,
        EXPORT_WORDS.text(locale, leave && EXPORT_WORDS.has(leave) ? leave : day.status),
        time(day.firstIn),
        time(day.lastOut),
        day.timezone,
        day.workedMinutes,
        day.lateMinutes,
        day.earlyLeaveMinutes,
        day.overtimeMinutes,
        day.edited ? EXPORT_WORDS.text(locale, 'yes') : '',
        day.lateTolerated ? EXPORT_WORDS.text(locale, 'yes') : '',
        email,
      ];
    });
  });
  const header = Object.values(EXPORT_COLUMNS.of(locale));
  return { name: `attendance-${month}.csv`, content: writeCsv([header, ...rows]) };
}

/**
 * Everybody for those who manage attendance, else the caller's own reports. Who has left is there in
 * the months that they were there for.
 */
function readTeam(caller: MemberContext, askedMonth?: string) {
  // The book goes out with the result, so the callers work with the same settings and calendar
  // that chose the team.
  const book = new AttendanceBook(caller);
  const departments = activeDepartments(caller);
  // Without a month asked for, the caller's own today decides, for all the people shown.
  const month = askedMonth ?? book.calendar.todayOf(ownEmployee(caller)).slice(0, 7);
  const everybody = staffEver(caller);
  // An active person is shown even with no days in the month. The month is worked out here only
  // for those who are not active, because the status is tested first.
  const isShown = (person: Employee) =>
    (may(caller, 'people.admin') || person.profile.managerUserId === caller.account.id) &&
    (person.member.status === 'active' || book.month(person, month).days.length > 0);
  // While recording is off the team is empty, but `everybody` stays filled for finding who asked
  // for a correction.
  return {
    book,
    month,
    everybody,
    team: book.policy.enabled ? everybody.filter(isShown) : [],
    // A department that is not among the active ones gives null.
    departmentOf: ({ profile }: Employee) => departments.get(profile.departmentId)?.name ?? null,
  };
}
