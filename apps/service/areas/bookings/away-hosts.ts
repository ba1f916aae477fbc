import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { companyWeekOf } from '#service/areas/hr/company-week.ts';
import { leaveTimesOf } from '#service/areas/hr/personal-calendar.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import {
  bookingsOf,
  inChargeOf,
  overridesOf,
  ownHoursOf,
  type StoredBooking,
} from './booking-records.ts';

/** Customers are booked on a day that has become a holiday, and would come all the same. */
export function tellHostsOfHoliday(actor: ActorContext, day: string): void {
  const booked = bookingsOf(actor)
    .where({ startsAt: { from: addDays(day, -1), below: addDays(day, 2) } })
    .filter((booking) => dayOf(actor, booking) === day && isHostAway(actor, booking));
  notify(
    actor,
    booked.flatMap((booking) => inChargeOf(actor, booking)),
    {
      kind: 'meeting_booking_reminder',
      title: { says: 'holidayBooked', days: [day, day] },
      link: 'bookings',
    },
  );
}

/** Where its host is. */
function dayOf(company: CompanyContext, { hostUserId, startsAt }: StoredBooking): string {
  const own = ownHoursOf(company).find(hostUserId);
  return dayInZone(startsAt, own?.timezone ?? companyWeekOf(company).timezone);
}

/** Leave, a holiday or a day off came after the booking, whose customer would find nobody. */
export function isHostAway(company: CompanyContext, booking: StoredBooking): boolean {
  const { kind, hostUserId: userId, startsAt, endsAt } = booking;
  // What the team entered itself, it may have meant for that day.
  if (kind !== 'booking' || !isOpenBooking(booking) || hasPassed(company.clock, endsAt))
    return false;
  const dayBeside = (offsetMs: number) =>
    timestamp(company.clock, Date.parse(startsAt) + offsetMs - company.clock.now()).slice(0, 10);
  const leave = leaveTimesOf(company, [userId], [dayBeside(-DAY_MS), dayBeside(DAY_MS)]);
  if (leave.some((away) => away.startsAt < endsAt && startsAt < away.endsAt)) return true;
  const day = dayOf(company, booking);
  const [exception] = overridesOf(company).where({ userId, day });
  return exception
    ? exception.intervals.length === 0
    : companyWeekOf(company).holidays.includes(day);
}
