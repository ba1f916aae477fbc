/*
 * Gives visitors a seat in a meeting and takes it away again. The seat's id is the guest prefix
 * plus the visit's id, so a visit can be found in a meeting without a separate record of where it
 * sits.
 */
import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import { isOver } from '#contracts/communications/meetings.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { settle } from './leaving.ts';
import { issueGuestToken } from './meeting-guest-links.ts';
import {
  meetingsOf,
  newSeat,
  type Seat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from './meetings.ts';

export function visitorSeatIn(meeting: StoredMeeting, visitId: string): Seat | undefined {
  return seatOf(meeting, GUEST_PREFIX + visitId);
}

/** One seat for a visit, however often it asks: whoever was turned away stays so. Gives its token. */
export function seatVisitor(
  company: CompanyContext,
  meeting: StoredMeeting,
  visit: Pick<Seat, 'id' | 'name' | 'allowed' | 'isUnasked'>,
): string {
  const seat =
    visitorSeatIn(meeting, visit.id) ??
    newSeat({ ...visit, id: GUEST_PREFIX + visit.id, role: 'guest' });
  return issueGuestToken(company, meeting, seat);
}

export function unseatVisitor(company: CompanyContext, visitId: string): void {
  for (const meeting of meetingsOf(company).all()) {
    const seat = visitorSeatIn(meeting, visitId);
    // Meetings that are over keep their seats as they were, and those without this visit are not
    // written.
    if (!seat || isOver(meeting)) continue;
    // The seat is marked and not dropped, so a later `seatVisitor` finds it.
    settle(company, withSeat(meeting, { ...seat, admission: 'removed', present: false }));
  }
}
