/*
 * Fills a company with sample contacts: numbered subscribers whose details are computed from their
 * number, then the people of its customers. Both go through save, which writes straight to the
 * collection, so dates can lie in the past and journeys hear nothing. Some subscribers have left,
 * and those with a reason get a suppression as well. Nothing here is random, so a number gives the
 * same name, status and age on each run.
 */
import type { Language } from '#contracts/language.ts';
import type { ContactStatus, SuppressionReason } from '#contracts/mail/audience/contacts.ts';
import { contactsOf as customerContactsOf } from '#service/areas/customers/contacts.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { suppress, suppressionsOf } from '#service/areas/mail/audience/consent/suppressions.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { attributesOf } from './attributes.ts';
import { addressOf, contactsOf, type StoredContact } from './contacts.ts';

/** Beside the customers' own people. */
const SUBSCRIBERS = 290;

/** Each with the way in which it stands in an address. */
const NAMES: Record<Language, { first: string; last: string }> = {
  en: {
    first: 'Olivia Ethan Grace Lucas Chloe Marco Ingrid Daniel Priya Sofia Henry Nadia Owen Clara',
    last: 'Bennett Moreau Lindgren Costa Hughes Novak Fischer Rao Doyle Keller Marsh',
  },
  ar: {
    first:
      'أمل:amal يوسف:yousef ريم:reem سالم:salem ليان:layan طارق:tariq دانة:dana ماجد:majed هند:hind فهد:fahad نورة:noura راشد:rashed',
    last: 'المنصوري:almansoori الحربي:alharbi الزعابي:alzaabi القحطاني:alqahtani الشامسي:alshamsi حداد:haddad العتيبي:alotaibi',
  },
};

const HOUSES = ['homes.example', 'post.example', 'studio-mail.example', 'inbox.example'];
/**
 * Picked by the number modulo 7 from four entries, so remainders 4 to 6 give no tag.
 */
const INTERESTS: Record<Language, readonly string[]> = {
  en: ['Furniture', 'Lighting', 'Workshops', 'VIP'],
  ar: ['أثاث', 'إضاءة', 'ورش عمل', 'VIP'],
};
/**
 * Import stands twice, so half of the numbers get it.
 */
const SOURCES = ['import', 'form', 'manual', 'import'] as const;
const CONSENTS = { import: 'Spring fair 2025', form: 'Website sign-up', manual: 'Showroom visit' };

/** Few leave, and in ways that the suppression list shows. */
const LEFT = new Map<number, [status: ContactStatus, reason?: SuppressionReason]>([
  [7, ['unsubscribed', 'unsubscribe']],
  [19, ['pending']],
  [23, ['bounced', 'hard_bounce']],
  [31, ['pending']],
  [42, ['unsubscribed']],
  [58, ['complained', 'complaint']],
  [67, ['unsubscribed', 'unsubscribe']],
  [88, ['bounced', 'hard_bounce']],
  [101, ['pending']],
  [130, ['unsubscribed', 'unsubscribe']],
  [171, ['bounced', 'hard_bounce']],
  [204, ['unsubscribed']],
]);

export function addSampleContacts(company: CompanyContext): void {
  // Defines the attributes before the contacts that hold values under these keys.
  for (const [key, name, type] of [
    ['customer_since', 'Customer since', 'date'],
    ['showroom_visits', 'Showroom visits', 'number'],
    ['trade_account', 'Trade account', 'boolean'],
    ['favourite_room', 'Favourite room', 'text'],
  ] as const) {
    attributesOf(company).save({ id: sampleId(`mail attribute ${key}`), key, name, type });
  }
  // The oldest first, as they would have come.
  for (let number = SUBSCRIBERS; number > 0; number--) addSubscriber(company, number);
  // Comes after the subscribers; the suppression that follows is for an address with no contact
  // made here.
  addCustomersPeople(company);
  suppress(company, {
    email: 'tenders@rival-interiors.example',
    reason: 'policy',
    source: 'Layla Haddad',
    note: 'A competitor that asks for every price list.',
  });
}

function addSubscriber(company: CompanyContext, number: number): void {
  // Remainders 0 and 1 of 5 give Arabic, which is two in five.
  const locale: Language = number % 5 < 2 ? 'ar' : 'en';
  const [first, firstPart] = pick(NAMES[locale].first, number);
  // Dividing by 3 moves the last name on once in three numbers, so first and last names pair up
  // differently. Number 7 takes first name 7 and last name 2, counted from 0.
  const [last, lastPart] = pick(NAMES[locale].last, Math.floor(number / 3));
  // The number keeps addresses apart when the same names meet again.
  const email = `${firstPart}.${lastPart}${number}@${HOUSES[number % HOUSES.length]}`;
  const source = SOURCES[number % SOURCES.length] ?? 'manual';
  // Numbers missing from the map are subscribed and have no reason.
  const [status, reason] = LEFT.get(number) ?? ['subscribed'];
  // The power bunches contacts towards the present: number 1 joined 1 day ago, 145 about 126 days
  // ago and 290 the full 381.
  const daysAgo = 1 + Math.round((number / SUBSCRIBERS) ** 1.6 * 380);
  const interest = INTERESTS[locale][number % 7];
  // Spreading false adds nothing, so trade_account exists only for multiples of 3: true for 6,
  // false for 9, absent for 7.
  save(company, {
    email,
    daysAgo,
    firstName: first,
    lastName: last,
    locale,
    timezone: number % 4 === 0 ? 'Europe/London' : 'Asia/Dubai',
    tags: interest ? [interest] : [],
    status,
    source,
    consentSource: CONSENTS[source],
    attributes: {
      showroom_visits: number % 6,
      ...(number % 3 === 0 && { trade_account: number % 2 === 0 }),
    },
  });
  if (reason) {
    const { id } = suppress(company, { email, reason, source: 'Spring collection' });
    // Moves the suppression to halfway between joining and now. Number 58 joined 30 days ago and
    // is suppressed 15 days ago.
    const createdAt = timestamp(company.clock, (-daysAgo / 2) * DAY_MS);
    suppressionsOf(company).update(id, { createdAt });
  }
}

function addCustomersPeople(company: CompanyContext): void {
  for (const { customer_id, name, email, phone } of customerContactsOf(company).all()) {
    const customer = customers.find(company, customer_id);
    // A contact needs an address, and its company name comes from the customer, so people lacking
    // either are skipped.
    if (!email || !customer) continue;
    // Drops a leading Dr, takes the first word as first name and joins the rest as last name,
    // which is empty for a single word.
    const [firstName = '', ...lastName] = name.replace(/^Dr\.? /, '').split(' ');
    const isArabic = /\p{Script=Arabic}/u.test(name);
    // An age of 30 days divides by 3, so save gives these people no activity.
    save(company, {
      email,
      daysAgo: 30,
      firstName,
      lastName: lastName.join(' '),
      company: customer.name,
      phone: phone ?? undefined,
      locale: isArabic ? 'ar' : 'en',
      timezone: 'Asia/Dubai',
      tags: ['Customer'],
      status: 'subscribed',
      source: 'manual',
      consentSource: 'Contract',
      attributes: { trade_account: true, customer_since: '2025-09-01' },
    });
  }
}

/**
 * What save cannot fill in by itself is required; other stored fields are optional.
 */
type Known = Pick<
  StoredContact,
  'email' | 'firstName' | 'lastName' | 'tags' | 'status' | 'source'
> &
  Partial<StoredContact> & { daysAgo: number; consentSource: string };

/**
 * Defaults stand before the given fields and can be replaced by them; the fields after them, such
 * as id, address and version, cannot.
 */
function save({ clock, ...company }: CompanyContext, known: Known): void {
  const { daysAgo, consentSource, ...contact } = known;
  // The extra hours vary the time of day: 30 days ago becomes 30 days and 3 hours.
  const createdAt = timestamp(clock, -daysAgo * DAY_MS - (daysAgo % 9) * HOUR_MS);
  // Only subscribed contacts whose age is no multiple of 3 are active, last seen after three
  // quarters of their time: 8 days old means 2 days ago.
  const isActive = contact.status === 'subscribed' && daysAgo % 3 > 0;
  contactsOf(company).save({
    company: '',
    attributes: {},
    ...contact,
    id: sampleId(`mail contact ${contact.email}`),
    address: addressOf(contact.email),
    consent: { status: contact.status, source: consentSource, at: createdAt, reference: '' },
    createdAt,
    updatedAt: createdAt,
    lastActivityAt: isActive ? timestamp(clock, (-daysAgo / 4) * DAY_MS) : '',
    archived: false,
    version: 1,
  });
}

/** A name and its part of an address. */
function pick(names: string, number: number): [name: string, part: string] {
  // The remainder wraps round, so any whole number from 0 up finds a name.
  const all = names.split(' ');
  // An Arabic entry carries its Latin part after the colon; without a colon the part is the name
  // in small letters.
  const [name = '', part = name.toLowerCase()] = all[number % all.length]?.split(':') ?? [];
  return [name, part];
}
