/*
 * Lists the caller's own meetings within a range of days for the calendar; it builds on
 * meetingsFor, so a title withheld there stays withheld here.
 */
import type { Area } from '#service/frame/area.ts';
import { may } from '#service/frame/route.ts';
import { meetingsFor } from './meeting-views.ts';
import { JOIN_PERMISSION } from './meetings.ts';

export const meetingsOnCalendar: Area['calendarEvents'] = (caller, { from, to }) => {
  // Whoever is invited joins, also where the list of meetings is closed to them.
  const takesPart = may(caller, 'communications.read') || may(caller, JOIN_PERMISSION);
  const own = takesPart ? meetingsFor(caller) : [];
  const meetings = own.flatMap(({ id, title, titleWithheld, type, status, startsAt, self }) => {
    // The first ten characters of the ISO time are its date, which sorts correctly as text. The
    // days from and to both belong to the range.
    const day = startsAt?.slice(0, 10) ?? '';
    const isShown = self && type !== 'direct_call' && status !== 'cancelled';
    if (!startsAt || !isShown || day < from || day > to) return [];
    return { id, title, titleWithheld, status, startsAt, host: self.role === 'host' };
  });
  return { meetings };
};
