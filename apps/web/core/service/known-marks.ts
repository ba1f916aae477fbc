import type { DirectoryEntry, MemberList } from '#contracts/people/members.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { productApi } from './product-api.ts';

let known = { reader: '', marks: new Map<string, string>() };

/**
 * What tells members of one name apart, by either of their ids: their mail, or else their job.
 * Whatever was loaded for another purpose serves, too, while nothing can be asked, though not for the
 * next person at this computer.
 */
export function knownMarks(): Map<string, string> {
  const reader = useSessionStore.getState().me?.user.id ?? '';
  if (reader !== known.reader) known = { reader, marks: new Map() };
  return known.marks;
}

export async function listMembers(organizationId: string): Promise<MemberList> {
  const list = await productApi.members(organizationId).list();
  const marks = knownMarks();
  for (const { userId, membershipId, email } of list.members) {
    if (email) marks.set(userId, email).set(membershipId, email);
  }
  return list;
}

export function keepJobs(entries: readonly DirectoryEntry[]): void {
  const marks = knownMarks();
  for (const { id, position, department } of entries) {
    const job = [position, department].filter(Boolean).join(' · ');
    if (job && !marks.has(id)) marks.set(id, job);
  }
}
