/*
 * Turns the booking routes of one company into plain functions. Most come straight from the
 * `BookingCalls` contract, with path ids given before the body or query. Three availability writes
 * go through the narrower `hours` scope instead, because they put the user in the query, and they
 * borrow their answer type from the contract.
 */
import type { BookingCalls } from '#contracts/bookings/booking-calls.ts';
import type {
  AvailabilityException,
  WeeklyAvailability,
} from '#contracts/bookings/booking-forms.ts';
import { cleanQuery } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { AnswerOf } from '#contracts/calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function bookingsApi(company: ApiScope) {
  const call = callsIn<BookingCalls>(company);
  // Has no slash at its end, because what is appended brings its own start: a query, `/reset` or
  // `/overrides`.
  const hours = company.under('bookings/availability');
  type Saved = AnswerOf<BookingCalls['PUT bookings/availability']>;
  return {
    overview: call('GET bookings/overview'),
    saveSettings: call('PUT bookings/settings'),

    createType: call('POST bookings/types'),
    updateType: call('PUT bookings/types/:id'),
    archiveType: call('POST bookings/types/:id/archive'),
    slots: call('GET bookings/types/:id/slots'),

    availability: (userId?: string) => call('GET bookings/availability')({ userId }),
    // The user goes in the query, the week in the body and `seen` in the options. To give `seen`
    // without a user, pass undefined as the second argument.
    saveAvailability: (week: WeeklyAvailability, userId?: string, seen?: { version?: number }) =>
      hours.send<Saved>('PUT', cleanQuery({ userId }), week, { seen }),
    resetAvailability: (userId?: string) => hours.post<Saved>(`/reset${cleanQuery({ userId })}`),
    saveOverride: (exception: AvailabilityException, userId?: string) =>
      hours.post<Saved>(`/overrides${cleanQuery({ userId })}`, exception),
    removeOverride: call('POST bookings/availability/overrides/:id/remove'),

    list: call('GET bookings'),
    create: call('POST bookings'),
    calendar: call('GET bookings/calendar'),
    forCustomer: call('GET bookings/customers/:id'),
    get: call('GET bookings/:id'),
    act: call('POST bookings/:id/action'),
    visitorLink: call('POST bookings/:id/link'),
    followUp: call('POST bookings/:id/follow-up'),
  };
}
