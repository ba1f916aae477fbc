/*
 * Serves the staff directory and the department list, and takes changes to one profile or one
 * department. A change first has its references checked, then the chain above it is walked for a
 * loop, and it is stored last, so a refused change is not saved. Profiles and departments share
 * that check and that walk. The two reads join staff with the active departments and give null for
 * a link that finds nobody or nothing.
 */
import type { Hono } from 'hono';
import type { Department, HrDirectory } from '#contracts/people/hr.ts';
import { HR_CALLS } from '#contracts/people/hr-calls.ts';
import { membersOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound } from '#service/frame/refusals.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { activeDepartments, departments } from './departments.ts';
import { nextEmployeeNumber } from './employee-numbers.ts';
import { keepingPastHours } from './past-hours.ts';
import { findEmployee, profilesOf, staffOf } from './staff.ts';

export function serveProfiles(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);

  serve('GET company/hr/people', requires('people.read'), (c) => directory(c.var));

  serve('PATCH company/hr/people/:id', requires('people.update'), (c, { id, input }) => {
    // The path carries a member id, while profiles and managers go by account id, so it is
    // translated first.
    const employee = findEmployee(c.var, membersOf(c.var).get(id).accountId);
    if (!employee) throw notFound();
    const { profile } = employee;
    // The stored start date stands in only when the field is left out of the input; a null that is
    // sent would go through as null.
    const { version, startedOn = profile.startedOn, ...changes } = input;
    // A profile without an employee number gets the next one on its first save here, and later
    // saves keep it.
    const employeeNumber = profile.employeeNumber ?? nextEmployeeNumber(c.var);
    const changed = revise(profile, version, { ...changes, startedOn, employeeNumber });
    checkReferences(c.var, changed.managerUserId, changed.departmentId);
    const managerOf = (userId: string) => profilesOf(c.var).find(userId)?.managerUserId;
    // The new manager is not stored yet, so the walk starts from the one asked for. If the
    // employee reports to the manager and the manager to the owner, putting the owner under the
    // employee walks employee, manager, owner and is refused. Naming oneself is caught before the
    // first step up.
    if (leadsTo(profile.id, changed.managerUserId, managerOf)) {
      throw conflict('MANAGER_CYCLE', 'This would make a reporting loop.');
    }
    // A move to another department can change which schedule the person follows, so the save runs
    // where hours before and after it are compared.
    keepingPastHours(c.var, () => profilesOf(c.var).save(changed));
    logAudit(c.var, 'profile.updated', `member:${id}`, employee.name);
    return { id };
  });

  serve('GET company/hr/departments', requires('people.read'), (c) => ({
    items: departmentList(c.var),
  }));

  serve('PATCH company/hr/departments/:id', requires('people.update'), (c, { id, input }) => {
    const { version, name, description, headUserId, parentId } = input;
    const active = activeDepartments(c.var);
    if (!active.has(id)) throw notFound();
    checkReferences(c.var, headUserId, parentId);
    // With Sales already inside Design Studio, putting Design Studio inside Sales starts at Sales,
    // steps up to Design Studio and is refused.
    if (leadsTo(id, parentId, (inner) => active.get(inner)?.parent_id)) {
      throw conflict('DEPARTMENT_CYCLE', 'A department cannot sit inside itself.');
    }
    const changes = { name, description, head_user_id: headUserId, parent_id: parentId };
    departments.change(c.var, { id, version }, 'updated', changes);
    return { id };
  });
}

function directory(caller: MemberContext): HrDirectory {
  // Without this right the employment type, start date and employee number go out as null; the
  // other fields are the same for everybody.
  const canManage = may(caller, 'people.update');
  // The key type admits null so that a profile without a manager can be looked up as it is and
  // finds nobody.
  const staff = new Map(staffOf(caller).map((one) => [one.userId as string | null, one]));
  const active = activeDepartments(caller);
  const people = [...staff.values()].map(({ userId, name, member, profile }) => {
    const department = active.get(profile.departmentId);
    const manager = staff.get(profile.managerUserId);
    return {
      member_id: member.id,
      user_id: userId,
      name,
      job_title: profile.jobTitle || null,
      department_id: department?.id ?? null,
      department_name: department?.name ?? null,
      manager_user_id: manager?.userId ?? null,
      manager_name: manager?.name ?? null,
      work_location: profile.workLocation || null,
      employment_type: canManage ? profile.employmentType : null,
      started_on: canManage ? profile.startedOn : null,
      employee_number: canManage ? profile.employeeNumber : null,
      version: profile.version,
    };
  });
  return { people, canManage };
}

function departmentList(company: CompanyContext): Department[] {
  const staff = staffOf(company);
  const active = activeDepartments(company);
  // Members are counted by their own department only, so people in a department further down do
  // not add to the one above.
  return [...active.values()].map(({ id, name, version, ...stored }) => {
    const head = staff.find(({ userId }) => userId === stored.head_user_id);
    return {
      id,
      name,
      description: stored.description || null,
      head_user_id: head?.userId ?? null,
      head_name: head?.name ?? null,
      parent_id: active.get(stored.parent_id ?? null)?.id ?? null,
      members: staff.filter(({ profile }) => profile.departmentId === id).length,
      version,
    };
  });
}

/**
 * Null means no link and passes. Anything else must be present staff or an active department.
 */
function checkReferences(company: CompanyContext, userId: string | null, unitId: string | null) {
  if (userId !== null && !findEmployee(company, userId)) throw invalid('This is no member.');
  if (unitId !== null && !activeDepartments(company).has(unitId)) {
    throw invalid('There is no such department.');
  }
}

/** Whether the way upwards from `start` passes `goal`. What is stored holds no loop, so it ends. */
function leadsTo(
  goal: string,
  start: string | null | undefined,
  above: (id: string) => string | null | undefined,
): boolean {
  let step = start;
  // A null start skips the loop and differs from any goal, so a record with nothing above it never
  // counts as a loop.
  while (step && step !== goal) step = above(step);
  return step === goal;
}
