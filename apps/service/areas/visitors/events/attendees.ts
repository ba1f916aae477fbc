import type { OfficeEventRecord, OfficeEventStats } from '#contracts/visitors/visitor-records.ts';
import { isEventClosed } from '#rules/visitors/visitors-rules.ts';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { writeCsv } from '#service/bytes/csv.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type Standing = 'awaiting' | 'no_show' | 'waiting' | 'active' | 'left' | 'rejected';

interface Attendee extends Pick<StoredVisit, 'email' | 'company' | 'jobTitle' | 'phone'> {
  name: string | undefined;
  source: 'invited' | 'registered' | 'public_link';
  status: Standing;
  admittedAt?: string | undefined;
  endedAt?: string | undefined;
}

const COLUMNS = {
  name: 'Name',
  email: 'Email',
  company: 'Company',
  jobTitle: 'Job title',
  phone: 'Phone',
  source: 'Source',
  status: 'Status',
  admittedAt: 'Admitted at',
  endedAt: 'Left at',
} satisfies Record<keyof Attendee, string>;

/** Each person once, however often they were invited or came: their last visit counts. */
export function attendeesOf(company: CompanyContext, event: OfficeEventRecord): Attendee[] {
  const people = new Map<string, Attendee>();
  const personByLink = new Map<string | undefined, string>();
  const absent = event.status === 'ended' ? 'no_show' : 'awaiting';

  for (const link of guestLinksOf(company).where({ eventId: event.id })) {
    if (!link.registrant) continue;
    const { registeredAt: _, ...details } = link.registrant;
    const key = link.guestEmail?.toLowerCase() ?? link.id;
    personByLink.set(link.id, key);
    people.set(key, {
      ...people.get(key),
      ...details,
      name: link.displayName,
      email: link.guestEmail,
      source: link.isInvitation ? 'invited' : 'registered',
      status: absent,
    });
  }

  for (const visit of visitsOf(company).where({ eventId: event.id })) {
    const key = personByLink.get(visit.linkId) ?? visit.email?.toLowerCase() ?? visit.id;
    const known = people.get(key);
    const admittedAt = known?.admittedAt ?? visit.admittedAt;
    people.set(key, {
      name: visit.displayName,
      email: known?.email ?? visit.email,
      company: visit.company ?? known?.company,
      jobTitle: visit.jobTitle ?? known?.jobTitle,
      phone: visit.phone ?? known?.phone,
      source: known?.source ?? 'public_link',
      status: standingOf(visit) ?? (admittedAt ? 'left' : absent),
      admittedAt,
      endedAt: admittedAt && visit.endedAt,
    });
  }
  return [...people.values()];
}

export function statsOf(company: CompanyContext, event: OfficeEventRecord): OfficeEventStats {
  const people = attendeesOf(company, event);
  const count = (wanted: string) =>
    people.filter(({ source, status }) => source === wanted || status === wanted).length;
  return {
    registered: count('registered'),
    invited: count('invited'),
    admitted: people.filter(({ admittedAt }) => admittedAt).length,
    active: count('active'),
    left: count('left'),
    rejected: count('rejected'),
    noShow: count('no_show'),
    awaiting: isEventClosed(event) ? 0 : count('awaiting') + count('waiting'),
  };
}

export function attendeesCsv(people: readonly Attendee[]): string {
  const fields = Object.keys(COLUMNS) as (keyof Attendee)[];
  const rows = people.map((person) => fields.map((field) => person[field]));
  return writeCsv([Object.values(COLUMNS), ...rows]);
}

/** Nothing for a visit that is over. */
function standingOf({ status }: StoredVisit): Standing | undefined {
  if (status === 'requested') return 'waiting';
  if (status === 'denied') return 'rejected';
  return status === 'active' || status === 'approved' ? 'active' : undefined;
}
