/*
 * Builds the list of an event's people from its links and visits, and derives the statistics and
 * the CSV from it. peopleAt first enters everybody with a personal link as absent, then lays the
 * visits over them, matched by the key from personOf. Nothing is stored: the list is worked out
 * anew on each call.
 */
import { phoneAsText } from '#contracts/spreadsheet-text.ts';
import type { OfficeEventRecord, OfficeEventStats } from '#contracts/visitors/visitor-records.ts';
import { defineTexts, type Words } from '#rules/texts/text-table.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';
import { guestLinksOf, type StoredGuestLink } from '#service/areas/guests/guest-links.ts';
import { asSeenIn, hasGivenUpIn } from '#service/areas/guests/presence.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { writeCsv } from '#service/bytes/csv.ts';
import type { Company } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type Standing = 'awaiting' | 'no_show' | 'waiting' | 'active' | 'left' | 'rejected';

export interface Attendee extends Pick<StoredVisit, 'email' | 'company' | 'jobTitle' | 'phone'> {
  name: string | undefined;
  source: 'invited' | 'registered' | 'public_link';
  status: Standing;
  admittedAt?: string | undefined;
  endedAt?: string | undefined;
}

/**
 * The CSV takes its headings and their order from here. A new field of Attendee does not compile
 * until it has a column.
 */
const COLUMNS = defineTexts({
  name: ['Name', 'الاسم'],
  email: ['Email', 'البريد الإلكتروني'],
  company: ['Company', 'الشركة'],
  jobTitle: ['Job title', 'المسمى الوظيفي'],
  phone: ['Phone', 'الهاتف'],
  source: ['Source', 'المصدر'],
  status: ['Status', 'الحالة'],
  admittedAt: ['Admitted at', 'وقت الدخول'],
  endedAt: ['Left at', 'وقت المغادرة'],
} satisfies Record<keyof Attendee, Words[string]>);

const CODES = defineTexts({
  invited: ['invited', 'بدعوة'],
  registered: ['registered', 'بالتسجيل'],
  public_link: ['public_link', 'برابط عام'],
  awaiting: ['awaiting', 'لم يصل بعد'],
  no_show: ['no_show', 'لم يحضر'],
  waiting: ['waiting', 'في الانتظار'],
  active: ['active', 'في الداخل'],
  left: ['left', 'غادر'],
  rejected: ['rejected', 'رُفض دخوله'],
} satisfies Record<Attendee['source' | 'status'], Words[string]>);

/** How an event knows somebody again: by their invitation, address, account or browser. */
export function personOf(
  visit: Pick<StoredVisit, 'email' | 'accountId' | 'visitorKey'>,
  link?: StoredGuestLink,
): string | undefined {
  // For a personal link its own address counts, or its id when it has none, whatever the visitor
  // typed on entering. A public link adds nothing to the key.
  const personal = link?.registrant && (link.guestEmail ?? link.id);
  // Addresses are compared in lower case; the account comes next and the browser's key last.
  return (personal ?? visit.email)?.toLowerCase() ?? visit.accountId ?? visit.visitorKey;
}

export function attendeesOf(company: CompanyContext, event: OfficeEventRecord): Attendee[] {
  return [...peopleAt(company, event).values()];
}

/** Each person once, however often they were invited or came, also by two browsers at a time. */
export function peopleAt(company: CompanyContext, event: OfficeEventRecord): Map<string, Attendee> {
  const people = new Map<string, Attendee>();
  const links = new Map<string | undefined, StoredGuestLink>();
  // Before the end, whoever has not come may still do so.
  const absent = event.status === 'ended' ? 'no_show' : 'awaiting';

  // Revoked links are read as well, so people stay on the list after their link was replaced.
  for (const link of guestLinksOf(company).where({ eventId: event.id })) {
    if (!link.registrant) continue;
    const { registeredAt: _, ...details } = link.registrant;
    links.set(link.id, link);
    const key = personOf({}, link) ?? link.id;
    const known = people.get(key);
    // With several links for one person the later one gives the name and details, but the first
    // source stays: somebody invited who then registers remains invited.
    people.set(key, {
      ...known,
      ...details,
      name: link.displayName,
      email: link.guestEmail,
      source: known?.source ?? (link.isInvitation ? 'invited' : 'registered'),
      status: absent,
    });
  }

  const hasGivenUp = hasGivenUpIn(company);
  for (const visit of visitsOf(company).where({ eventId: event.id }).map(asSeenIn(company))) {
    // A visit by a personal link finds the entry made above, even if it carries another address.
    // One that yields no key stands alone under its own id.
    const key = personOf(visit, links.get(visit.linkId)) ?? visit.id;
    const known = people.get(key);
    // The first admission found is kept through later visits.
    const admittedAt = known?.admittedAt ?? visit.admittedAt;
    const isStillIn = known?.status === 'active' || known?.status === 'waiting';
    // An ended visit must not hide one that goes on. With one browser active and another visit
    // over, the person stays active; with both over it is left if they were ever admitted, and
    // otherwise the same as for somebody who did not come.
    const otherwise = isStillIn ? known.status : admittedAt ? 'left' : absent;
    // A visit that was given up counts like one that is over, whatever its status says.
    const status = (!hasGivenUp(visit) && standingOf(visit)) || otherwise;
    people.set(key, {
      name: visit.displayName,
      email: known?.email ?? visit.email,
      company: visit.company ?? known?.company,
      jobTitle: visit.jobTitle ?? known?.jobTitle,
      phone: visit.phone ?? known?.phone,
      source: known?.source ?? 'public_link',
      status,
      admittedAt,
      endedAt: status === 'left' ? visit.endedAt : undefined,
    });
  }
  return people;
}

export function statsOf(company: CompanyContext, event: OfficeEventRecord): OfficeEventStats {
  const people = attendeesOf(company, event);
  // One test serves both fields, as no source shares its word with a status. The figures overlap:
  // somebody registered who is inside counts under registered, admitted and active.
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

export function attendeesCsv(
  people: readonly Attendee[],
  { locale: language, timezone }: Pick<Company, 'locale' | 'timezone'>,
): string {
  const columns = COLUMNS.of(language);
  const rows = people.map((person) => {
    const source = CODES.text(language, person.source);
    const status = CODES.text(language, person.status);
    // The spread comes first, so that the texts replace the raw phone, source and status.
    const row = { ...person, phone: phoneAsText(person.phone), source, status };
    // Cells are picked by the keys of the columns, which keeps them under their headings.
    return (Object.keys(columns) as (keyof Attendee)[]).map((field) => row[field]);
  });
  return writeCsv([Object.values(columns), ...rows], timezone);
}

/** Nothing for a visit that is over. */
function standingOf({ status }: StoredVisit): Standing | undefined {
  if (status === 'requested') return 'waiting';
  if (status === 'denied') return 'rejected';
  // An approved visit counts as inside before it turns active. For other statuses peopleAt falls
  // back on what it knows of the person.
  return status === 'active' || status === 'approved' ? 'active' : undefined;
}
