/*
 * Runs the profile and department routes against a service filled with the sample staff. The tests
 * sign in as different sample people and check what is refused, what is stored and who sees which
 * fields. Versions matter throughout: sample records start at version 1, a refused change leaves
 * that version valid, and a successful one uses it up.
 */
import { expect, test } from 'vitest';
import { profilesOf } from '#service/areas/hr/staff.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { expectRefusal, startHrService } from './testing/hr-service.ts';

const MONDAY = '2026-06-01T08:00:00Z';
/**
 * The ids are made from the same text as in the sample staff, so a renamed sample department needs
 * its new name here too.
 */
const [STUDIO, SALES] = [sampleId('department Design Studio'), sampleId('department Sales')];

test('a profile keeps its private fields from colleagues, and makes no reporting loop', async () => {
  const { as } = await startHrService(MONDAY);
  const [hr, employee] = [await as('hr'), await as('employee')];
  const save = (version: number, managerUserId: string | null) =>
    hr('PATCH company/hr/people/:id')(samplePerson('owner').memberId, {
      version,
      managerUserId,
      jobTitle: 'Chair',
      departmentId: SALES,
      workLocation: '',
      employmentType: 'part_time',
    });
  // The employee reports to the manager and the manager to the owner, so this closes a loop of
  // three. The next line is the shortest loop, the owner under himself.
  await expectRefusal(save(1, samplePerson('employee').accountId), 'MANAGER_CYCLE');
  await expectRefusal(save(1, samplePerson('owner').accountId), 'MANAGER_CYCLE');
  await expectRefusal(save(1, 'a stranger'), 'VALIDATION_ERROR');
  // Version 1 still works here because the refused saves stored nothing; sending it again
  // afterwards is then a conflict.
  await save(1, null);
  await expectRefusal(save(1, null), 'VERSION_CONFLICT');

  const shared = { job_title: 'Chair', department_name: 'Sales' };
  type People = { people: readonly { name: string }[] };
  const ownerIn = ({ people }: People) =>
    people.find(({ name }) => name === samplePerson('owner').name);
  // The start date was not part of the save, so the sample value is still there: 700 days before 1
  // June 2026 is 1 July 2024.
  expect(ownerIn(await hr('GET company/hr/people')())).toMatchObject({
    ...shared,
    started_on: '2024-07-01',
    employee_number: 'E-0001',
  });
  const hidden = { employment_type: null, started_on: null, employee_number: null };
  expect(ownerIn(await employee('GET company/hr/people')())).toMatchObject({
    ...shared,
    ...hidden,
  });
});

test('two people who joined without an employee number get two', async () => {
  const { as, service } = await startHrService(MONDAY);
  const hr = await as('hr');
  const joined = [samplePerson('newcomer'), samplePerson('restricted')];
  for (const { accountId, memberId } of joined) {
    // The sample gives everybody a number, so it is taken away first. The update raises the
    // version, and the save below has to send the new one.
    const { version } = profilesOf(service).update(accountId, { employeeNumber: null });
    const nowhere = { departmentId: null, managerUserId: null, workLocation: '' };
    const job = {
      version,
      jobTitle: 'Visualiser',
      employmentType: 'full_time',
      ...nowhere,
    } as const;
    // Each save is awaited before the next, so the second number is chosen when the first is
    // already stored.
    await hr('PATCH company/hr/people/:id')(memberId, job);
  }
  const { people } = await hr('GET company/hr/people')();
  const numbers = people.map(({ employee_number }) => employee_number);
  // Two numbers left null would count once in the set and make it smaller than the list, as would
  // a number given twice.
  expect(new Set(numbers).size).toBe(people.length);
});

test('a department sits not inside itself, and stays while people are in it', async () => {
  const { as, service } = await startHrService(MONDAY);
  const change = (await as('hr'))('PATCH company/hr/departments/:id');
  const fields = { version: 1, name: 'Renamed', description: '', headUserId: null };
  await change(SALES, { ...fields, parentId: STUDIO });
  // Version 1 is right for both changes, since each department counts its own versions.
  await expectRefusal(change(STUDIO, { ...fields, parentId: SALES }), 'DEPARTMENT_CYCLE');
  const archive = `${COMPANY}/company/records/departments/${STUDIO}/archive`;
  // The refused change left the studio at version 1, so what stops the archive is its use: four
  // sample people belong to it.
  await expectRefusal((await service.signIn('owner')).post(archive, { version: 1 }), 'IN_USE');
});
