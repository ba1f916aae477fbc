import type {
  BookingPageSettings,
  BookingType,
  WeeklyAvailability,
} from '#contracts/bookings/booking-forms.ts';
import {
  type AvailabilityOverride,
  type Booking,
  type BookingGuestView,
  DEFAULT_BOOKING_COLOR,
} from '#contracts/bookings/bookings.ts';
import type { Language } from '#contracts/language.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, membersWith, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredType extends BookingType {
  id: string;
  version: number;
  isArchived: boolean;
  /** Links that are out, and widgets on websites, go on leading here. */
  formerSlugs?: string[];
}

export interface StoredBooking
  extends Omit<Booking, 'host' | 'guest' | 'customer' | 'suggestedCustomers'> {
  hostUserId: string;
  createdBy: string | null;
  guest: BookingGuestView;
  locale: Language;
  /** Of whoever entered it: the visitor's own may not be known. */
  timezone?: string | undefined;
  customerId: string | null;
  worldId: string | null;
  roomId: string | null;
  /** As the type had them when it was booked. */
  bufferBeforeMinutes: number;
  bufferAfterMinutes: number;
  /** The start that everybody was reminded of: a moved booking has another. */
  remindedOf?: string;
  /** Of the public page's `requestKey`, by which a repeated request finds its booking. */
  requestDigest?: string;
}

export const typesOf = companyCollection<StoredType>('booking-types');

export const bookingsOf = companyCollection<StoredBooking>('bookings', {
  indexes: [
    ['startsAt'],
    ['hostUserId', 'startsAt'],
    ['typeId', 'startsAt'],
    ['customerId', 'startsAt'],
    ['meetingId'],
    ['requestDigest'],
  ],
});

/** By account id. Who has none follows the company's week. */
export const ownHoursOf = companyCollection<WeeklyAvailability & { id: string }>('booking-hours');

export const overridesOf = companyCollection<AvailabilityOverride & { userId: string }>(
  'booking-overrides',
  { indexes: [['userId', 'day']] },
);

type StoredSettings = BookingPageSettings & { version: number };

const SETTINGS_ID = 'page';
const settingsOf = companyCollection<{ id: string; settings: StoredSettings }>('booking-settings');

const FIRST_SETTINGS: StoredSettings = {
  pageEnabled: true,
  widgetEnabled: false,
  allowedDomains: [],
  accentColor: DEFAULT_BOOKING_COLOR,
  showLogo: true,
  widgetLayout: 'inline',
  defaultLocale: 'auto',
  intro: '',
  leadPolicy: 'none',
  reminderMinutes: 60,
  version: 0,
};

export function pageSettingsOf(company: CompanyContext): StoredSettings {
  return settingsOf(company).find(SETTINGS_ID)?.settings ?? FIRST_SETTINGS;
}

export function savePageSettings(company: CompanyContext, settings: StoredSettings): void {
  settingsOf(company).save({ id: SETTINGS_ID, settings });
}

export function activeTypes(company: CompanyContext): StoredType[] {
  return typesOf(company)
    .all()
    .filter(({ isArchived }) => !isArchived);
}

export function findType(company: CompanyContext, id: string | undefined): StoredType | undefined {
  const type = id ? typesOf(company).find(id) : undefined;
  return type?.isArchived ? undefined : type;
}

export function getType(company: CompanyContext, id: string): StoredType {
  const type = findType(company, id);
  if (!type) throw notFound();
  return type;
}

/** None for somebody who has left the company. */
export function rightsOf(company: CompanyContext, userId: string) {
  const member = findMember(company, userId);
  return member ? permissionsOf(company, member) : [];
}

/** Nobody is booked who could not see the booking. */
export function canHost(company: CompanyContext, userId: string): boolean {
  return rightsOf(company, userId).includes('bookings.read');
}

/** Whose matter a booking is: its host's, and once they have left, that of whoever manages them. */
export function inChargeOf(company: CompanyContext, { hostUserId }: StoredBooking): string[] {
  if (canHost(company, hostUserId)) return [hostUserId];
  return membersWith(company, 'bookings.admin').map(({ accountId }) => accountId);
}

/** By which its mails and its page tell the visitor the time. */
export function zoneOf(company: CompanyContext, { guest, timezone }: StoredBooking): string {
  return guest.timezone ?? timezone ?? companiesIn(company).get(company.organizationId).timezone;
}

/** For the visitor: nobody, once the host has left. */
export function presentHost(company: CompanyContext, { hostUserId }: StoredBooking) {
  return findMember(company, hostUserId) && hostOf(company, hostUserId).name;
}

export function hostOf(company: CompanyContext, userId: string) {
  return { userId, name: accountsIn(company).get(userId).name };
}
