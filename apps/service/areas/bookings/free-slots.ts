import type { AvailabilityView } from '#contracts/bookings/bookings.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import type { Span } from '#contracts/weekly-hours.ts';
import { companyWeekOf } from '#service/areas/hr/company-week.ts';
import { mostInMeeting } from '#service/areas/meetings/meeting-policy.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { withVersion } from '#service/frame/versions.ts';
import {
  bookingsOf,
  canHost,
  hostOf,
  overridesOf,
  ownHoursOf,
  type StoredBooking,
  type StoredType,
} from './booking-records.ts';
import { otherPlansOf } from './busy-times.ts';
import { freeStarts, type Hours, type Taken } from './starts-and-buffers.ts';

export interface Wish {
  /** The type's hosts, unless given. */
  hostIds?: string[] | undefined;
  /** A booking that is being moved does not stand in its own way. */
  movingId?: string | undefined;
  /** The notice that a type asks for is meant for visitors. */
  isOwnTeam?: boolean;
}

/** With the exceptions from today on. */
export function availabilityOf(company: CompanyContext, userId: string) {
  const own = ownHoursOf(company).find(userId);
  const { timezone, weekly } = own ?? companyWeekOf(company);
  const day = { from: dayInZone(company.clock.now(), timezone) };
  const overrides = overridesOf(company).where({ userId, day }, { orderBy: 'day' });
  const hours = withVersion({ timezone, weekly });
  const host = hostOf(company, userId);
  return { ...host, ...hours, inherited: !own, overrides } satisfies AvailabilityView;
}

export function freeSlots(
  company: CompanyContext,
  type: StoredType,
  window: Span,
  wish: Wish,
): string[] {
  const starts = new Set(startsByHost(company, type, window, wish).flatMap(({ starts }) => starts));
  return [...starts]
    .sort((one, other) => one - other)
    .map((start) => new Date(start).toISOString());
}

export const slotUnavailable = () => conflict('SLOT_UNAVAILABLE', 'That time is no longer free.');

/**
 * Since the visitor asked, the host may have planned something else. Hours, notice and buffers held
 * then, and say only when strangers may ask. A group has as many `places`.
 */
export function demandHostFree(
  company: CompanyContext,
  booking: StoredBooking,
  places = Number.POSITIVE_INFINITY,
): void {
  const { id, typeId, hostUserId, startsAt } = booking;
  const [from, to] = [Date.parse(startsAt), Date.parse(booking.endsAt)];
  const taken = takenTimes(company, [hostUserId], [from, to], id)(hostUserId);
  const meanwhile = taken.filter(
    (other) => Date.parse(other.startsAt) < to && from < Date.parse(other.endsAt),
  );
  const isOneGroup = meanwhile.every(
    (other) => typeId && other.typeId === typeId && other.startsAt === startsAt,
  );
  if (!isOneGroup || meanwhile.length >= places) throw slotUnavailable();
}

function timeToKeep(company: CompanyContext, type: StoredType, bookingId: string) {
  const { hostUserId, startsAt } = bookingsOf(company).get(bookingId);
  const start = Date.parse(startsAt);
  const span: Span = [start, start + type.durationMinutes * MINUTE_MS];
  return { hostUserId, span };
}

export function startsByHost(
  company: CompanyContext,
  type: StoredType,
  asked: Span,
  { hostIds = type.hostUserIds, movingId, isOwnTeam }: Wish,
) {
  const now = company.clock.now();
  const noticeMs = isOwnTeam ? 0 : type.minNoticeMinutes * MINUTE_MS;
  const from = Math.max(asked[0], now + noticeMs);
  const to = Math.min(asked[1], now + type.maxAdvanceDays * DAY_MS);
  if (from >= to) return [];
  const hosts = hostIds.filter((id) => canHost(company, id));
  const taken = takenTimes(company, hosts, [from, to], movingId);
  // A confirmed visitor must not find the call full.
  const isCall = type.locationKind === 'velkari_meeting';
  const capacity = isCall ? Math.min(type.capacity, mostInMeeting(company) - 1) : type.capacity;
  const kept = isOwnTeam && movingId ? timeToKeep(company, type, movingId) : undefined;
  return hosts.map((id) => {
    // Who takes over an appointment may do so outside their own hours, rather than move a customer.
    const further = kept && kept.hostUserId !== id ? [kept.span] : [];
    const hours = { ...hoursOf(company, id), further };
    return { id, starts: freeStarts({ ...type, capacity }, hours, taken(id), [from, to]) };
  });
}

/** What the hosts have planned around the window, one booking aside. */
function takenTimes(
  company: CompanyContext,
  hostIds: string[],
  [from, to]: Span,
  exceptId: string | undefined,
) {
  // No booking, with its buffers, is as long as a day.
  const startsAt = {
    from: new Date(from - DAY_MS).toISOString(),
    below: new Date(to + DAY_MS).toISOString(),
  };
  const otherPlans = otherPlansOf(company, hostIds, startsAt);
  return (hostId: string): Taken[] => {
    const near = bookingsOf(company).where({ hostUserId: hostId, startsAt });
    const booked = near.filter((other) => other.status !== 'cancelled' && other.id !== exceptId);
    return [...booked, ...otherPlans(hostId, near)];
  };
}

/** Holidays hold for hours of one's own too. Whoever works then enters the day as an exception. */
function hoursOf(company: CompanyContext, userId: string): Hours {
  const view = availabilityOf(company, userId);
  const holidays = companyWeekOf(company).holidays.map((day) => ({ day, intervals: [] }));
  return { ...view, overrides: [...view.overrides, ...holidays] };
}
