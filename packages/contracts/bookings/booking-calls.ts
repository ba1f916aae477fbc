/*
 * Maps each booking route, written as method and path, to the schema of what it takes and the type
 * of what it answers. `callsIn` can turn the table's type into typed calls: path ids first, then
 * the query of a GET or the body of anything else. Two calls are wrapped in `seeing`, so that what
 * the page showed, such as `version` or `startsAt`, is checked apart from the body.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { version } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import {
  AvailabilityException,
  BookingAction,
  BookingListQuery,
  BookingPageSettings,
  type BookingsOverview,
  BookingType,
  Day,
  DayRange,
  NewBooking,
  WeeklyAvailability,
} from './booking-forms.ts';
import type { AvailabilityView, Booking } from './bookings.ts';

type Bookings = { items: Booking[] };

const Member = z.object({ userId: z.string().optional() });
/**
 * `safeExtend` keeps the checks of DayRange on order and length, so a slot query is bound by them
 * too.
 */
const SlotQuery = DayRange.safeExtend({
  hostUserId: z.string().optional(),
  /** A booking that is being moved stands in nobody's way. */
  movingId: z.string().optional().meta({ ours: true }),
});
const FollowUp = z.object({ name: visibleName({ max: 180 }), dueOn: Day.optional() });

/**
 * Fixed paths such as `bookings/calendar` also fit the pattern `bookings/:id`, so whatever matches
 * requests has to prefer the fixed ones.
 */
export const BOOKING_CALLS = {
  'GET bookings/overview': gives<BookingsOverview>(),
  'PUT bookings/settings': takes(BookingPageSettings).gives<Unread>(),
  'POST bookings/types': takes(BookingType).gives<Unread>(),
  'PUT bookings/types/:id': takes(BookingType).gives<Unread>(),
  'POST bookings/types/:id/archive': gives<Unread>(),
  /** Every start that falls on these days in any time zone: the page keeps those of its own. */
  'GET bookings/types/:id/slots': takes(SlotQuery).gives<{ slots: string[] }>(),
  'GET bookings/availability': takes(Member).gives<AvailabilityView>(),
  // These three name another member by `userId` in the query.
  'PUT bookings/availability': seeing({ version }, takes(WeeklyAvailability).gives<Unread>()),
  'POST bookings/availability/reset': gives<Unread>(),
  'POST bookings/availability/overrides': takes(AvailabilityException).gives<Unread>(),
  'POST bookings/availability/overrides/:id/remove': gives<Unread>(),
  'GET bookings': takes(BookingListQuery).gives<Bookings>(),
  'POST bookings': takes(NewBooking).gives<Booking>(),
  'GET bookings/calendar': takes(DayRange).gives<Bookings>(),
  'GET bookings/customers/:id': gives<Bookings>(),
  'GET bookings/:id': gives<Booking>(),
  'POST bookings/:id/action': seeing(
    { startsAt: z.string(), hostUserId: z.string() },
    takes(BookingAction).gives<Booking>(),
  ),
  'POST bookings/:id/link': gives<{ url: string }>(),
  'POST bookings/:id/follow-up': takes(FollowUp).gives<{ taskId: string }>(),
};

export type BookingCalls = typeof BOOKING_CALLS;
