/*
 * Stores segments and decides which contacts their rules fit. A definition becomes a test through
 * testOf(), which is handed the known fields, lists and day together with lookups for list members
 * and for readers who opened or clicked. contactTest() fills these lookups for the whole audience,
 * isMatching() for one contact, and both take the rest from knownFacts(), so the two ways judge by
 * the same fields and calendar. Counts are derived from the same test and are only as fresh as
 * their cachedAt.
 */
import type { Segment, SegmentDefinition } from '#contracts/mail/audience/segments.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  activeContacts,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { listIdsOf, memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { firstEvent, mailsOf, readersOf } from '#service/areas/mail/delivery/mails.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { audienceFields } from './segment-fields.ts';
import { isAnswerable, type KnownParts, rulesOf, testOf } from './segment-matching.ts';

export interface StoredSegment extends Segment {
  archived: boolean;
}

export const segmentsOf = companyCollection<StoredSegment>('mail/segments');

/** Newest first. */
export function segmentsInUse(company: CompanyContext): StoredSegment[] {
  const segments = segmentsOf(company).where({}, { orderBy: 'createdAt', descending: true });
  return segments.filter(({ archived }) => !archived);
}

export function getSegment(company: CompanyContext, id: string): StoredSegment {
  const segment = segmentsOf(company).get(id);
  // An archived segment stays in the collection but is answered as not found, so it cannot be
  // shown, changed or archived again through its id.
  if (segment.archived) throw notFound();
  return segment;
}

/** Tells of each contact whether the rules hold. */
function contactTest(company: CompanyContext, definition: SegmentDefinition) {
  // The lookups are functions, so what they read depends on which lists and campaigns testOf()
  // asks for. The text "campaign" plus id must be spelled as in isMatching(), or the two would
  // look for different mails.
  return testOf(definition, {
    ...knownFacts(company),
    members: (listId) => memberIdsOf(company, listId),
    openers: (campaignId) => readersOf(company, `campaign ${campaignId}`, 'opened'),
    clickers: (campaignId) => readersOf(company, `campaign ${campaignId}`, 'clicked'),
  });
}

/** The same for one contact, without reading what others joined and opened. */
export function isMatching(
  company: CompanyContext,
  definition: SegmentDefinition,
  contact: StoredContact,
): boolean {
  const lists = listIdsOf(company, contact.id);
  // Gives the test a set as it expects, holding this contact or nobody. If the contact c1 is in
  // list a alone, members('a') gives a set of c1 and members('b') an empty one.
  const onlyThem = (isMeant: boolean) => new Set(isMeant ? [contact.id] : []);
  // Looks through this contact's own mails for one that came from the campaign and has the event;
  // a single one is enough.
  const hasReacted = (campaignId: string, type: 'opened' | 'clicked') =>
    mailsOf(company)
      .where({ contactId: contact.id })
      .some((mail) => mail.source === `campaign ${campaignId}` && firstEvent(mail, type) !== null);
  const test = testOf(definition, {
    ...knownFacts(company),
    members: (listId) => onlyThem(lists.includes(listId)),
    openers: (campaignId) => onlyThem(hasReacted(campaignId, 'opened')),
    clickers: (campaignId) => onlyThem(hasReacted(campaignId, 'clicked')),
  });
  return test(contact);
}

/**
 * Gathers what does not depend on a contact. The day and the time zone come from one reading of
 * the company's calendar, so date rules do not mix two calendars.
 */
function knownFacts(company: CompanyContext): KnownParts & { today: string } {
  const { today, timezone } = companyCalendar(company);
  return {
    fields: audienceFields(attributesOf(company).all(), timezone),
    hasList: (listId) => isListInUse(company, listId),
    today,
  };
}

/** Whether all that the rules ask for still exists. */
export function isWhole(company: CompanyContext, definition: SegmentDefinition): boolean {
  const known = knownFacts(company);
  // A single rule that cannot be answered makes the whole definition fail. Where rulesOf() yields
  // no rules, the answer is true.
  return rulesOf(definition).every((rule) => isAnswerable(rule, known));
}

/** Whatever their status: who may get mail is asked when it leaves. */
export function contactsMatching(
  company: CompanyContext,
  definition: SegmentDefinition,
): StoredContact[] {
  // The test is built once and then run on each contact, so its preparation is not repeated.
  return activeContacts(company).filter(contactTest(company, definition));
}

/** With its count of now, which is no change that a member made. */
export function counted(
  company: CompanyContext,
  segment: StoredSegment,
  contacts = activeContacts(company),
): StoredSegment {
  // Callers with many segments pass the contacts in, which spares a reading for each. The result
  // is a copy with a new count and time: the version stays as it was, and saving is left to the
  // caller.
  const cachedCount = contacts.filter(contactTest(company, segment.definition)).length;
  return { ...segment, cachedCount, cachedAt: timestamp(company.clock) };
}
