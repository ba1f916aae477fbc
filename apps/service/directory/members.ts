import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import { timestamp } from '#service/frame/clock.ts';
import {
  type CompanyContext,
  type MemberContext,
  type ServiceContext,
  serviceContextOf,
} from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import type { Session } from '#service/frame/sessions.ts';
import { companyCollection } from '#service/store/collection.ts';
import { accountsIn } from './accounts.ts';
import { type Company, companiesIn } from './companies.ts';
import { findRole } from './roles.ts';

/** An account's place in one company. Pages call its id the membership id. */
export interface Member {
  id: string;
  accountId: string;
  /** The id of a role: a standard one's key, or that of a custom one. */
  role: string;
  /** Removed members stay on file, because other records name them. */
  status: 'active' | 'removed';
  onboarded: boolean;
  joinedAt: string;
  /** One for each time that they left, oldest first. */
  pastTerms?: Term[];
  /** Theirs when they last left: an account that is closed loses its own. */
  formerName?: string;
}

/** In milliseconds. */
interface Term {
  from: number;
  to: number;
}

export const membersOf = companyCollection<Member>('members', { indexes: [['accountId']] });

export function activeMembers(company: CompanyContext): Member[] {
  return membersOf(company).where({ status: 'active' });
}

/** How long they have belonged to the company, each time. Nobody knows the end of the present one. */
export function termsOf({ status, joinedAt, pastTerms = [] }: Member): Term[] {
  const present = { from: Date.parse(joinedAt), to: Number.POSITIVE_INFINITY };
  return status === 'active' ? [...pastTerms, present] : pastTerms;
}

/** Those who hold all of these rights, whoever joined first leading. */
export function membersWith(company: CompanyContext, ...rights: Permission[]): Member[] {
  return activeMembers(company).filter((member) => {
    const held = permissionsOf(company, member);
    return rights.every((right) => held.includes(right));
  });
}

/** Where a stranger's reply goes: to their host or, without one, to whoever has been in charge longest. */
export function replyAddressFor(
  company: CompanyContext,
  hostId: string | null,
  right: Permission,
): string | undefined {
  const host = hostId ? findMember(company, hostId) : undefined;
  const reader = host ?? membersWith(company, right)[0];
  return reader && accountsIn(company).get(reader.accountId).email;
}

/** Nothing for somebody who was removed. */
export function findMember(company: CompanyContext, accountId: string): Member | undefined {
  return membersOf(company).where({ accountId, status: 'active' })[0];
}

/** A company that does not exist is refused like a foreign one, so ids cannot be probed. */
export function requireMember(company: CompanyContext, accountId: string): Member {
  const member = findMember(company, accountId);
  if (!member) throw forbidden('You are not a member of this company.');
  return member;
}

export const personHasLeft = () =>
  conflict('PERSON_HAS_LEFT', 'This person is no longer in the company.');

export function membershipsOf(
  context: ServiceContext,
  accountId: string,
): { company: Company; member: Member }[] {
  const companies = companiesIn(context).all();
  return companies.flatMap((company) => {
    const member = findMember({ ...context, organizationId: company.id }, accountId);
    return member ? [{ company, member }] : [];
  });
}

export function permissionsOf(
  company: Pick<CompanyContext, 'store' | 'organizationId'>,
  { role }: Pick<Member, 'role'>,
): readonly Permission[] {
  return findRole(company, role)?.permissions ?? [];
}

/** A member with the rights that they have now, though no request of theirs is under way. */
export function onBehalfOf(company: CompanyContext, accountId: string): MemberContext | undefined {
  const member = findMember(company, accountId);
  if (!member) return undefined;
  return {
    ...company,
    company: companiesIn(company).get(company.organizationId),
    account: accountsIn(company).get(accountId),
    session: { id: '', accountId } as Session,
    member,
    permissions: new Set(permissionsOf(company, member)),
  };
}

/** Somebody who comes back gets their former membership id again. Nobody gets another’s. */
export function addMember(
  company: CompanyContext,
  { id = randomUUID(), ...details }: Pick<Member, 'accountId' | 'role'> & Partial<Member>,
): Member {
  const members = membersOf(company);
  const [former] = members.where({ accountId: details.accountId });
  return saveMember(company, {
    id: former?.id ?? (members.find(id) ? randomUUID() : id),
    pastTerms: former?.pastTerms,
    status: 'active',
    onboarded: false,
    joinedAt: timestamp(company.clock),
    ...details,
  });
}

/** Also tells the areas, which may have to show the member out. */
export function saveMember(company: CompanyContext, changed: Member): Member {
  const { organizationId, events } = company;
  const wasActive = membersOf(company).find(changed.id)?.status === 'active';
  const hasLeft = wasActive && changed.status === 'removed';
  const member = membersOf(company).save(hasLeft ? endTerm(company, changed) : changed);
  if (hasLeft) passOnWhatIsLeft(company, member);
  events.emit('memberChanged', {
    organizationId,
    memberId: member.id,
    accountId: member.accountId,
  });
  return member;
}

function endTerm(company: CompanyContext, member: Member): Member {
  const term = { from: Date.parse(member.joinedAt), to: company.clock.now() };
  return {
    ...member,
    pastTerms: [...(member.pastTerms ?? []), term],
    formerName: accountsIn(company).get(member.accountId).name,
  };
}

/** As the system: whoever removed them did not choose who gets each of their tasks. */
function passOnWhatIsLeft(company: CompanyContext, former: Member): void {
  const system = { ...serviceContextOf(company), organizationId: company.organizationId };
  for (const area of company.areas) area.memberLeft?.(system, former);
}
