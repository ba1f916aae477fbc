/*
 * Joins a person's membership, account and job profile into one record, identified by the account.
 * The lists and the lookups build it the same way, with defaults where no profile was saved, so
 * readers can count on having one. On leaving, the first day is copied into the profile's history,
 * which has to happen before a new one overwrites it.
 */
import type { EmploymentType } from '#contracts/people/hr.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, findMember, type Member, membersOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredProfile {
  /** The account's. */
  id: string;
  jobTitle: string;
  departmentId: string | null;
  managerUserId: string | null;
  workLocation: string;
  employmentType: EmploymentType | null;
  startedOn: string | null;
  /** What that was each time that they left, oldest first. */
  formerStarts?: { startedOn: string | null; until: number }[];
  employeeNumber: string | null;
  version: number;
}

/** A member with their job profile. */
export interface Employee {
  userId: string;
  name: string;
  member: Member;
  profile: StoredProfile;
}

export const profilesOf = companyCollection<StoredProfile>('job-profiles');

/**
 * Stands in until a profile is saved; reading it stores nothing.
 */
const UNSAVED_PROFILE: Omit<StoredProfile, 'id'> = {
  jobTitle: '',
  departmentId: null,
  managerUserId: null,
  workLocation: '',
  employmentType: null,
  startedOn: null,
  employeeNumber: null,
  version: 0,
};

export function staffOf(company: CompanyContext): Employee[] {
  return activeMembers(company)
    .map((member) => employeeOf(company, member))
    .sort((one, other) => one.name.localeCompare(other.name));
}

/** With those who have left, whose past days count like anybody's. */
export function staffEver(company: CompanyContext): Employee[] {
  return membersOf(company)
    .all()
    .map((member) => employeeOf(company, member))
    .sort((one, other) => one.name.localeCompare(other.name));
}

/** Nothing for somebody who was removed. */
export function findEmployee(company: CompanyContext, userId: string | null): Employee | undefined {
  // A null id, such as that of a missing manager, gives undefined without a lookup.
  const member = userId ? findMember(company, userId) : undefined;
  return member && employeeOf(company, member);
}

/** When somebody leaves. */
export function keepFirstDay(company: CompanyContext, userId: string): void {
  const profile = profileOf(company, userId);
  const { startedOn, formerStarts = [] } = profile;
  // The present start stays in place as well; the copy only notes until when it held. Leaving
  // twice adds two entries, in order of time.
  const former = [...formerStarts, { startedOn, until: company.clock.now() }];
  profilesOf(company).save({ ...profile, formerStarts: former });
}

export function ownEmployee(caller: MemberContext): Employee {
  return employeeOf(caller, caller.member);
}

function employeeOf(company: CompanyContext, member: Member): Employee {
  const { id, name: ownName } = accountsIn(company).get(member.accountId);
  // A removed member goes by the name kept in the membership, if there is one. Everybody else, and
  // a removed member without such a name, goes by the account's.
  const name = (member.status === 'removed' && member.formerName) || ownName;
  return { userId: id, name, member, profile: profileOf(company, id) };
}

function profileOf(company: CompanyContext, id: string): StoredProfile {
  return profilesOf(company).find(id) ?? { id, ...UNSAVED_PROFILE };
}
