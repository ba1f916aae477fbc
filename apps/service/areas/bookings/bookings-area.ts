import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { bookingsOfCustomer } from './about-customer.ts';
import { bookingReminder } from './life/booking-news.ts';
import { mountBookingPage, mountVisitorPage } from './public/public-routes.ts';
import { mountBookingRoutes } from './routes/booking-routes.ts';
import { mountAvailabilityRoutes, mountTypeRoutes } from './routes/setup-routes.ts';
import { addSampleBookings } from './sample-bookings.ts';

export const bookingsArea: Area = {
  name: 'bookings',
  edition: 2,
  aboutCustomer: bookingsOfCustomer,
  jobs: [bookingReminder],
  mount(host) {
    host.company.use('/bookings/*', requiresModule('module.bookings'));
    mountTypeRoutes(host);
    mountAvailabilityRoutes(host);
    // After those, whose words its ":id" would take for a booking's.
    mountBookingRoutes(host);
    mountBookingPage(host);
    mountVisitorPage(host);
  },
  addSample: addSampleBookings,
};
