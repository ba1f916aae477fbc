/*
 * Collects what a departing member leaves open, upcoming bookings and active types without any
 * remaining host, and hands it as named links to tellHeirs, along with the members who hold
 * bookings.admin. No booking or type is changed here.
 */
import { dayInZone } from '#contracts/time-zones.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { formatWorkDate, joinWords } from '#rules/texts/formats.ts';
import { tellHeirs } from '#service/areas/hr/heirs.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, type Member, membersWith } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { activeTypes, bookingsOf, type StoredBooking } from './booking-records.ts';

/** Only a person can say who suits each customer, so whoever manages bookings is asked to choose. */
export function askForOtherHosts(company: CompanyContext, leaver: Member): void {
  const { accountId: hostUserId } = leaver;
  const startsAt = { from: timestamp(company.clock) };
  const bookings = bookingsOf(company).where({ hostUserId, startsAt }).filter(isOpenBooking);
  // The leaver's own id is looked up too, so a type counts as closed only once findMember no
  // longer finds them.
  const closed = activeTypes(company).filter(
    ({ hostUserIds }) =>
      hostUserIds.includes(hostUserId) && !hostUserIds.some((id) => findMember(company, id)),
  );
  const { locale, timezone } = companiesIn(company).get(company.organizationId);
  // The day is the company's, not the host's: 23:30 UTC is already tomorrow in a zone one hour
  // ahead. An empty guest name is left out of the joined words.
  const nameOf = ({ title, guest, startsAt }: StoredBooking) => {
    const day = formatWorkDate(dayInZone(startsAt, timezone), locale);
    return joinWords([title, ...(guest.name ? [guest.name] : []), day], locale);
  };
  const things = [
    ...bookings.map((booking) => ({
      name: nameOf(booking),
      link: `bookings?booking=${booking.id}`,
    })),
    ...closed.map(({ name }) => ({ name, link: 'bookings/types' })),
  ];
  const managers = membersWith(company, 'bookings.admin').map(({ accountId }) => accountId);
  tellHeirs(company, leaver, managers, things, 'bookings', { heldWith: ['bookings.read'] });
}
