import type { AvailabilityView } from '#contracts/bookings/bookings.ts';
import { companyWeekOf } from '#service/areas/hr/company-week.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import {
  bookingsOf,
  canHost,
  hostOf,
  overridesOf,
  ownHoursOf,
  type StoredType,
} from './booking-records.ts';
import { otherPlansOf } from './other-plans.ts';
import { dayIn, freeStarts, type Hours, type Span } from './slot-rules.ts';

interface Wish {
  /** The type's hosts, unless given. */
  hostIds?: string[] | undefined;
  /** A booking that is being moved does not stand in its own way. */
  movingId?: string | undefined;
}

/** With the exceptions from today on. */
export function availabilityOf(company: CompanyContext, userId: string): AvailabilityView {
  const own = ownHoursOf(company).find(userId);
  const { timezone, weekly } = own ?? companyWeekOf(company);
  const day = { from: dayIn(timezone, company.clock.now()) };
  const overrides = overridesOf(company).where({ userId, day }, { orderBy: 'day' });
  return { ...hostOf(company, userId), timezone, weekly, inherited: !own, overrides };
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

/** A group that has begun is filled first; otherwise the host with the fewest bookings ahead. */
export function pickHost(
  company: CompanyContext,
  type: StoredType,
  startsAt: string,
  wish: Wish,
): string {
  const start = Date.parse(startsAt);
  const bookings = (hostUserId: string, when: string | { from: string }) =>
    bookingsOf(company)
      .where({ typeId: type.id, hostUserId, startsAt: when })
      .filter(({ status }) => status !== 'cancelled').length;
  const [chosen] = startsByHost(company, type, [start, start + 1], wish)
    .filter(({ starts }) => starts.length > 0)
    .map(({ id }) => ({
      id,
      group: bookings(id, startsAt),
      ahead: bookings(id, { from: timestamp(company.clock) }),
    }))
    .sort((one, other) => other.group - one.group || one.ahead - other.ahead);
  if (!chosen) throw conflict('SLOT_UNAVAILABLE', 'That time is no longer free.');
  return chosen.id;
}

function startsByHost(
  company: CompanyContext,
  type: StoredType,
  asked: Span,
  { hostIds = type.hostUserIds, movingId }: Wish,
) {
  const now = company.clock.now();
  const from = Math.max(asked[0], now + type.minNoticeMinutes * MINUTE_MS);
  const to = Math.min(asked[1], now + type.maxAdvanceDays * DAY_MS);
  if (from >= to) return [];
  // No booking, with its buffers, is as long as a day.
  const startsAt = {
    from: new Date(from - DAY_MS).toISOString(),
    below: new Date(to + DAY_MS).toISOString(),
  };
  const hosts = hostIds.filter((id) => canHost(company, id));
  const otherPlans = otherPlansOf(company, hosts, startsAt);
  return hosts.map((id) => {
    const near = bookingsOf(company).where({ hostUserId: id, startsAt });
    const booked = near.filter((other) => other.status !== 'cancelled' && other.id !== movingId);
    const taken = [...booked, ...otherPlans(id, near)];
    return { id, starts: freeStarts(type, hoursOf(company, id), taken, [from, to]) };
  });
}

/** The company's hours bring its holidays with them. */
function hoursOf(company: CompanyContext, userId: string): Hours {
  const view = availabilityOf(company, userId);
  const holidays = view.inherited ? companyWeekOf(company).holidays : [];
  return {
    ...view,
    overrides: [...view.overrides, ...holidays.map((day) => ({ day, intervals: [] }))],
  };
}
