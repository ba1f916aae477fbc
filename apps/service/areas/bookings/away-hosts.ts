import { dayInZone } from '#contracts/time-zones.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { companyWeekOf } from '#service/areas/hr/company-week.ts';
import { leaveTimesOf } from '#service/areas/hr/personal-calendar.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { overridesOf, ownHoursOf, type StoredBooking } from './booking-records.ts';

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
  const { timezone, holidays } = companyWeekOf(company);
  const day = dayInZone(startsAt, ownHoursOf(company).find(userId)?.timezone ?? timezone);
  const [exception] = overridesOf(company).where({ userId, day });
  return exception ? exception.intervals.length === 0 : holidays.includes(day);
}
