/*
 * Adds leave requests of several sample people, past and coming, in different states. Each row of
 * the table holds day offsets that are counted from the Monday of the person's current week, so
 * the requests keep their weekdays whenever the sample is made. The sample staff must be there
 * first, because people and their managers are looked up in it.
 */
import { addDays, weekdayOf } from '#contracts/calendar-days.ts';
import type { LeaveStatus } from '#contracts/people/hr.ts';
import { leaveOf } from '#service/areas/hr/leave/leave.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';

/** The days count from the Monday of this week. */
type Request = [
  who: SampleKey,
  typeId: string,
  days: [first: number, last: number],
  status: LeaveStatus,
  reason: string,
  note?: string,
];

/**
 * An offset divisible by seven is a Monday: -56 to -52 is Monday to Friday eight weeks ago, and 3
 * to 8 runs from this Thursday over the weekend to next Tuesday.
 */
const REQUESTS: Request[] = [
  ['owner', 'annual', [-56, -52], 'approved', 'A week in Beirut'],
  ['owner', 'annual', [28, 30], 'submitted', 'Design fair in Milan'],
  ['employee', 'annual', [-49, -45], 'approved', 'Family visit', 'Enjoy it!'],
  ['employee', 'sick', [-13, -12], 'approved', ''],
  ['employee', 'annual', [-7, -6], 'rejected', 'Long weekend', 'We hand over the lobby that week.'],
  ['employee', 'annual', [21, 23], 'submitted', 'My brother’s wedding'],
  ['manager', 'annual', [14, 18], 'approved', 'Hiking in Oman'],
  ['sales', 'annual', [3, 8], 'approved', 'زيارة الأهل'],
  ['support', 'unpaid', [15, 16], 'submitted', 'Moving house'],
];

export function addSampleLeave(company: CompanyContext): void {
  const calendar = new WorkCalendar(company);
  for (const [index, [who, typeId, [first, last], status, reason, note]] of REQUESTS.entries()) {
    const person = findEmployee(company, samplePerson(who).accountId);
    if (!person) continue;
    // Today is asked for each person, because in another time zone the date, and with it the week,
    // can differ.
    const today = calendar.todayOf(person);
    // Turns the weekday into days since Monday: Monday is 1 and gives 0, Sunday is 0 and gives 6,
    // so a Sunday still belongs to the week that began six days before.
    const monday = addDays(today, -((weekdayOf(today) + 6) % 7));
    const [firstDay, lastDay] = [addDays(monday, first), addDays(monday, last)];
    // The manager decides. Where none is found, as for the owner at the top, the hr sample
    // person's name is used.
    const decider = findEmployee(company, person.profile.managerUserId) ?? samplePerson('hr');
    leaveOf(company).save({
      id: sampleId(`leave ${index}`),
      userId: person.userId,
      typeId,
      firstDay,
      lastDay,
      reason,
      status,
      decidedByName: status === 'submitted' ? null : decider.name,
      decisionNote: note ?? '',
      version: 1,
    });
  }
}
