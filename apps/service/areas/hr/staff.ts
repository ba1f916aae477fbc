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
  const member = userId ? findMember(company, userId) : undefined;
  return member && employeeOf(company, member);
}

export function ownEmployee(caller: MemberContext): Employee {
  return employeeOf(caller, caller.member);
}

function employeeOf(company: CompanyContext, member: Member): Employee {
  const { id, name: ownName } = accountsIn(company).get(member.accountId);
  const name = (member.status === 'removed' && member.formerName) || ownName;
  const profile = profilesOf(company).find(id) ?? { id, ...UNSAVED_PROFILE };
  return { userId: id, name, member, profile };
}
