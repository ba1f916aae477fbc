import { leaveFirstDay, leaveLastDay } from '#people/hr/leave-rules.ts';
import type { Area } from '#service/frame/area.ts';
import { may } from '#service/frame/route.ts';
import { attendanceRoutes } from './attendance/attendance-routes.ts';
import { followOffice } from './attendance/office-clock.ts';
import { departments } from './departments.ts';
import { inboxRoutes } from './inbox-routes.ts';
import { absencesBetween } from './leave/absences.ts';
import { leaveRoutes } from './leave/leave-routes.ts';
import { profileRoutes } from './profile-routes.ts';
import { addSampleAttendance } from './sample/sample-attendance.ts';
import { addSampleLeave } from './sample/sample-leave.ts';
import { addSampleStaff } from './sample/sample-staff.ts';
import { scheduleRoutes } from './schedules/schedule-routes.ts';

export const hrArea: Area = {
  name: 'hr',
  recordKinds: [departments],

  mount(host) {
    host.company.route('/', profileRoutes());
    host.company.route('/', scheduleRoutes());
    host.company.route('/', leaveRoutes());
    host.company.route('/', attendanceRoutes());
    host.company.route('/', inboxRoutes());
    followOffice(host);
  },

  calendarEvents(caller, { from, to }) {
    const absences = may(caller, 'people.read') ? absencesBetween(caller, from, to) : [];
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
