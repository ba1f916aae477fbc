/*
 * Offers membership to an address: the role is checked first, then the address is looked up among
 * accounts, members and earlier invitations, so that issueAfresh can go on using ids already tied
 * to that person.
 */
import { randomUUID } from 'node:crypto';
import { findAccountByEmail } from '#service/directory/accounts.ts';
import { type Member, membersOf } from '#service/directory/members.ts';
import { demandAssignable, demandGrantable } from '#service/directory/role-changes.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { type Invitation, invitationsOf, issueAfresh } from './invitations.ts';

export function invite(
  caller: MemberContext,
  invitee: Pick<Invitation, 'email' | 'name' | 'role' | 'placement'>,
) {
  demandAssignable(caller, invitee.role);
  const member = findMemberByEmail(caller, invitee.email);
  if (member?.status === 'active') throw conflict('ALREADY_MEMBER', 'They are a member already.');
  const earlier = invitationsOf(caller).where({ email: invitee.email });
  // Inviting somebody again replaces their open invitation, so that one role is on offer.
  const open = earlier.find(({ outcome }) => !outcome);
  // Open means without an outcome, so an expired invitation counts too. It is about to be
  // overwritten, hence the check on its role as well as the new one.
  if (open) demandGrantable(caller, open.role);
  const memberId = member?.id ?? earlier[0]?.memberId ?? randomUUID();
  // The open invitation's id is kept, so the save replaces that record. No links are passed along,
  // so tokenDigests starts empty and links given out before stop matching.
  return issueAfresh(caller, { ...invitee, id: open?.id ?? randomUUID(), memberId });
}

function findMemberByEmail(caller: MemberContext, email: string): Member | undefined {
  const account = findAccountByEmail(caller, email);
  return account && membersOf(caller).where({ accountId: account.id })[0];
}
