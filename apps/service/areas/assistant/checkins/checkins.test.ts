/*
 * Tests check-ins from the reading of a note to asking, reminders, team reports and project
 * drafts. Apart from the table of notes, each test starts a service with sample people, mostly
 * calls its routes as one of them, and moves its clock to let planned jobs run. Where the date
 * matters, system time is set only while the service starts; real timers come back afterwards, and
 * from then on the service's own clock is advanced.
 */
import { expect, test, vi } from 'vitest';
import type { AiAdminCalls } from '#contracts/assistant/ai-admin-calls.ts';
import type { AssistantCalls } from '#contracts/assistant/assistant-calls.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import { planCheckin } from '#service/areas/assistant/checkin-asking.ts';
import { addOwnTask } from '#service/areas/assistant/testing/own-task.ts';
import { holidaysOf } from '#service/areas/hr/schedules/schedules.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { postProjectUpdate, setTaskStatus } from '#service/areas/work/work-on-behalf.ts';
import { tasksOf, updatesOf } from '#service/areas/work/work-records.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { proposalFrom } from './answer-rules.ts';

const apiOf = async (service: TestService, who: SampleKey) =>
  (await service.signIn(who)).calls<AssistantCalls>();
/**
 * Counts one person's notifications of a kind. The sample may bring some along, so several tests
 * compare with an earlier count.
 */
const told = (service: TestService, who: SampleKey, kind: string) =>
  notificationsFor(service, samplePerson(who).accountId).filter((one) => one.kind === kind).length;

// Each row gives a note and the parts of the proposal it is about; fields that a row leaves out
// are not checked.
test.each([
  { note: '', lines: [], interpreted: true },
  {
    note: 'The floor plan needs a day more.',
    lines: [{ kind: 'comment', taskId: 'Floor plan' }],
    interpreted: true,
    // The manager reads no comments.
    summary: 'The floor plan needs a day more.',
  },
  // Neither a part of a word names a task, nor what two are called.
  { note: 'The flooring came. The report is late.', lines: [], interpreted: false },
  {
    note: 'Tomorrow I will call Omar.',
    lines: [{ name: 'Call Omar', dueOn: '2026-03-01' }],
    interpreted: true,
  },
  {
    note: 'Tomorrow I will not come.',
    lines: [],
    interpreted: false,
  },
  {
    note: 'Long day. I need to rest',
    lines: [{ name: 'Rest' }],
    interpreted: false,
    summary: 'Planned: Rest\nLong day.',
  },
])('the words "$note"', ({ note, ...proposal }) => {
  // "Floor" lies within "Floor plan" to show that the longer name wins, and "Report" stands twice
  // so that neither can be meant. The names serve as ids too.
  const names = ['Floor', 'Floor plan', 'Report', 'Report'];
  const tasks = names.map((name) => ({ id: name, name, project_id: null }));
  // No states are given, so every line comes from the note. The day is the last of February, which
  // takes "tomorrow" into the next month.
  expect(
    proposalFrom({ tasks: [], note }, { tasks, day: '2026-02-28', language: 'en' }),
  ).toMatchObject(proposal);
});

test('only the confirmed lines change tasks, each for itself, and the words stay private', async () => {
  const service = await startTestService();
  const add = (name: string, more = {}) => addOwnTask(service, 'employee', { name, ...more }).id;
  // C3 needs approval, so marking it done will be refused and it stays blocked.
  const ids = [add('A1'), add('B2'), add('C3', { status: 'blocked', approval_required: true })];
  const statuses = () => ids.map((id) => tasksOf(service).get(id).status);
  const api = await apiOf(service, 'employee');
  // The first task, A1, is reported blocked, the other two done.
  const tasks = ids.map((taskId, at) => ({
    taskId,
    state: at ? ('done' as const) : ('blocked' as const),
  }));
  const { version, proposal } = await api('POST ailune/checkins/today/answer')({
    tasks,
    note: 'Between us. A1 waits for glass.\nStuck on A1',
  });
  // The answer alone has changed nothing yet.
  expect(statuses()).toEqual(['open', 'open', 'blocked']);

  // Lines are skipped by their place in the proposal; here it is the one that would complete B2.
  const skip = [
    proposal?.lines.findIndex((line) => 'taskName' in line && line.taskName === 'B2') ?? -1,
  ];
  const confirm = (version: number) =>
    api('POST ailune/checkins/today/confirm')({ version, skip, summary: 'Stuck on A1' });
  // A confirmation must carry the version of the proposal it was given for.
  await expect(confirm(version - 1)).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  const { actions } = await confirm(version);
  // Three status lines and two comments make five, less the skipped one. Of the four left only C3
  // is refused; sorting puts the undefined codes last.
  expect(actions.map(({ code }) => code).sort()).toEqual([
    'APPROVAL_REQUIRED',
    ...Array(3).fill(undefined),
  ]);
  // A1 was changed, B2 skipped and C3 refused: one refusal does not hold back the other lines.
  expect(statuses()).toEqual(['blocked', 'open', 'blocked']);
  await expect(confirm(version)).rejects.toMatchObject({ code: 'CHECKIN_CLOSED' });

  const team = await (await apiOf(service, 'manager'))('GET ailune/checkins/team')();
  expect(team.blocked).toContainEqual(expect.objectContaining({ summary: 'Stuck on A1' }));
  // The manager gets the confirmed summary, but not the sentence that was left in the note.
  expect(JSON.stringify(team)).not.toContain('Between us');
  // The others became comments, which colleagues read.
  expect((await api('GET ailune/checkins/mine')()).days[0]?.note).toBe('Between us.');
  expect((await (await apiOf(service, 'sales'))('GET ailune/checkins/team')()).people).toEqual([]);
  // Long enough for both the daily and the weekly report to the manager, and each may come only
  // once.
  await service.clock.advance(7 * DAY_MS);
  expect(
    ['ailune_team_update', 'ailune_team_week'].map((kind) => told(service, 'manager', kind)),
  ).toEqual([1, 1]);
});

test('the manager is not told of a change that was refused', async () => {
  const service = await startTestService();
  const tasks = ['Seal', 'Sand'].map((name) => {
    // Only "Seal" needs approval, so of two tasks reported done one will be refused.
    const fields = { name, status: 'in_progress', approval_required: name === 'Seal' } as const;
    return { taskId: addOwnTask(service, 'employee', fields).id, state: 'done' as const };
  });
  const api = await apiOf(service, 'employee');
  const { version, proposal } = await api('POST ailune/checkins/today/answer')({ tasks, note: '' });
  const { summary = '' } = proposal ?? {};
  expect(summary).toBe('Done: Seal; Sand');
  const told = await api('POST ailune/checkins/today/confirm')({ version, skip: [], summary });
  // The proposed summary was sent back unchanged, yet what is kept names only the change that went
  // through.
  expect(told.summary).toBe('Done: Sand');
});

test('a drafted status is no better than the last one reported, and tells of no task called off', async () => {
  const service = await startTestService();
  const drafted = async () => {
    const drafts = await (await apiOf(service, 'manager'))('GET ailune/checkins/drafts')();
    return drafts.map(({ health, body }) => `${health}\n${body}`);
  };
  const working = 'Working on: Draw the reception desk';
  // The sample project has a blocked task, and its draft starts out as at risk.
  expect(await drafted()).toEqual([`at_risk\n${working}\nBlocked: Order marble samples`]);

  const manager = onBehalfOf(service, samplePerson('manager').accountId);
  if (!manager) throw new Error('The sample company has no manager.');
  // These are called directly and not through a route, so the test wraps both writes in a
  // transaction itself.
  await service.store.transaction(() => {
    const update = { health: 'off_track', body: 'No marble' } as const;
    postProjectUpdate(manager, sampleId('project marina'), update);
    setTaskStatus(manager, sampleId('task marble'), 'cancelled');
  });
  // With the marble task cancelled nothing is blocked any more, but the health stays at the one
  // last reported.
  expect(await drafted()).toEqual([`off_track\n${working}`]);
});

test('she asks on working days, comes back after a snooze, and an unanswered day is missed', async () => {
  // Late in the evening the snooze would last into another day.
  vi.setSystemTime(new Date().setUTCHours(9));
  const service = await startTestService();
  vi.useRealTimers();
  const api = await apiOf(service, 'finance');
  await api('POST ailune/checkins/today/snooze')();
  // The snooze lasts half an hour, after which the check-in is back to asked.
  await service.clock.advance(30 * MINUTE_MS);
  expect((await api('GET ailune/checkins/today')()).status).toBe('asked');
  // The second snooze is still accepted, but it is the last one.
  expect((await api('POST ailune/checkins/today/snooze')()).canSnooze).toBe(false);

  await service.clock.advance(7 * DAY_MS);
  // The test starts on whatever day it is run, so the number of askings within the week is a
  // range.
  expect(told(service, 'finance', 'ailune_checkin')).toBeOneOf([3, 4, 5]);
  const { days } = await (await apiOf(service, 'finance'))('GET ailune/checkins/mine')();
  expect(days.at(-1)?.status).toBe('missed');
});

test('another last call holds for today: for who has not answered, and for the managers', async () => {
  // Monday at noon in the company's zone.
  vi.setSystemTime('2027-01-04T08:00Z');
  const service = await startTestService();
  vi.useRealTimers();
  const settings = (await service.signIn('owner')).calls<AiAdminCalls>();
  // Reads the present rules and sends them back with only the last call changed. The two fields
  // taken out are not part of what is saved.
  const choose = async (lastCall: string) => {
    const {
      departmentOptions: _,
      members: __,
      ...rules
    } = await settings('GET ailune/checkins/settings')();
    await settings('PUT ailune/checkins/settings')({ ...rules, lastCall });
  };
  // Far enough ahead that both people can answer before it.
  await choose('17:00');
  const answering = await apiOf(service, 'employee');
  const { version } = await answering('POST ailune/checkins/today/answer')({
    tasks: [],
    note: 'x',
  });
  await answering('POST ailune/checkins/today/confirm')({ version, skip: [], summary: '' });
  // Sales answers but does not confirm, so this check-in stays open and is still due a reminder.
  await (await apiOf(service, 'sales'))('POST ailune/checkins/today/answer')({
    tasks: [],
    note: 'x',
  });
  const news = () => [
    told(service, 'sales', 'ailune_checkin_reminder'),
    told(service, 'manager', 'ailune_team_update'),
  ];
  const [reminders = 0, updates = 0] = news();
  // From noon the clock goes to 13:01, just past the new last call: one reminder, and one update
  // to the manager.
  await choose('13:00');
  await service.clock.advance(HOUR_MS + MINUTE_MS);
  expect(news()).toEqual([reminders + 1, updates + 1]);
  // A second last call on the same day reminds sales again, but the manager is not told twice.
  await choose('14:00');
  await service.clock.advance(HOUR_MS);
  expect(news()).toEqual([reminders + 2, updates + 1]);
  // Who has put it off hears nothing sooner, and it once.
  await (await apiOf(service, 'sales'))('POST ailune/checkins/today/snooze')();
  // It is 14:01 and the snooze runs for half an hour, so this last call falls within it. At 14:30
  // there is still nothing new.
  await choose('14:15');
  await service.clock.advance(29 * MINUTE_MS);
  expect(news()).toEqual([reminders + 2, updates + 1]);
  // By 15:30 the snooze has run out and has brought exactly one reminder.
  await service.clock.advance(HOUR_MS);
  expect(news()).toEqual([reminders + 3, updates + 1]);
});

test('after two closed weeks she asks again', async () => {
  vi.setSystemTime('2026-12-18T20:00Z');
  const service = await startTestService();
  vi.useRealTimers();
  // Sixteen days in a row, up to and including Sunday, 3 January.
  for (const day of daysFrom('2026-12-19', '2027-01-03'))
    holidaysOf(service).save({ id: day, day, name: 'Closed' });
  // The service planned its askings before these holidays were saved, so this person is planned
  // again.
  const finance = findEmployee(service, samplePerson('finance').accountId);
  if (finance) planCheckin(service, finance);
  const before = told(service, 'finance', 'ailune_checkin');
  // Ends as Monday, 4 January begins in the company's zone. The job has had to plan itself on
  // through every closed day without asking.
  await service.clock.advance(16 * DAY_MS);
  expect(told(service, 'finance', 'ailune_checkin')).toBe(before);
  // The first working day brings one question, and none for the days that were missed.
  await service.clock.advance(DAY_MS);
  expect(told(service, 'finance', 'ailune_checkin')).toBe(before + 1);
});

// A Sunday and the Monday after it, on either side of the weekend's end.
test.each([
  ['2027-01-03', true],
  ['2027-01-04', false],
])('on %s, a day off is %s', async (day, dayOff) => {
  vi.setSystemTime(`${day}T09:00Z`);
  const service = await startTestService();
  vi.useRealTimers();
  const api = await apiOf(service, 'finance');
  expect(await api('GET ailune/checkins/today')()).toMatchObject({ day, dayOff });
});

test('a draft is posted once, by the owner of its project alone', async () => {
  const service = await startTestService();
  const api = await apiOf(service, 'manager');
  const id =
    (await api('GET ailune/checkins/drafts')()).find(({ project }) => project.startsWith('Marina'))
      ?.id ?? '';
  const update = { health: 'off_track', body: 'Late marble' } as const;
  // Being the company's owner is not enough: the draft belongs to whoever owns the project.
  await expect(
    (await apiOf(service, 'owner'))('POST ailune/checkins/drafts/:id/post')(id, update),
  ).rejects.toMatchObject({
    status: 404,
  });
  await api('POST ailune/checkins/drafts/:id/post')(id, update);
  await expect(api('POST ailune/checkins/drafts/:id/post')(id, update)).rejects.toMatchObject({
    status: 404,
  });
  // Exactly one stored update shows that neither refused call had written anything.
  expect(updatesOf(service).count({ project_id: sampleId('project marina'), ...update })).toBe(1);
});
