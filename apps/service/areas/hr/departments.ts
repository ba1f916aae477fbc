/*
 * Defines departments as a kind of company record, with the permissions and checks for creating
 * and archiving them, and offers two lookups: the departments in use, and the department and job
 * title of one account. Membership is not kept here but read from the staff profiles, which point
 * to a department by id.
 */
import { NewDepartment } from '#contracts/people/hr-calls.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { profilesOf, staffOf } from './staff.ts';

export interface StoredDepartment extends CompanyRecord {
  description?: string;
  head_user_id?: string | null;
  parent_id?: string | null;
}

export const departments = defineRecordKind<StoredDepartment>({
  collection: 'departments',
  noun: 'department',
  toRead: 'people.read',
  toArchive: 'people.delete',
  checkArchiving(company, { id }) {
    if (staffOf(company).some(({ profile }) => profile.departmentId === id)) {
      throw conflict('IN_USE', 'People still belong to this department.');
    }
  },
  creation: {
    permission: 'people.create',
    // The status comes after the parsed fields, so a new department starts out active whatever was
    // sent.
    fieldsFrom: (body) => ({ ...NewDepartment.parse(body), status: 'active' }),
  },
});

/** By id, without the archived ones. */
export function activeDepartments(company: CompanyContext): Map<string | null, StoredDepartment> {
  const active = departments.all(company).filter(({ status }) => status !== 'archived');
  return new Map(active.map((department) => [department.id, department]));
}

/** What directories show under somebody's name. */
export function jobOf(company: CompanyContext, accountId: string) {
  const profile = profilesOf(company).find(accountId);
  const department = profile?.departmentId ? departments.find(company, profile.departmentId) : null;
  // An empty job title is left undefined, as is the department of somebody without one.
  return { department: department?.name, position: profile?.jobTitle || undefined };
}
