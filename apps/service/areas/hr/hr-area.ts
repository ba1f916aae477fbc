/*
 * Joins everything this area offers into one object for the frame: its routes, its clock and event
 * work, and the data it gives to others. Mounting gets the host and registers routes and listeners
 * there; the later members get a company or a caller and work on that company's records alone.
 */
import { leaveFirstDay, leaveLastDay } from '#rules/people/first-and-last-day.ts';
import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { may } from '#service/frame/route.ts';
import { serveInbox } from './approvals-inbox-routes.ts';
import { askOthersInsteadOf } from './asking-others.ts';
import { serveAttendance } from './attendance/attendance-routes.ts';
import { endWorkdays } from './attendance/clocked-days.ts';
import { followOffice } from './attendance/office-clock.ts';
import { departments } from './departments.ts';
import { absencesBetween } from './leave/absences.ts';
import { serveLeave } from './leave/leave-routes.ts';
import { serveProfiles } from './profile-routes.ts';
import { addSampleAttendance } from './sample/sample-attendance.ts';
import { addSampleLeave } from './sample/sample-leave.ts';
import { addSampleStaff } from './sample/sample-staff.ts';
import { serveSchedules } from './schedules/schedule-routes.ts';
import { schedulesOf } from './schedules/schedules.ts';
import { keepFirstDay } from './staff.ts';

export const hrArea: Area = {
  name: 'hr',
  recordKinds: [departments],

  mount(host) {
    serveProfiles(host.company);
    serveSchedules(host.company);
    serveLeave(host.company);
    serveAttendance(host.company);
    serveInbox(host.company);
    followOffice(host);
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // Handed to the clock with no delay instead of being run inside the event handler. The
      // event's `organizationId` is added to the host so that the call knows which company it
      // works on.
      host.clock.after(0, () => askOthersInsteadOf({ ...host, organizationId }, accountId));
    });
  },

  memberLeft(company, { accountId }) {
    endWorkdays(company, accountId);
    keepFirstDay(company, accountId);
  },

  hoursWithZones: (company) =>
    schedulesOf(company)
      .all()
      .map((schedule) => ({
        ...{ kind: 'schedule', name: schedule.name, timezone: schedule.timezone },
        // Only the zone and the time of change are replaced. The rules stay, so a day that begins
        // at 09:00 begins at 09:00 in the new zone too.
        moveTo: (timezone) =>
          schedulesOf(company).save({ ...schedule, timezone, updatedAt: timestamp(company.clock) }),
      })),

  calendarEvents(caller, { from, to }) {
    // Without `people.read` the list is empty and nothing is refused. The check has to be made
    // here, as `absencesBetween` makes none.
    const absences = may(caller, 'people.read') ? absencesBetween(caller, from, to) : [];
    // An absence carries instants, and its end is the midnight after the last day: leave through 9
    // June has 10 June in `ends_at`. So the days are taken back out of it by the two helpers.
    const leave = absences.map(({ name, starts_at, ends_at }) => ({
      name,
      startsOn: leaveFirstDay(starts_at),
      endsOn: leaveLastDay(ends_at),
    }));
    return { leave };
  },

  addSample(company) {
    addSampleStaff(company);
    addSampleLeave(company);
    addSampleAttendance(company);
  },
};
