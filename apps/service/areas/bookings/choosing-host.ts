/*
 * Settles on one host for a start time by asking startsByHost who is free then and ranking those
 * hosts by their bookings.
 */
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { bookingsOf, type StoredType } from './booking-records.ts';
import { slotUnavailable, startsByHost, type Wish } from './free-slots.ts';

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
  // The window is one millisecond wide, so only this start is asked about. A host with 2 in the
  // group and 9 ahead beats one with 0 and 1, since 0 - 2 is negative; full ties keep the order of
  // the host list.
  const [chosen] = startsByHost(company, type, [start, start + 1], wish)
    .filter(({ starts }) => starts.length > 0)
    .map(({ id }) => ({
      id,
      group: bookings(id, startsAt),
      ahead: bookings(id, { from: timestamp(company.clock) }),
    }))
    .sort((one, other) => other.group - one.group || one.ahead - other.ahead);
  if (!chosen) throw slotUnavailable();
  return chosen.id;
}
