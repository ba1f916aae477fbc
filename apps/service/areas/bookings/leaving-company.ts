import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { tellHeirs } from '#service/areas/hr/heirs.ts';
import { findMember, type Member, membersWith } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { activeTypes, bookingsOf } from './booking-records.ts';

/** Only a person can say who suits each customer, so whoever manages bookings is asked to choose. */
export function askForOtherHosts(company: CompanyContext, leaver: Member): void {
  const { accountId: hostUserId } = leaver;
  const startsAt = { from: timestamp(company.clock) };
  const bookings = bookingsOf(company).where({ hostUserId, startsAt }).filter(isOpenBooking);
  const closed = activeTypes(company).filter(
    ({ hostUserIds }) =>
      hostUserIds.includes(hostUserId) && !hostUserIds.some((id) => findMember(company, id)),
  );
  const things = [
    ...bookings.map(({ id, title: name }) => ({ name, link: `bookings?booking=${id}` })),
    ...closed.map(({ name }) => ({ name, link: 'bookings/types' })),
  ];
  const managers = membersWith(company, 'bookings.admin').map(({ accountId }) => accountId);
  tellHeirs(company, leaver, managers, things, 'bookings');
}
