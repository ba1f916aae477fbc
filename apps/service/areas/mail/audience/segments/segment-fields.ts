/*
 * Describes the fields that segment rules can ask for: the key and label of each, the operators
 * its type allows, and how to read its value from a contact. `audienceFields` joins the fixed
 * fields with a company's own attributes and then wraps the readers of dates, so that matching
 * sees days and not times. The matching code finds a field by its key and hands what `read`
 * returns to the operator's test.
 */
import { isDay } from '#contracts/calendar-days.ts';
import type {
  AttributeValue,
  Contact,
  ContactAttribute,
} from '#contracts/mail/audience/contacts.ts';
import { CONTACT_STATUSES } from '#contracts/mail/audience/contacts.ts';
import type {
  SegmentField,
  SegmentFieldType,
  SegmentOperator,
} from '#contracts/mail/audience/segments.ts';
import { dayInZone } from '#contracts/time-zones.ts';

/** The first operator is that of a new rule. */
const OPERATORS: Record<SegmentFieldType, SegmentOperator[]> = {
  text: ['equals', 'not_equals', 'contains', 'not_contains', 'starts_with', 'exists', 'not_exists'],
  number: ['equals', 'not_equals', 'greater', 'less', 'exists', 'not_exists'],
  boolean: ['is_true', 'is_false', 'exists', 'not_exists'],
  date: ['before', 'after', 'equals', 'within_days', 'not_within_days', 'exists', 'not_exists'],
  select: ['equals', 'not_equals', 'exists', 'not_exists'],
  status: ['equals', 'not_equals'],
  tag: ['has_tag', 'not_has_tag', 'exists', 'not_exists'],
  list: ['in_list', 'not_in_list'],
  campaign: ['opened_campaign', 'not_opened_campaign', 'clicked_campaign', 'not_clicked_campaign'],
};

type FieldValue = AttributeValue | string[] | undefined;

/** A field that rules can ask for, with the way to read it from a contact. */
export interface AudienceField extends SegmentField {
  /**
   * Undefined stands for a value that the contact does not have, such as an attribute never filled
   * in.
   */
  read(contact: Contact): FieldValue;
}

/**
 * Must stand below `OPERATORS`, which `field` reads while this array is built. Lists and campaigns
 * read the contact's id, because their operators look it up in a set of ids. The dates here still
 * give the full time.
 */
const OWN_FIELDS: AudienceField[] = [
  field('email', 'Email', 'text', ({ email }) => email),
  field('first_name', 'First name', 'text', ({ firstName }) => firstName),
  field('last_name', 'Last name', 'text', ({ lastName }) => lastName),
  field('company', 'Company', 'text', ({ company }) => company),
  field('phone', 'Phone', 'text', ({ phone }) => phone),
  field('locale', 'Language', 'select', ({ locale }) => locale, [
    { value: 'en', label: 'English' },
    { value: 'ar', label: 'العربية' },
  ]),
  field('timezone', 'Time zone', 'text', ({ timezone }) => timezone),
  field(
    'status',
    'Status',
    'status',
    ({ status }) => status,
    CONTACT_STATUSES.map((value) => ({ value, label: value })),
  ),
  field('tags', 'Tags', 'tag', ({ tags }) => tags),
  field('lists', 'Lists', 'list', ({ id }) => id),
  field('campaigns', 'Campaign activity', 'campaign', ({ id }) => id),
  field('source', 'Source', 'text', ({ source }) => source),
  field('created_at', 'Created', 'date', ({ createdAt }) => createdAt),
  field('last_activity_at', 'Last activity', 'date', ({ lastActivityAt }) => lastActivityAt),
];

/** The prefix keeps an attribute apart from a contact's own field of the same name. */
export function audienceFields(
  attributes: readonly ContactAttribute[],
  timezone = 'UTC',
): AudienceField[] {
  // Read by key at each call, so a contact without the attribute gives undefined.
  const custom = attributes.map(({ key, name, type }) =>
    field(`attr:${key}`, name, type, (contact) => contact.attributes[key]),
  );
  // Rules compare days: of a time, the one on which it lies for the company.
  return [...OWN_FIELDS, ...custom].map((one) =>
    one.type === 'date' ? { ...one, read: (contact) => dayOf(one.read(contact), timezone) } : one,
  );
}

function field(
  key: string,
  label: string,
  type: SegmentFieldType,
  readValue: AudienceField['read'],
  options?: SegmentField['options'],
): AudienceField {
  const read = readValue;
  // Without options the key is left out altogether, not set to undefined.
  return { key, label, type, operators: OPERATORS[type], read, ...(options && { options }) };
}

/**
 * A time of 22:30 UTC on 1 June lies on 2 June in a zone four hours ahead.
 */
function dayOf(value: unknown, timezone: string): string {
  const text = String(value ?? '');
  // A plain day is kept as it is: read as midnight UTC, 1 July would become 30 June in zones west
  // of it.
  return isDay(text) ? text : dayInZone(text, timezone);
}
