/*
 * Works out who gets a campaign, and counts why others don't. `chooseAudience` gathers ids from
 * lists and segments, removes repeats and sorts each contact into one outcome. `isAmong` asks the
 * opposite question, whether one contact belongs to given lists or segments, without building the
 * whole audience. `hasLeftAudience` relies on it for the included ones.
 */
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { AudiencePreview, CampaignAudience } from '#contracts/mail/campaigns/campaigns.ts';
import { marketingHindrances } from '#service/areas/mail/audience/consent/consent.ts';
import {
  activeContacts,
  contactsOf,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { listIdsOf, memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import {
  contactsMatching,
  isMatching,
  segmentsOf,
} from '#service/areas/mail/audience/segments/segments.ts';
import type { CompanyContext } from '#service/frame/context.ts';

interface ChosenAudience {
  recipients: StoredContact[];
  counts: AudiencePreview;
}

/** Everybody once. Each mail asks again for consent when it leaves. */
export function chooseAudience(
  company: CompanyContext,
  audience: CampaignAudience,
): ChosenAudience {
  // Only active contacts can be found here. An id missing from this map is skipped below without
  // being counted.
  const contacts = new Map(activeContacts(company).map((contact) => [contact.id, contact]));
  const hits = membersOf(company, audience.includeLists, audience.includeSegments);
  const excluded = new Set(membersOf(company, audience.excludeLists, audience.excludeSegments));
  const hindrance = marketingHindrances(company);

  const counts = {
    eligible: 0,
    selected: hits.length,
    duplicatesRemoved: 0,
    excluded: 0,
    unsubscribed: 0,
    pending: 0,
    suppressed: 0,
    invalid: 0,
  };
  const chosen = new Set(hits);
  // Somebody in two lists is a hit twice: the hits 1, 2, 2, 3 give 4 selected and 1 duplicate
  // removed.
  counts.duplicatesRemoved = hits.length - chosen.size;
  const recipients: StoredContact[] = [];
  for (const id of chosen) {
    const contact = contacts.get(id);
    // Because of this, the outcomes can add up to less than `selected` minus the duplicates.
    if (!contact) continue;
    const standsInWay = hindrance(contact);
    // The first reason that applies is the only one counted, so the order decides the figures. An
    // excluded contact with a malformed address counts as excluded, not as invalid. Pending has to
    // be asked before `isLeaving`, which accepts the same error code and would count those
    // contacts as unsubscribed.
    if (excluded.has(id)) counts.excluded++;
    else if (!EMAIL_FORM.test(contact.email)) counts.invalid++;
    else if (!standsInWay) recipients.push(contact);
    else if (standsInWay.errorCode === 'NOT_SUBSCRIBED' && contact.status === 'pending')
      counts.pending++;
    else if (isLeaving(standsInWay.errorCode)) counts.unsubscribed++;
    else counts.suppressed++;
  }
  return { recipients, counts: { ...counts, eligible: recipients.length } };
}

/** Whether somebody was taken off since the start: it is what a sending is paused for. */
export function hasLeftAudience(
  company: CompanyContext,
  { includeLists, includeSegments }: CampaignAudience,
  contactId: string,
): boolean {
  // Looks at the included lists and segments only: being added to an excluded one doesn't count as
  // leaving.
  return !isAmong(company, includeLists, includeSegments, contactId);
}

export function isAmong(
  company: CompanyContext,
  listIds: readonly string[],
  segmentIds: readonly string[],
  contactId: string,
): boolean {
  const contact = contactsOf(company).find(contactId);
  const lists = listIds.length > 0 ? listIdsOf(company, contactId) : [];
  // Segments that are not found drop out. Being archived isn't asked here, unlike in `membersOf`,
  // so archiving a segment doesn't by itself make its contacts leave.
  const segments = segmentIds.flatMap((id) => segmentsOf(company).find(id) ?? []);
  // One match is enough. With no lists and no segments the answer is false. A contact that isn't
  // found can't match a segment, but may still match by list.
  return (
    listIds.some((id) => lists.includes(id)) ||
    segments.some(({ definition }) => contact && isMatching(company, definition, contact))
  );
}

/** Ids, as often as they are found. What was archived since has no members. */
function membersOf(
  company: CompanyContext,
  listIds: readonly string[],
  segmentIds: readonly string[],
): string[] {
  // Comparing with false also drops lists that aren't found, whose `archived` would be undefined.
  const inLists = listIds
    .filter((id) => contactListsOf(company).find(id)?.archived === false)
    .flatMap((id) => [...memberIdsOf(company, id)]);
  const inSegments = segmentIds
    .map((id) => segmentsOf(company).find(id))
    .flatMap((segment) =>
      segment && !segment.archived ? contactsMatching(company, segment.definition) : [],
    );
  // Repeats are kept on purpose: `chooseAudience` counts them before it removes them.
  return [...inLists, ...inSegments.map(({ id }) => id)];
}

function isLeaving(errorCode: string): boolean {
  return errorCode === 'NOT_SUBSCRIBED' || errorCode === 'UNSUBSCRIBE';
}
