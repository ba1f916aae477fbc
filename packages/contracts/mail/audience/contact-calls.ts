/*
 * Checks what is sent about contacts, their custom attributes and the suppression list, and types
 * what comes back. One `Profile` without defaults is the base of two readings: what a member
 * enters, where most gaps become empty values, and what a company's software reports, where gaps
 * stay gaps. New and changed contacts build on the first reading. The value types exported further
 * down describe input after parsing, hence trimmed and with its defaults filled in.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { LANGUAGES } from '#contracts/language.ts';
import {
  ATTRIBUTE_LENGTHS,
  CONTACT_LENGTHS,
  SUPPRESSION_NOTE_LENGTH,
} from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import {
  ATTRIBUTE_KEY_PATTERN,
  ATTRIBUTE_TYPES,
  BULK_ACTIONS,
  CHOSEN_STATUSES,
  CONTACT_SORTS,
  CONTACT_STATUSES,
  type Contact,
  type ContactAttribute,
  type Suppression,
} from './contacts.ts';

/**
 * `limit` stays text here; the schema does not turn it into a number.
 */
const paging = { limit: z.string().optional(), cursor: z.string().optional() };
const Ids = z.array(z.string()).max(100_000);

/**
 * Trimming comes before the length check, so blanks at the ends do not count: with a limit of 5, "
 * abcde " passes as "abcde". Text of blanks alone becomes empty and passes too, unless `min(1)`
 * follows, as it does for a tag.
 */
function text(field: keyof typeof CONTACT_LENGTHS) {
  return z.string().trim().max(CONTACT_LENGTHS[field]);
}

export const MailAddress = text('email').pipe(z.email());
const Tag = text('tag').min(1);

/**
 * Page fields are added only where the list is read, because the export takes these same filters.
 */
const ContactFilters = z.object({
  q: z.string().trim().default(''),
  status: z.enum(CONTACT_STATUSES).optional(),
  listId: z.string().optional(),
  tag: z.string().trim().default(''),
  sort: z.enum(CONTACT_SORTS).default('created_desc'),
});

/**
 * Keep defaults out of here: they would also fill what a `ReportedContact` leaves out, and so
 * overwrite what is known. `attributes` has no default in `ContactProfile` either, and that tells
 * the two shapes of `ContactChange` apart. A body with only a status and the version fields fails
 * the first shape for lack of `attributes` and is read by the second; with a default it would pass
 * as a whole profile with empty names.
 */
const Profile = z.object({
  firstName: text('name'),
  lastName: text('name'),
  company: text('company'),
  phone: text('phone'),
  locale: z.enum(LANGUAGES),
  timezone: text('timezone').refine(isValidTimeZone, 'Not a time zone'),
  tags: z.array(Tag).max(100),
  attributes: z.record(
    z.string(),
    z.union([z.string().max(CONTACT_LENGTHS.attributeValue), z.number(), z.boolean(), z.null()]),
  ),
});

/** All that a member can say of a contact. What is left out of it is empty. */
const ContactProfile = Profile.partial({ phone: true, locale: true, timezone: true }).extend({
  firstName: Profile.shape.firstName.default(''),
  lastName: Profile.shape.lastName.default(''),
  company: Profile.shape.company.default(''),
  tags: Profile.shape.tags.default([]),
});

/** What a company's own software says of a person. What it leaves out stays as it is. */
export const ReportedContact = Profile.partial().extend({
  email: MailAddress,
  /** Where the person asked for mail. Without it nobody is subscribed. */
  consentSource: text('consentSource').min(1).optional(),
});

const Chosen = z.object({
  status: z.enum(CHOSEN_STATUSES).optional(),
  consent: z.object({ source: text('consentSource') }).optional(),
});

/**
 * The address, the names' own limits and `attributes` are checked as in a profile, but
 * `attributes` must be sent even when there are none, as an empty object.
 */
const NewContact = ContactProfile.extend({
  ...Chosen.shape,
  email: MailAddress,
  source: z.string().max(60).default('manual'),
  listIds: Ids.default([]),
});

/** With `attributes` it is the whole profile; without, only the status changes. */
const ContactChange = z.union([
  ContactProfile.extend({ ...Chosen.shape, ...Versioned.shape }),
  z.object({ status: z.enum(CHOSEN_STATUSES), ...Versioned.shape }),
]);

/**
 * `min(1)` refuses an empty choice, which `Ids` alone would let through. One shape serves all
 * actions, so `listId` and `tag` are optional for each of them.
 */
const BulkChange = z.object({
  contactIds: Ids.min(1),
  action: z.enum(BULK_ACTIONS),
  listId: z.string().optional(),
  tag: Tag.optional(),
});

/**
 * The pattern has no anchors of its own, so they are added here. Without them "2_plan" would pass,
 * since "plan" within it matches; with them it is refused, and "plan_2" is accepted. A key has 1
 * to 60 characters.
 */
const NewAttribute = z.object({
  key: z
    .string()
    .trim()
    .regex(new RegExp(`^${ATTRIBUTE_KEY_PATTERN}$`)),
  name: visibleName({ max: ATTRIBUTE_LENGTHS.name }),
  type: z.enum(ATTRIBUTE_TYPES),
});

/**
 * Of the reasons that a `Suppression` can have, only these two can be given by hand; bounces,
 * complaints and unsubscribing are refused here.
 */
const NewSuppression = z.object({
  email: MailAddress,
  reason: z.enum(['manual', 'policy']),
  note: z.string().trim().max(SUPPRESSION_NOTE_LENGTH).optional(),
});

const SuppressionFilters = z.object({ q: z.string().trim().default(''), ...paging });

export type ContactFilterValues = z.output<typeof ContactFilters>;
export type ContactProfileValues = z.output<typeof ContactProfile>;
export type ChosenValues = z.output<typeof Chosen>;
export type BulkChangeValues = z.output<typeof BulkChange>;

export interface BulkOutcome {
  affected: number;
  /** How many were not put on a list, because they had left it by themselves. */
  left?: number | undefined;
}

/** Besides these, `GET mail/contacts/export` takes the filters and gives a CSV file. */
export const CONTACT_CALLS = {
  'GET mail/contacts': takes(ContactFilters.extend(paging)).gives<MailList<Contact>>(),
  'POST mail/contacts': takes(NewContact).gives<Contact>(),
  'GET mail/contacts/:id': gives<Contact>(),
  'PUT mail/contacts/:id': takes(ContactChange).gives<Contact>(),
  'POST mail/contacts/:id/archive': takes(Versioned).gives<Unread>(),
  'POST mail/contacts/bulk': takes(BulkChange).gives<BulkOutcome>(),

  'GET mail/contact-attributes': gives<MailList<ContactAttribute>>(),
  'POST mail/contact-attributes': takes(NewAttribute).gives<Unread>(),
  'DELETE mail/contact-attributes/:id': gives<Unread>(),

  'GET mail/suppressions': takes(SuppressionFilters).gives<MailList<Suppression>>(),
  'POST mail/suppressions': takes(NewSuppression).gives<Unread>(),
  'DELETE mail/suppressions/:id': gives<Unread>(),
};

export type ContactCalls = typeof CONTACT_CALLS;
/**
 * The same object as the list's filters, without `limit` and `cursor`, so a filter added there
 * works for the export too.
 */
export const ContactExportFilters = ContactFilters;
