/*
 * Keeps a company's contact lists and decides which of them still count. Archived lists stay in
 * the collection with a flag, and `getList`, `listsInUse` and `isListInUse` leave them out. Who
 * belongs to a list is stored with the memberships and looked up by id.
 */
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { listIdsOf, memberCountOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * The count is not stored: `shownList` takes it from the memberships at each call.
 */
export interface StoredList extends Omit<ContactList, 'contactCount'> {
  archived: boolean;
}

export const contactListsOf = companyCollection<StoredList>('mail/lists');

/** Newest first. */
export function listsInUse(company: CompanyContext): StoredList[] {
  const lists = contactListsOf(company).where({}, { orderBy: 'createdAt', descending: true });
  return lists.filter(({ archived }) => !archived);
}

/** Nobody joins an archived list, and nothing is sent to it. */
export function getList(company: CompanyContext, id: string): StoredList {
  const list = contactListsOf(company).get(id);
  if (list.archived) throw notFound();
  return list;
}

/** For what was set up to fill a list that somebody may have archived since. */
export function isListInUse(company: CompanyContext, id: string | null): id is string {
  // Compared with `false` because a list that is not found gives undefined, which `!archived`
  // would let pass.
  return id !== null && contactListsOf(company).find(id)?.archived === false;
}

export function listsOfContact(
  company: CompanyContext,
  contactId: string,
): { id: string; name: string }[] {
  // Filtering the lists in use, not the joined ids, keeps them newest first.
  const joined = new Set(listIdsOf(company, contactId));
  return listsInUse(company)
    .filter(({ id }) => joined.has(id))
    .map(({ id, name }) => ({ id, name }));
}

export function shownList(company: CompanyContext, list: StoredList): ContactList {
  const { archived: _, ...shown } = list;
  return { ...shown, contactCount: memberCountOf(company, list.id) };
}
