/*
 * Fills a company with sample contact lists and puts its active contacts into them. Each entry of
 * `LISTS` carries the list's own fields along with two that serve only the setup: its age in days
 * and a test for who belongs. `addSampleContactLists` needs the contacts to be there already,
 * since membership is decided once, when it runs.
 */
import {
  activeContacts,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { joinList } from '#service/areas/mail/audience/contacts/memberships.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { contactListsOf } from './contact-lists.ts';

export const SAMPLE_NEWSLETTER_ID = sampleId('mail list newsletter');

interface SampleList {
  id: string;
  name: string;
  description: string;
  daysAgo: number;
  isMember(contact: StoredContact): boolean;
}

/**
 * One shared tag is enough. Tags are compared exactly, capitals included.
 */
const hasTag =
  (...tags: string[]) =>
  (contact: StoredContact) =>
    tags.some((tag) => contact.tags.includes(tag));

/** The oldest first, as they would have been made. */
const LISTS: readonly SampleList[] = [
  {
    id: SAMPLE_NEWSLETTER_ID,
    name: 'Newsletter',
    description: 'Everybody who asked for our monthly letter.',
    daysAgo: 380,
    // A contact without a locale gets into neither this list nor the Arabic one.
    isMember: ({ source, locale }) => source !== 'manual' && locale === 'en',
  },
  {
    id: sampleId('mail list newsletter ar'),
    name: 'النشرة العربية',
    description: 'المشتركون الذين يفضّلون القراءة بالعربية.',
    daysAgo: 340,
    isMember: ({ source, locale }) => source !== 'manual' && locale === 'ar',
  },
  {
    id: sampleId('mail list workshops'),
    name: 'Workshop guests',
    description: '',
    daysAgo: 120,
    isMember: hasTag('Workshops', 'ورش عمل'),
  },
  {
    id: sampleId('mail list vip'),
    name: 'VIP clients',
    description: 'Private previews and first choice of new pieces.',
    daysAgo: 45,
    isMember: hasTag('VIP', 'Customer'),
  },
];

export function addSampleContactLists(company: CompanyContext): void {
  const contacts = activeContacts(company);
  // Takes `daysAgo` and `isMember` off, so that `list` holds just what is stored.
  for (const { daysAgo, isMember, ...list } of LISTS) {
    // The offset is negative to reach back: 45 gives a time 45 days before the company's clock.
    const createdAt = timestamp(company.clock, -daysAgo * DAY_MS);
    // Saved before anybody joins, so that no membership points to a list that does not exist yet.
    contactListsOf(company).save({ ...list, createdAt, version: 1, archived: false });
    joinList(
      company,
      list.id,
      contacts.filter(isMember).map(({ id }) => id),
    );
  }
}
