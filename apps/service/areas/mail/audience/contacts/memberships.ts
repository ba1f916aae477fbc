import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { contactsOf } from './contacts.ts';

interface Membership {
  /** Made of both ids, so that nobody joins a list twice. */
  id: string;
  listId: string;
  contactId: string;
  joinedAt: string;
}

/** Who is on which list. A contact's version does not follow it. */
const membershipsOf = companyCollection<Membership>('mail/memberships', {
  indexes: [['listId', 'joinedAt'], ['contactId']],
});

/** Lists that their readers have left by themselves, under the same ids. */
const leftByReaders = companyCollection<Pick<Membership, 'id'>>('mail/left-lists');

const idOf = (listId: string, contactId: string) => `${listId} ${contactId}`;

/** Brings nobody back who has left the list by themselves. Gives how many are new on it, and those. */
export function joinList(
  company: CompanyContext,
  listId: string,
  contactIds: readonly string[],
): { added: number; left: number } {
  const memberships = membershipsOf(company);
  const joining = [...new Set(contactIds)].filter((contactId) => {
    const contact = contactsOf(company).find(contactId);
    return contact && !contact.archived && !memberships.find(idOf(listId, contactId));
  });
  const joinedAt = timestamp(company.clock);
  const added = joining.filter((contactId) => !hasLeftAsReader(company, listId, contactId));
  for (const contactId of added) {
    memberships.save({ id: idOf(listId, contactId), listId, contactId, joinedAt });
    tellAudience(company, { type: 'list_joined', listId, contactId });
  }
  return { added: added.length, left: joining.length - added.length };
}

/** Because they themselves ask for the list again. */
export function allowReturn(company: CompanyContext, listId: string, contactId: string): void {
  leftByReaders(company).remove(idOf(listId, contactId));
}

export function leaveAsReader(company: CompanyContext, listId: string, contactId: string): void {
  leaveList(company, listId, [contactId]);
  leftByReaders(company).save({ id: idOf(listId, contactId) });
}

export function hasLeftAsReader(
  company: CompanyContext,
  listId: string,
  contactId: string,
): boolean {
  return !!leftByReaders(company).find(idOf(listId, contactId));
}

/** Gives how many of them were on it. */
export function leaveList(
  company: CompanyContext,
  listId: string,
  contactIds: readonly string[],
): number {
  const memberships = membershipsOf(company);
  const leaving = [...new Set(contactIds)]
    .map((contactId) => idOf(listId, contactId))
    .filter((id) => memberships.find(id));
  for (const id of leaving) memberships.remove(id);
  return leaving.length;
}

/** In the order in which they joined; archived contacts leave their lists. */
export function memberIdsOf(company: CompanyContext, listId: string): Set<string> {
  const members = membershipsOf(company).where({ listId }, { orderBy: 'joinedAt' });
  return new Set(members.map(({ contactId }) => contactId));
}

export function memberCountOf(company: CompanyContext, listId: string): number {
  return membershipsOf(company).count({ listId });
}

export function listIdsOf(company: CompanyContext, contactId: string): string[] {
  return membershipsOf(company)
    .where({ contactId })
    .map(({ listId }) => listId);
}
