/*
 * Tests the work area through its API, each time on a newly started service with the sample
 * company. Most tests sign in as one or more people, act through the short calls of workOf, and
 * then look at answers, at errors by their code, or at the kinds of news that somebody received.
 * Time moves when a test advances the service's clock, which is how reminders come due. A few
 * steps write to the store directly to set up a state. Versions matter throughout: a literal 1
 * means that nothing before it has raised the version.
 */
import { expect, test } from 'vitest';
import { addDays } from '#contracts/calendar-days.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { zonedLocalToIso } from '#contracts/time-zones.ts';
import { startHrService } from '#service/areas/hr/testing/hr-service.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { addTask } from '#service/areas/work/tasks/task-changes.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { Area } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { type WorkClient, workOf } from './testing/work-client.ts';
import { milestonesOf, projectsOf } from './work-records.ts';

const MARINA = sampleId('project marina');
const taskId = (key: string) => sampleId(`task ${key}`);
/**
 * Spread into the input of createTask. People are known by memberId here, while mentions and news
 * go by accountId.
 */
const assigned = (who: SampleKey) => ({
  assignee: { type: 'member' as const, memberId: samplePerson(who).memberId },
});

/**
 * Areas passed in are handed to the test service as well. The owner is signed in at once as `api`;
 * others sign in through `as` when a test needs them.
 */
async function startWork(...areas: Area[]) {
  const service = await startTestService(...areas);
  const as = async (who: SampleKey) => workOf(await service.signIn(who));
  // The kinds of news whose link ends in the record's id, the latest first. Expected lists
  // therefore read backwards in time.
  const newsOf = (who: SampleKey, { id }: { id: string }) =>
    notificationsFor(service, samplePerson(who).accountId)
      .filter(({ link }) => link?.endsWith(id))
      .map(({ kind }) => kind);
  return { service, as, newsOf, api: await as('owner') };
}

// Each row has a title, who tries, the expected code and the attempt. Every row starts its own
// service, so no attempt sees what another did.
test.each<[string, SampleKey, string, (api: WorkClient) => Promise<unknown>]>([
  [
    'completing what is blocked',
    'owner',
    'INVALID_TRANSITION',
    (api) => api.transition(taskId('marble'), 1, 'completed'),
  ],
  [
    'completing without the approval',
    'owner',
    'APPROVAL_REQUIRED',
    (api) => api.transition(taskId('joinery'), 1, 'completed'),
  ],
  [
    'a stale move',
    'owner',
    'VERSION_CONFLICT',
    (api) => api.transition(taskId('plants'), 0, 'completed'),
  ],
  [
    'a stale change',
    'owner',
    'VERSION_CONFLICT',
    (api) => api.updateTask(taskId('plants'), { version: 2, name: 'x' }),
  ],
  [
    'a day that no calendar has',
    'owner',
    'VALIDATION_ERROR',
    (api) => api.createTask({ name: 'x', dueOn: '2025-02-31' }),
  ],
  [
    'another project’s milestone',
    'owner',
    'VALIDATION_ERROR',
    (api) =>
      api.createTask({ name: 'x', projectId: MARINA, milestoneId: sampleId('milestone permit') }),
  ],
  [
    'a project that was archived meanwhile',
    'owner',
    'PROJECT_ARCHIVED',
    (api) => api.createTask({ name: 'x', projectId: sampleId('project fair') }),
  ],
  [
    'moving a subtask alone',
    'owner',
    'VALIDATION_ERROR',
    (api) => api.updateTask(taskId('cables'), { version: 1, projectId: null }),
  ],
  [
    'waiting for itself',
    'owner',
    'DEPENDENCY_CYCLE',
    (api) => api.addDependency(taskId('walk'), taskId('walk')),
  ],
  [
    'a long cycle',
    'owner',
    'DEPENDENCY_CYCLE',
    (api) => api.addDependency(taskId('moodboards'), taskId('walk')),
  ],
  [
    'waiting across projects',
    'owner',
    'DEPENDENCY_OUTSIDE_PROJECT',
    (api) => api.addDependency(taskId('walk'), taskId('menu')),
  ],
  [
    'a room that is not there',
    'owner',
    'VALIDATION_ERROR',
    (api) => api.updateProject(MARINA, { version: 1, roomId: 'cellar' }),
  ],
  [
    'archiving without the right',
    'employee',
    'FORBIDDEN',
    (api) => api.archiveTask(taskId('plants'), 1),
  ],
  ['the workload without the right', 'employee', 'FORBIDDEN', (api) => api.team()],
  [
    'a file above one’s clearance',
    'employee',
    'NOT_FOUND',
    (api) => api.attach(taskId('plants'), sampleId('file salaries')),
  ],
  [
    'a customer one may not see',
    'hr',
    'NOT_FOUND',
    (api) => api.createProject({ name: 'x', customerId: sampleId('customer rossi') }),
  ],
])('%s is refused', async (_, who, code, attempt) => {
  // The sign-in is awaited before the attempt is made, so what is expected to reject is the
  // attempted call itself.
  await expect(attempt(await (await startWork()).as(who))).rejects.toMatchObject({ code });
});

test('a task’s story reaches those concerned, each once, and a comment outdates no version', async () => {
  const { api, as, newsOf } = await startWork();
  const first = await api.createTask({ name: 'First', projectId: MARINA, ...assigned('employee') });
  const second = await api.createTask({ name: 'Second', projectId: MARINA, ...assigned('sales') });
  await api.addDependency(second.id, first.id);
  // The same dependency a second time neither fails nor counts twice: waiting_on stays at 1.
  await api.addDependency(second.id, first.id);
  expect(await api.task(second.id)).toMatchObject({ waiting_on: 1 });

  await (await as('manager')).comment(first.id, 'Yours', [samplePerson('employee').accountId]);
  // Uses the version from creation although a comment came in between. Had the comment raised it,
  // this would be refused as a conflict.
  await (await as('employee')).transition(first.id, first.version, 'completed');
  // A mention takes the place of the plain news of a comment, and whoever completes a task hears
  // nothing of it. The owner, who created the task, gets both the comment and the completion.
  expect(newsOf('employee', first)).toEqual(['task_mentioned', 'task_assigned']);
  expect(newsOf('owner', first)).toEqual(['task_completed', 'task_commented']);
  expect(newsOf('sales', second)).toEqual(['task_ready', 'task_assigned']);
  expect(await api.task(first.id)).toMatchObject({
    comments: [{ body: 'Yours', author: { name: 'Sarah Mitchell' } }],
    dependencies: { blocks: [{ task: { name: 'Second' } }] },
    activity: ['completed', 'commented', 'created'].map((verb) => ({ event_type: `task.${verb}` })),
  });
});

test('a task that moves takes along what it waits for there, and finds the rest when it is back', async () => {
  const { service, api } = await startWork();
  const add = (name: string, parentId?: string) =>
    api.createTask({ name, ...(parentId ? { parentId } : { projectId: MARINA }) });
  const [permit, hall, opening] = [await add('Permit'), await add('Hall'), await add('Opening')];
  // A subtask of Hall, so it has to go wherever Hall goes; it cannot be moved alone.
  const floor = await add('Floor', hall.id);
  // Hall waits for Permit and Floor, and Opening waits for Hall. That gives one dependency inside
  // the moving group and one on either side of it that crosses projects after the move.
  for (const [id, dependsOn] of [
    [hall.id, permit.id],
    [hall.id, floor.id],
    [opening.id, hall.id],
  ] as const)
    await api.addDependency(id, dependsOn);
  // If the project had no milestone, the default would be evaluated and fail the test here, not
  // later with an undefined id.
  const [{ id: milestoneId } = expect.unreachable()] = milestonesOf(service).where({
    project_id: MARINA,
  });
  // Version 1 still holds after two dependencies were added to Hall, so adding them does not count
  // as a change of version.
  await api.updateTask(hall.id, { version: 1, milestoneId });
  // Reads the version each time, because every move raises it. It asks for no milestone, on the
  // way back too.
  const moveTo = async (projectId: string) => {
    const { version } = await api.task(hall.id);
    await api.updateTask(hall.id, { version, projectId, milestoneId: null });
  };
  await moveTo(sampleId('project northlight'));
  // Floor came along and still counts. Permit stayed behind, so it is not shown, though the
  // dependency itself is kept.
  expect((await api.task(hall.id)).dependencies).toMatchObject({
    dependsOn: [{ task: { name: 'Floor' } }],
    blocks: [],
  });
  expect((await api.task(opening.id)).dependencies.dependsOn).toEqual([]);

  await moveTo(MARINA);
  // The milestone is back although the request said null: the task remembers the place it had in
  // its former project. Both outer dependencies count again as well.
  expect(await api.task(hall.id)).toMatchObject({
    milestone_id: milestoneId,
    dependencies: {
      dependsOn: [{ task: { name: 'Permit' } }, { task: { name: 'Floor' } }],
      blocks: [{ task: { name: 'Opening' } }],
    },
  });
});

test('tasks never wait for each other round one that was archived meanwhile', async () => {
  const { api } = await startWork();
  const add = (name: string) => api.createTask({ name, projectId: MARINA });
  const [first, second, third] = [await add('First'), await add('Second'), await add('Third')];
  // First waits for Second, and Second for Third. With Second archived, the chain is broken and
  // Third may be made to wait for First, which would close the circle once Second returns.
  await api.addDependency(first.id, second.id);
  await api.addDependency(second.id, third.id);
  await api.archiveTask(second.id, 1);
  await api.addDependency(third.id, first.id);
  // Archiving raised the version from 1 to 2.
  await api.restoreTask(second.id, 2);
  const waiting = [first, second, third].map(async ({ id }) => (await api.task(id)).waiting_on);
  // Second no longer waits for Third, while First waits for Second and Third for First. One link
  // had to go, or none of the three could ever begin.
  expect(await Promise.all(waiting)).toEqual([1, 0, 1]);
});

test('whoever is given a task, or loses it, sees so at once', async () => {
  const { service, api } = await startWork();
  const { id } = await api.createTask({ name: 'Lamps', ...assigned('manager') });
  const told: string[][] = [];
  // Listens from after the creation on, so the event of the first assignment is not in the list.
  service.events.on('chatChanged', ({ personIds }) => told.push(personIds));
  await api.unassign(id, samplePerson('manager').memberId);
  // Version 1 is still current after the unassigning. Renaming a task that nobody has tells
  // nobody, so the list keeps its single entry.
  await api.updateTask(id, { version: 1, name: 'Brass lamps' });
  expect(told).toEqual([[samplePerson('manager').accountId]]);
});

test('the day is the company’s, and what falls due is called out on its morning', async () => {
  const { api, service, newsOf } = await startWork();
  const dayIn = async (timezone: string) => {
    // Written to the company directly; the next answer has to take its day from the new time zone.
    await service.store.transaction(() =>
      companiesIn(service).update(SAMPLE_COMPANY_ID, { timezone }),
    );
    return (await api.project(MARINA)).day;
  };
  // Honolulu is at UTC-10 and Kiritimati at UTC+14. They are 24 hours apart, so at any moment the
  // clocks agree and the dates differ by exactly one day.
  const west = await dayIn('Pacific/Honolulu');
  const day = await dayIn('Pacific/Kiritimati');
  expect(day).toBe(addDays(west, 1));

  const plan = { name: 'Soon', dueOn: addDays(day, 1), ...assigned('owner') };
  const [late, postponed] = [await api.createTask(plan), await api.createTask(plan)];
  // Taking the due day away must cancel the reminder that was planned at creation.
  await api.updateTask(postponed.id, { version: 1, dueOn: null });
  // Four days cover both mornings, that of the due day and the one after, at whatever hour the
  // test begins.
  await service.clock.advance(4 * DAY_MS);
  // The overdue news is the later one and stands first. The postponed task has had none.
  expect([newsOf('owner', late), newsOf('owner', postponed)]).toEqual([
    ['task_overdue', 'task_due_soon'],
    [],
  ]);
  expect((await api.my(50)).overdue).toContainEqual(
    expect.objectContaining({ id: late.id, overdue: true }),
  );
});

test('who works far from the company finds their tasks under their own day', async () => {
  // Tuesday morning in Sydney, and still Monday for the company.
  const { service, giveSchedule } = await startHrService('2027-01-04T19:30Z');
  // 19:30 UTC on the 4th is 06:30 on the 5th in Sydney, which is at UTC+11 in January.
  await giveSchedule('employee', 'Australia/Sydney');
  const api = workOf(await service.signIn('employee'));
  const { id } = await api.createTask({
    name: 'Call',
    dueOn: '2027-01-05',
    ...assigned('employee'),
  });
  // A task due on the 5th is "today" for this person, although by the company's day it would still
  // be tomorrow's.
  const { day, today } = await api.my(50);
  expect(day).toBe('2027-01-05');
  expect(today).toContainEqual(expect.objectContaining({ id }));
});

// The figures are taken three times: before, with open work added, and after what is above it was
// called off. The last must equal the first.
test.each(['an archived project', 'a cancelled task'])(
  'open work below %s is late, planned and a load for nobody',
  async (above) => {
    const { api, service } = await startWork();
    const { day } = await api.my();
    const range = { from: addDays(day, -9), to: day };
    // Each entry is a different way of counting open work. From the team's items completed30 and
    // projects are left out, so that the load alone is compared.
    const figures = async () => ({
      overdue: (await api.reports(range)).tasks.overdue,
      blocked: (await api.reports(range)).tasks.blocked,
      ring: (await api.reports(range)).byStatus.blocked,
      listed: (await api.tasks({ scope: 'all', status: ['blocked'] })).total,
      planned: (await api.calendar(range)).tasks.length,
      unassigned: (await api.tasks({ scope: 'all', unassigned: true })).total,
      team: (await api.team()).items.map(({ completed30, projects, ...load }) => load),
    });
    const before = await figures();
    const isProject = above === 'an archived project';
    const { id: projectId } = await api.createProject({ name: 'Annex' });
    const house = await api.createTask({ name: 'House', projectId });
    // Below the project the tasks stand by themselves, next to House; in the other case they are
    // subtasks of House, which is then cancelled.
    const place = { projectId, parentId: isProject ? undefined : house.id };
    // One task three days late and one without a day, so that overdue and planned work are both
    // touched.
    for (const dueOn of [addDays(day, -3), undefined]) {
      const task = await api.createTask({
        name: 'Floor',
        ...place,
        dueOn,
        ...assigned('employee'),
      });
      // Goes to "blocked" by way of "in progress". The second step needs the version that the
      // first one returned.
      const { id, version } = await api.transition(task.id, task.version, 'in_progress');
      await api.transition(id, version, 'blocked');
    }
    // Shows that the added work does change the figures; without this, the equality further down
    // would prove nothing.
    expect(await figures()).not.toEqual(before);
    // Archived straight in the store, so just the project's status changes and its tasks keep
    // theirs.
    if (isProject)
      await service.store.transaction(() =>
        projectsOf(service).update(projectId, { status: 'archived' }),
      );
    else await api.transition(house.id, house.version, 'cancelled');
    expect(await figures()).toEqual(before);
    // The tasks are still found by a search, and each says what called it off: its project, or a
    // task above it.
    const { items } = await api.tasks({ q: 'Floor', projectId });
    const by = isProject ? 'project' : 'task';
    expect(items.map(({ calledOff }) => calledOff)).toEqual([by, by]);
  },
);

test('an archived project reminds nobody of its tasks, and an archived task is waited for no longer', async () => {
  const { api, as, service, newsOf } = await startWork();
  const plan = { projectId: MARINA, dueOn: addDays((await api.my()).day, 1) };
  const first = await api.createTask({ ...plan, name: 'First', ...assigned('owner') });
  const second = await api.createTask({ ...plan, name: 'Second', ...assigned('sales') });
  await api.addDependency(second.id, first.id);
  // First was unfinished, so archiving it releases Second, and that person is told it is ready.
  await api.archiveTask(first.id, first.version);
  expect(newsOf('sales', second)).toEqual(['task_ready', 'task_assigned']);
  await service.store.transaction(() => projectsOf(service).update(MARINA, { status: 'archived' }));
  // Both reminder mornings of Second pass. The news must be the same as before, since the job
  // finds the task called off when it runs.
  await service.clock.advance(4 * DAY_MS);
  expect(newsOf('sales', second)).toEqual(['task_ready', 'task_assigned']);
  expect((await (await as('sales')).my(50)).overdue).not.toContainEqual(
    expect.objectContaining({ id: second.id }),
  );
});

test('finished work that is tidied away tells nobody again that they can begin', async () => {
  const { api, newsOf } = await startWork();
  const first = await api.createTask({ name: 'First', projectId: MARINA });
  const second = await api.createTask({ name: 'Second', projectId: MARINA, ...assigned('sales') });
  await api.addDependency(second.id, first.id);
  // Completing already tells the assignee of Second that it is ready.
  const done = await api.transition(first.id, first.version, 'completed');
  // The version has risen with the completion, so the one that came back is used. A second
  // 'task_ready' would show up in the list below.
  await api.archiveTask(done.id, done.version);
  expect(newsOf('sales', second)).toEqual(['task_ready', 'task_assigned']);
});

test('a task that is opened again after its due morning is still called out as late', async () => {
  const { api, service, newsOf } = await startWork();
  const dueOn = addDays((await api.my()).day, 1);
  const task = await api.createTask({ name: 'Again', dueOn, ...assigned('owner') });
  // Finished before its due morning, so the 08:00 reminder of that day finds nothing to say.
  await api.transition(task.id, task.version, 'completed');
  const noon = zonedLocalToIso(
    `${dueOn}T12:00`,
    companiesIn(service).get(SAMPLE_COMPANY_ID).timezone,
  );
  // advance takes a span in milliseconds, hence the difference between noon on the due day and the
  // clock's present time.
  await service.clock.advance(Date.parse(noon ?? '') - service.clock.now());
  // At noon the first reminder time is past. Opening the task again has to plan the next one,
  // 08:00 on the day after.
  await api.transition(task.id, task.version + 1, 'open');
  await service.clock.advance(DAY_MS);
  // No 'task_due_soon': that morning passed while the task was completed.
  expect(newsOf('owner', task)).toEqual(['task_overdue']);
});

test('who leaves the company is taken off unfinished work, and stays named on the rest', async () => {
  const { api, service, newsOf } = await startWork();
  const [open, done] = [
    await api.createTask({ name: 'Open', ...assigned('employee') }),
    await api.createTask({ name: 'Done', ...assigned('employee') }),
  ];
  await api.transition(done.id, done.version, 'completed');
  // A subtask of the leaving person below a task that somebody else has: its parent's assignee is
  // the one to be told.
  const whole = await api.createTask({ name: 'Whole', ...assigned('sales') });
  const place = { parentId: whole.id, ...assigned('employee') };
  const part = await api.createTask({ name: 'Part', ...place });
  const finished = await api.createProject({ name: 'Finished' });
  await api.addMember(finished.id, samplePerson('employee').memberId);
  // Version 1 still holds after a member was added, so changes to the team leave the project's
  // version alone.
  await api.updateProject(finished.id, { version: 1, status: 'completed' });
  const owner = await service.signIn('owner');
  await owner.post(`${COMPANY}/members/${samplePerson('employee').memberId}/remove`, {});
  await service.clock.advance(0);
  const teamOf = async (id: string) =>
    (await api.project(id)).members.map(({ person }) => person.name);
  // Leaves the team of a project still under way, and stays on that of the completed one, where
  // the name is part of its record.
  expect(await teamOf(MARINA)).not.toContain('Yusuf Karim');
  expect(await teamOf(finished.id)).toContain('Yusuf Karim');
  expect((await api.task(open.id)).assignees).toEqual([]);
  // No list of unassigned tasks has it.
  expect(newsOf('sales', part)).toEqual(['taken_over']);
  expect((await api.task(done.id)).assignees).toMatchObject([{ name: 'Yusuf Karim' }]);

  // Opening it again makes it unfinished work, and then a person who has left can no longer be its
  // assignee. The project below follows the same rule.
  await api.transition(done.id, done.version + 1, 'open');
  expect((await api.task(done.id)).assignees).toEqual([]);
  await api.updateProject(finished.id, { version: 2, status: 'active' });
  expect(await teamOf(finished.id)).toEqual(['Layla Haddad']);
});

test('a cancelled task waits for no approval, and the latest completed ones lead their list', async () => {
  const { api, service } = await startWork();
  const owner = await service.signIn('owner');
  // The whole answer as text, so that the task's id can be looked for without knowing where in it
  // the id stands.
  const inbox = async () => JSON.stringify(await owner.get(`${COMPANY}/company/hr/approvals`));
  expect(await inbox()).toContain(taskId('joinery'));
  await api.transition(taskId('joinery'), 1, 'cancelled');
  expect(await inbox()).not.toContain(taskId('joinery'));

  // A day later than the completions of the sample, so that this one is the latest and has to come
  // first in the list.
  await service.clock.advance(DAY_MS);
  await api.transition(taskId('plants'), 1, 'completed');
  expect((await api.tasks({ status: ['completed'] })).items[0]?.id).toBe(taskId('plants'));
});

test('a refused task asks for its approval again once somebody has worked on it', async () => {
  const { api, service } = await startWork();
  const id = taskId('joinery');
  const owner = (await service.signIn('owner')).calls<HrCalls>();
  // The approval of this one task, or undefined while it asks for none.
  const waiting = async () =>
    (await owner('GET company/hr/approvals')()).approvals.find((one) => one.id === id);
  // Two kinds of work that reopen the question: a change to the task's own fields, which needs a
  // version, and an attached file, which does not.
  for (const work of [
    (version: number) => api.updateTask(id, { version, description: 'Lighter oak' }),
    () => api.attach(id, sampleId('file survey')),
  ]) {
    const { version } = await api.task(id);
    const refusal = { version, decision: 'rejected', reason: 'Too dark' } as const;
    await owner('POST company/approval-requests/:id/decision')(id, refusal);
    expect(await waiting()).toBeUndefined();
    // The refusal itself raised the version by one, so the change is made on top of that.
    await work(version + 1);
    expect(await waiting()).toBeDefined();
  }
});

test('a project takes a new owner, from its team too, and keeps the former one on it', async () => {
  const { api } = await startWork();
  const { id } = await api.createProject({ name: 'Annex' });
  const team = async () =>
    (await api.project(id)).members.map(({ role, person }) => [role, person.name]);
  // A project may be left without an owner; it then reports null instead of passing the role to
  // another member.
  await api.removeMember(id, samplePerson('owner').memberId);
  expect(await api.project(id)).toMatchObject({ owner: null });
  await api.addMember(id, samplePerson('employee').memberId);
  // Raises somebody who is already on the team, without listing them twice.
  await api.addMember(id, samplePerson('employee').memberId, 'owner');
  // A project has one owner: the former one becomes a plain member and is not removed.
  await api.addMember(id, samplePerson('owner').memberId, 'owner');
  // Adding the present owner as a plain member changes nothing, or the project would lose its
  // owner by it.
  await api.addMember(id, samplePerson('owner').memberId);
  expect(await team()).toEqual([
    ['owner', 'Layla Haddad'],
    ['member', 'Yusuf Karim'],
  ]);
});

test('a bulk change takes each task for itself, as it was shown', async () => {
  const { api } = await startWork();
  // One that is blocked, one that can be completed, and an id that does not exist. The two
  // failures must not hold up the one between them.
  const ids = [taskId('marble'), taskId('plants'), 'gone'];
  const { results } = await api.bulk({ ids, status: 'completed' });
  expect(results.map(({ ok }) => ok)).toEqual([false, true, false]);
  expect(await api.task(taskId('plants'))).toMatchObject({ status: 'completed', version: 2 });

  // The versions stand in the order of the ids. The first task is at 2 since the change above, so
  // 1 is outdated for it, while the second is still at 1 and is changed.
  const seen = { versions: [1, 1] };
  const shown = [taskId('plants'), taskId('desk')];
  const later = await api.bulk({ ids: shown, priority: 'low' }, { seen });
  expect(later.results.map(({ ok }) => ok)).toEqual([false, true]);
});

test('what was done stays in the reports, and leaves no milestone overdue', async () => {
  const { api } = await startWork();
  const { day } = await api.my();
  const done = async () => (await api.reports({ from: day, to: day })).tasks.completed_in_range;
  const { id: projectId } = await api.createProject({ name: 'Annex' });
  // Yesterday, so the milestone is late from the start, as long as a task below it is open.
  const dueOn = addDays(day, -1);
  const { id: milestoneId } = await api.createMilestone(projectId, { name: 'Walls', dueOn });
  const state = async () => (await api.project(projectId)).milestones[0]?.state;
  const task = await api.createTask({ name: 'Bricks', projectId, milestoneId });
  expect(await state()).toBe('overdue');
  const before = await done();
  await api.transition(task.id, task.version, 'completed');
  // With its one task completed the milestone is no longer overdue, yet it is not completed
  // either.
  expect(await state()).toBe('in_progress');
  // An archived task still counts as completed in the range, so tidying up does not lower a
  // report.
  await api.archiveTask(task.id, task.version + 1);
  expect(await done()).toBe(before + 1);
});

test('subtasks follow their task into another project, and into the archive', async () => {
  const { api } = await startWork();
  const projectId = sampleId('project showroom');
  const { version } = await api.updateTask(taskId('desk'), { version: 1, projectId });
  expect(await api.task(taskId('desk'))).toMatchObject({ milestone_id: null });
  // The moved task and its subtasks make up all four: archiving it below brings the total to 0.
  expect(await api.tasks({ projectId, includeSubtasks: true })).toMatchObject({ total: 4 });
  await api.archiveTask(taskId('desk'), version);
  expect(await api.tasks({ projectId, includeSubtasks: true })).toMatchObject({ total: 0 });
  // What it waited for has left the project and then been archived, so neither the count nor the
  // list of dependencies shows it.
  expect(await api.task(taskId('joinery'))).toMatchObject({
    waiting_on: 0,
    dependencies: { dependsOn: [] },
  });
});

test('an archived task comes back as it was, with the subtasks that went with it', async () => {
  const { api, as } = await startWork();
  const before = await api.task(taskId('desk'));
  const [first, second] = before.subtasks;
  if (!first || !second) throw new Error('The sample has no two subtasks here.');
  // Archived by itself before its parent. It therefore did not go with the parent, and must not
  // come back with it.
  await api.archiveTask(first.id, first.version);
  await api.archiveTask(before.id, before.version);

  const found = async () => (await api.tasks({ archived: true })).items.map(({ id }) => id);
  // The subtask is archived too, but is not offered while the task above it is in the archive.
  expect(await found()).toEqual([before.id]);
  expect(await api.task(before.id)).toMatchObject({ archived: true, status: before.status });
  const employee = await as('employee');
  // The list and the restoring are refused for want of the right. Asking for the task itself,
  // further down, gives "not found" instead and does not reveal that it exists.
  for (const attempt of [
    employee.tasks({ archived: true }),
    employee.restoreTask(before.id, before.version + 1),
  ]) {
    await expect(attempt).rejects.toMatchObject({ code: 'FORBIDDEN' });
  }
  await expect(employee.task(before.id)).rejects.toMatchObject({ code: 'NOT_FOUND' });
  // The version from before the archiving is outdated, because archiving raised it by one.
  const outdated = api.restoreTask(before.id, before.version);
  await expect(outdated).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });

  await api.restoreTask(before.id, before.version + 1);
  const restored = await api.task(before.id);
  expect(restored).toMatchObject({ status: before.status, due_on: before.due_on });
  expect(restored.archived).toBeUndefined();
  expect(restored.activity[0]).toMatchObject({ event_type: 'entity.restored' });
  // All subtasks return except the one that was archived on its own. That one can now be restored,
  // as its parent is back.
  expect(restored.subtasks).toEqual(before.subtasks.filter(({ id }) => id !== first.id));
  expect(await found()).toEqual([first.id]);

  // The parent moves while the subtask is still archived. Restored afterwards, the subtask has to
  // join it in the new project, without its old milestone.
  const projectId = sampleId('project showroom');
  await api.updateTask(before.id, { version: restored.version, projectId });
  await api.restoreTask(first.id, first.version + 1);
  const placed = { project_id: projectId, milestone_id: null };
  expect(await api.task(first.id)).toMatchObject(placed);
});

test('lists are scoped and paged, and every figure agrees with the list it leads to', async () => {
  const { api, as } = await startWork();
  // Of 108 tasks an offset of 100 leaves 8, while the total still tells of all of them.
  const lastPage = await api.tasks({ projectId: sampleId('project northlight'), offset: 100 });
  expect([lastPage.items.length, lastPage.total]).toEqual([8, 108]);
  const hr = await as('hr');
  const projectsIn = async (scope: 'mine' | 'team') =>
    new Set((await hr.tasks({ scope })).items.map((task) => task.project_id));
  expect(await projectsIn('team')).toEqual(
    new Set([sampleId('project oasis'), sampleId('project ufuq')]),
  );
  expect((await hr.tasks({ scope: 'mine' })).total).toBe(2);

  const { day, tasks } = await api.project(MARINA);
  // A year back, which has to reach all completed tasks of the sample, since the weeks are added
  // up and compared with the unlimited list.
  const report = await api.reports({ from: addDays(day, -365), to: day });
  const total = async (filter: Parameters<WorkClient['tasks']>[0]) =>
    (await api.tasks(filter)).total;
  expect(tasks.completed).toBe(await total({ projectId: MARINA, status: ['completed'] }));
  expect(report.tasks.overdue).toBe(await total({ scope: 'all', overdue: true }));
  expect(report.trend.reduce((sum, week) => sum + week.completed, 0)).toBe(
    await total({ status: ['completed'] }),
  );
});

test('a project computes its progress, milestones and room, and keeps back what one may not read', async () => {
  const { api, as, newsOf } = await startWork();
  const { id } = await api.createProject({ name: 'Annex' });
  const milestoneId = (await api.createMilestone(id, { name: 'Walls' })).id;
  expect(await api.project(id)).toMatchObject({
    progress: null,
    owner: { name: 'Layla Haddad' },
    milestones: [{ state: 'upcoming' }],
  });
  // One of each: the cancelled one drops out, leaving a total of 2 with 1 done, which is the
  // progress of 0.5 below.
  for (const status of ['completed', 'cancelled', 'in_progress'] as const) {
    const task = await api.createTask({ name: status, projectId: id, milestoneId });
    await api.transition(task.id, task.version, status);
  }
  await api.addMember(id, samplePerson('hr').memberId);
  await api.postUpdate(id, { health: 'at_risk', body: 'Rain' });
  // Still version 1: neither the milestone, the tasks, the new member nor the posted update has
  // raised it.
  await api.updateProject(id, { version: 1, worldId: SAMPLE_OFFICE_ID, roomId: 'library' });
  expect(await api.roomProject({ worldId: SAMPLE_OFFICE_ID, roomId: 'library' })).toMatchObject({
    project: { progress: 0.5, member_count: 2, last_update: { health: 'at_risk' } },
    milestones: [{ state: 'in_progress', tasks: { total: 2, done: 1 } }],
  });
  expect(newsOf('hr', { id })).toEqual(['project_member_added']);

  const employee = await as('employee');
  const fileNames = async (reader: WorkClient) =>
    (await reader.files(MARINA)).items.map(({ name }) => name);
  // The same project's files for two readers: the agreement is in the owner's list and missing
  // from the employee's.
  expect(await fileNames(api)).toContain('Marina Bay design agreement.pdf');
  expect(await fileNames(employee)).toEqual(['Lobby lighting plan.svg', 'Site survey.pdf']);
  // The customer is kept back as null instead of refusing the whole project, and the room is still
  // named.
  expect(await (await as('hr')).project(MARINA)).toMatchObject({
    customer: null,
    room: { roomName: 'Design studio' },
  });
});

test('finished projects leave the active ones their place in a list that is cut short', async () => {
  const { api } = await startWork();
  // Sorted by due day and cut at five, finished projects with early days could fill the list; all
  // five must be active.
  const { items } = await api.projects({ status: 'all', sort: 'due', limit: 5 });
  expect(items.map(({ status }) => status)).toEqual(Array(5).fill('active'));
});

test('a room lists no cancelled task as work to do', async () => {
  const { api } = await startWork();
  const { project, tasks } = await api.roomProject({
    worldId: SAMPLE_OFFICE_ID,
    roomId: 'design-studio',
  });
  // The project's total leaves cancelled tasks out, so it equals the length of the list when the
  // room does the same.
  expect(project).toMatchObject({ id: MARINA, tasks: { total: tasks.length } });
});

test('a goal is as far as the mean of what is measured below it', async () => {
  const { api } = await startWork();
  const goal = await api.createGoal({ name: 'Grow' });
  const progress = async () => (await api.goals()).items.find(({ id }) => id === goal.id)?.progress;
  const { id: objectiveId } = await api.createObjective({ goalId: goal.id, name: 'Sell' });
  // Nothing is measured yet, so progress is null and not 0.
  expect(await progress()).toBeNull();
  const measure = { objectiveId, name: 'Deals', target: 10, unit: 'count' };
  // 30 of 10 counts as 1, not 3. With the other result at 5 of 10, or 0.5, the mean is 0.75;
  // uncapped it would be 1.75.
  await api.createKeyResult({ ...measure, current: 30 });
  const { id } = await api.createKeyResult({ ...measure, current: 0 });
  await api.updateKeyResult(id, { version: 1, current: 5 });
  expect(await progress()).toBe(0.75);
  await api.archiveObjective(objectiveId, { version: 1 });
  // With its one objective archived the goal has nothing measured below it, and is back to null.
  expect(await progress()).toBeNull();
  await api.archiveGoal(goal.id, { version: 1 });
  // An archived goal can no longer be changed: it is refused as not found, even where the version
  // is not the point.
  const late = api.updateGoal(goal.id, { version: 1, name: 'Grow more', dueOn: null });
  await expect(late).rejects.toMatchObject({ code: 'NOT_FOUND' });
});

test('the calendar brings the first tasks without a day, and says how many there are', async () => {
  const { api, service } = await startWork();
  const { day } = await api.my();
  const before = await api.calendar({ from: day, to: day });
  // Written in one transaction directly through addTask, which spares 150 requests.
  await service.store.transaction(() => {
    for (let n = 1; n <= 150; n++) addTask(service, { name: `Someday ${n}` });
  });
  const { tasks, undated } = await api.calendar({ from: day, to: day });
  // The count covers all tasks without a day, though no more than 100 are sent. A count that was
  // absent before is taken as 0.
  expect(undated).toBe((before.undated ?? 0) + 150);
  expect(tasks.filter((task) => !task.due_on && !task.starts_on)).toHaveLength(100);
});

test('the calendar has what touches its days, and what other areas bring', async () => {
  // A small area made up for this test. It gives leave that fills exactly the range it is asked
  // for, so the answer shows that the range was passed on.
  const { api } = await startWork({
    name: 'holidays',
    calendarEvents: (_, { from, to }) => ({
      leave: [{ name: 'Hana', startsOn: from, endsOn: to }],
    }),
  });
  const day = addDays((await api.my()).day, 9);
  // A range of a single day: what is found need not begin or end on it, as long as it touches it.
  // Tasks come before milestones because they are spread first.
  const { tasks, milestones } = await api.calendar({ from: day, to: day, projectId: MARINA });
  expect([...tasks, ...milestones].map(({ id }) => id)).toEqual([
    taskId('joinery'),
    taskId('plants'),
    sampleId('milestone drawings'),
  ]);
  expect((await api.calendarEvents({ from: day, to: day })).leave).toContainEqual({
    name: 'Hana',
    startsOn: day,
    endsOn: day,
  });
});
