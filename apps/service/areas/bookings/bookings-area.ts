/*
 * Plugs bookings into the service: it hands the frame the area's jobs, its routes and its answers
 * to events elsewhere, such as a cancelled meeting, a member who leaves or a company that changes
 * its time zone. The work itself is done by the imported functions, and only the time zone rule is
 * written out here.
 */
import { findEmployee } from '#service/areas/hr/staff.ts';
import { ownChoices } from '#service/areas/notifications/chosen-channels.ts';
import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { bookingsOfCustomer } from './about-customer.ts';
import { ownHoursOf } from './booking-records.ts';
import { askForOtherHosts } from './leaving-company.ts';
import { bookingReminder, unansweredRequest } from './life/booking-mails-and-reminders.ts';
import { bookingsRelyingOn, cancelBookingsIn } from './life/called-off-meetings.ts';
import { serveBookingPage, serveVisitorPage } from './public/public-routes.ts';
import { serveBookings } from './routes/booking-routes.ts';
import { serveAvailability, serveTypes } from './routes/setup-routes.ts';
import { addSampleBookings } from './sample-bookings.ts';

export const bookingsArea: Area = {
  name: 'bookings',
  edition: 2,
  aboutCustomer: bookingsOfCustomer,
  jobs: [bookingReminder, unansweredRequest],
  reliesOn: bookingsRelyingOn,
  onActivity(company, eventType, { id }) {
    // Other kinds of activity pass by without effect.
    if (eventType === 'meeting.cancelled') cancelBookingsIn(company, id);
  },
  hoursWithZones: (company) =>
    ownHoursOf(company)
      .all()
      .flatMap((hours) => {
        const host = findEmployee(company, hours.id);
        // Hours can outlast their host's staff record, and then there is no name to list them
        // under.
        if (!host) return [];
        const moveTo = (timezone: string) => {
          // Whoever chose their time zone themselves lives there, wherever the company is.
          if (ownChoices(company, hours.id).timezone !== hours.timezone)
            ownHoursOf(company).save({ ...hours, timezone });
        };
        return [{ kind: 'booking', name: host.name, timezone: hours.timezone, moveTo }];
      }),
  memberLeft: askForOtherHosts,
  mount(host) {
    // Registered ahead of the member routes, so that the module check runs before their handlers.
    host.company.use('/bookings/*', requiresModule('module.bookings'));
    serveTypes(host);
    serveAvailability(host);
    // After those, whose words its ":id" would take for a booking's.
    serveBookings(host);
    serveBookingPage(host);
    serveVisitorPage(host);
  },
  addSample: addSampleBookings,
};
