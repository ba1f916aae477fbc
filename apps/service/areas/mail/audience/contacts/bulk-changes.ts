/*
 * Applies one action to many contacts and counts those it changed. List actions go to the
 * memberships as a whole. The others get a function from `CHANGES`, which is run on one contact
 * after another and answers truthy when it changed something.
 */
import type { BulkChangeValues, BulkOutcome } from '#contracts/mail/audience/contact-calls.ts';
import { getList } from '#service/areas/mail/audience/lists/contact-lists.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { demand } from '#service/frame/route.ts';
import { archiveContact, changeStatus, saveContact } from './contact-writing.ts';
import { contactsOf, type StoredContact } from './contacts.ts';
import { joinList, leaveList } from './memberships.ts';

/** Tells how many contacts it changed. Those that have gone meanwhile are passed over. */
export function changeInBulk(
  caller: MemberContext,
  { contactIds, action, listId, tag }: BulkChangeValues,
): BulkOutcome {
  if (action === 'add_to_list') {
    const { added, left } = joinList(caller, getList(caller, needed(listId)).id, contactIds);
    return { affected: added, left };
  }
  if (action === 'remove_from_list') {
    return { affected: leaveList(caller, needed(listId), contactIds) };
  }
  // Archiving asks for this further right, before a contact is touched.
  if (action === 'archive') demand(caller, 'marketing.delete');
  // Built once for the whole call, so a missing tag is refused before the first contact is read.
  const change = CHANGES[action](caller, tag);
  const contacts = contactIds.flatMap((id) => contactsOf(caller).find(id) ?? []);
  // This filter does the writing: `change` saves as it tests. Of three ids, one gone and one that
  // has the tag already, `add_tag` saves one and `affected` is 1.
  const changed = contacts.filter((contact) => !contact.archived && change(contact));
  return { affected: changed.length };
}

/** Gives false for a contact that is so already. */
type Change = (contact: StoredContact) => unknown;

const CHANGES: Record<
  'add_tag' | 'remove_tag' | 'unsubscribe' | 'archive',
  (caller: MemberContext, tag: string | undefined) => Change
> = {
  add_tag(caller, asked) {
    const tag = needed(asked);
    return (contact) =>
      !contact.tags.includes(tag) &&
      saveContact(caller, { ...next(contact), tags: [...contact.tags, tag] });
  },
  remove_tag(caller, asked) {
    const tag = needed(asked);
    return (contact) =>
      contact.tags.includes(tag) &&
      saveContact(caller, { ...next(contact), tags: contact.tags.filter((one) => one !== tag) });
  },
  unsubscribe: (caller) => (contact) =>
    contact.status !== 'unsubscribed' && changeStatus(caller, next(contact), 'unsubscribed'),
  // Needs no check of its own, since archived contacts are filtered out before.
  archive: (caller) => (contact) => archiveContact(caller, next(contact)),
};

/**
 * A copy with the version raised by one; the contact that was read stays as it is.
 */
function next(contact: StoredContact): StoredContact {
  return { ...contact, version: contact.version + 1 };
}

/**
 * An empty string counts as missing too.
 */
function needed(value: string | undefined): string {
  if (!value) throw invalid('A list or a tag is missing.');
  return value;
}
