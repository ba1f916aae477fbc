/*
 * Answers what bookings tell about a customer: the combined timeline of the bookings tied to that
 * customer id, or nothing at all for a caller without bookings.read.
 */
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import { bookingsOf } from './booking-records.ts';

export function bookingsOfCustomer(caller: MemberContext, customerId: string): CustomerFacts {
  if (!may(caller, 'bookings.read')) return {};
  const own = bookingsOf(caller).where({ customerId });
  return { timeline: timelineOf(caller, ...own.map(({ id }) => id)) };
}
