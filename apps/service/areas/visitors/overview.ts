/*
 * Computes the visitor figures for one company from its visits, guest links and events. The
 * month's visits are loaded once, and their number, average length and top purposes all come from
 * that list, while today's figure is a count in the store.
 */
import type { VisitorsOverview } from '#contracts/visitors/visitor-records.ts';
import { guestLinksOf, linkStatus } from '#service/areas/guests/guest-links.ts';
import { asSeenIn } from '#service/areas/guests/presence.ts';
import { visitsInside, visitsWaiting } from '#service/areas/guests/visit-list.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { companyPeriods } from '#service/directory/company-day.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { officeEventsOf } from './office-events.ts';
import { minutesInside } from './visit-views.ts';
import { visitorSettingsOf } from './visitor-settings.ts';

const LISTED = 5;

/** Days and months are the company's. Length and purposes are those of this month's visits. */
export function visitorsOverview(caller: MemberContext): VisitorsOverview {
  const { today, month } = companyPeriods(caller);
  const visits = visitsOf(caller);
  const ofMonth = visits.where({ admittedAt: { from: month } }).map(asSeenIn(caller));
  const { emergencyDisabledAt, officeVisitorsEnabled } = visitorSettingsOf(caller);
  // The test is on the end, so an event that has begun but still has the status scheduled stays
  // listed until it is over.
  const upcoming = officeEventsOf(caller).where(
    { status: 'scheduled', endsAt: { above: timestamp(caller.clock) } },
    { orderBy: 'startsAt', limit: LISTED },
  );
  return {
    enabled: { emergency: emergencyDisabledAt !== null, officeVisitors: officeVisitorsEnabled },
    activeNow: visitsInside(caller).length,
    waiting: visitsWaiting(caller).length,
    today: visits.count({ admittedAt: { from: today } }),
    month: ofMonth.length,
    averageMinutes: averageMinutes(ofMonth),
    noShowsMonth: noShowsSince(caller, month),
    topPurposes: topPurposes(ofMonth),
    upcomingEvents: upcoming.map(({ id, name, startsAt, timezone, expectedAttendees }) => ({
      id,
      name,
      startsAt,
      timezone,
      expectedAttendees,
    })),
  };
}

function averageMinutes(visits: readonly StoredVisit[]): number | null {
  const lengths = visits.map(minutesInside).filter((minutes) => minutes !== null);
  // The sum below has no starting value and would throw on an empty list.
  if (lengths.length === 0) return null;
  // Visits without a length, such as those still going on, count neither in the sum nor in the
  // divisor: 48, 35 and null give 41.5, unrounded.
  return lengths.reduce((sum, minutes) => sum + minutes) / lengths.length;
}

/** Links that ran out without anybody having come. An event's public link expects nobody. */
function noShowsSince(caller: MemberContext, since: string): number {
  const unused = guestLinksOf(caller).where({ useCount: 0 });
  // An event link counts only if it has a registrant. Expiry must fall between the start of the
  // period and now.
  return unused.filter(
    (link) =>
      (!link.eventId || link.registrant) &&
      linkStatus(link, caller.clock) === 'expired' &&
      Date.parse(link.policy.validity.expiresAt) >= Date.parse(since),
  ).length;
}

function topPurposes(visits: readonly StoredVisit[]): VisitorsOverview['topPurposes'] {
  const counts = new Map<string, number>();
  // A visit without a purpose is left out here, though it still counts in the month's total.
  for (const { purpose } of visits) {
    if (purpose) counts.set(purpose, (counts.get(purpose) ?? 0) + 1);
  }
  // The sort is stable, so purposes with equal counts keep the order in which they first appeared.
  const ranked = [...counts].sort(([, one], [, other]) => other - one).slice(0, LISTED);
  return ranked.map(([purpose, visits]) => ({ purpose, visits }));
}
