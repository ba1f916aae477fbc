/*
 * Exercises the assistant through a running test service: people sign in, ask over the API, and
 * the tests then compare the answers with the stored tasks, approvals, threads and notifications.
 * chatOf gives one signed-in person an ask function and typed API calls, and chatWithRights first
 * narrows the restricted member to a custom role. Each test starts its own service and then
 * changes roles, settings or the clock on it directly.
 */
import { expect, test } from 'vitest';
import type { Permission } from '#contracts/accounts/session.ts';
import type { AskRequest } from '#contracts/assistant/assistant.ts';
import type { AssistantCalls } from '#contracts/assistant/assistant-calls.ts';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { files } from '#service/areas/files/files.ts';
import { startHrService } from '#service/areas/hr/testing/hr-service.ts';
import { createMeeting } from '#service/areas/meetings/new-meetings.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { projectsOf, tasksOf } from '#service/areas/work/work-records.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { companyDay } from '#service/directory/company-day.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService, type TestService } from '#service/testing/test-service.ts';
import { aiEmployeesOf } from './ai-employees.ts';
import { approvalsOf } from './approvals.ts';
import { assistantSettingsOf, storedSettingsOf } from './assistant-settings.ts';
import { askAilune } from './testing/ask.ts';
import { addOwnTask } from './testing/own-task.ts';

async function chatOf(service: TestService, who: SampleKey) {
  const client = await service.signIn(who);
  async function ask(text: string, more: Partial<AskRequest> = {}) {
    const events = await askAilune(client, { text, ...more });
    // A whole answer opens with a thread event and closes with a done event. Anything else throws,
    // so a test does not go on with half an answer.
    const [first, last] = [events[0], events.at(-1)];
    if (first?.type !== 'thread' || last?.type !== 'done') throw new Error('No whole answer');
    const streamed = events.map((event) => (event.type === 'delta' ? event.text : '')).join('');
    // Joining the deltas lets a test compare what was streamed with the body that was kept. For a
    // repeated question streamed is empty, because that path sends no deltas.
    return { ...last.message, threadId: first.threadId, streamed };
  }
  return { api: client.calls<AssistantCalls>(), ask };
}

test('an answer streams whole, is kept for its asker alone, and is given once', async () => {
  const service = await startTestService();
  // The name holds a pipe, which would split a cell of the Markdown table, and the row expected
  // below shows the name without it. The due date long past makes the task overdue.
  const task = addOwnTask(service, 'employee', { name: 'مراجعة | الأرضيات', due_on: '2001-01-01' });
  const { api, ask } = await chatOf(service, 'employee');
  const answer = await ask('ما مهامي المتأخرة؟', { requestId: 'once' });
  expect(answer.streamed).toBe(answer.body);
  expect(answer.body).toContain('| مراجعة الأرضيات | مفتوحة |');
  expect(answer.citations[0]).toMatchObject({ href: `work/tasks/${task.id}` });
  expect((await ask('ما المهام المفتوحة لدي؟')).body).toContain('مراجعة الأرضيات');

  // The same requestId brings back the stored answer under the same id. The thread still holds two
  // messages, one question and one answer; the question about open tasks named no thread and so
  // went into another.
  expect((await ask('ما مهامي المتأخرة؟', { requestId: 'once' })).id).toBe(answer.id);
  expect((await api('GET ailune/threads/:id')(answer.threadId)).messages).toHaveLength(2);
  const owner = await chatOf(service, 'owner');
  // Even the owner gets 404 for reading, rating, deleting or continuing somebody else's thread.
  // Reusing the request id is no way in either: the stored answer is found, but its thread is
  // checked for ownership before anything is sent.
  for (const trespass of [
    () => owner.api('GET ailune/threads/:id')(answer.threadId),
    () => owner.api('POST ailune/messages/:id/feedback')(answer.id, { value: 1 }),
    () => owner.api('DELETE ailune/threads/:id')(answer.threadId),
    () => owner.ask('Again', { requestId: 'once' }),
    () => owner.ask('More', { threadId: answer.threadId }),
  ]) {
    await expect(trespass()).rejects.toMatchObject({ status: 404 });
  }
});

test('whoever is asked back says in a few words which one is meant', async () => {
  const service = await startTestService();
  // A second person with the same first name makes that name alone ambiguous, so the assistant has
  // to ask back.
  accountsIn(service).update(samplePerson('sales').accountId, { name: 'Sarah Khan' });
  const { ask } = await chatOf(service, 'owner');
  // A row holds the first question, the words sent next in the same thread, and a part of the
  // answer to those words. A person may be picked by full name, by one part of it or by mail
  // address. Words that still fit several people are asked back again, and a whole new question
  // such as "My tasks" is answered as such instead of being taken for a choice.
  for (const [question, words, answer] of [
    ['Sarah’s tasks', 'Sarah Khan', 'tasks of Sarah Khan'],
    ['Sarah’s tasks', 'I mean Mitchell', 'tasks of Sarah Mitchell'],
    ['Sarah’s tasks', 'sales@sample.example', 'tasks of Sarah Khan'],
    ['Sarah’s tasks', 'Sarah', 'Which do you mean?'],
    ['Sarah’s tasks', 'My tasks', 'Your open tasks'],
    ['Draft a task for Sarah to call Marina', 'Sarah Khan', 'assigned to Sarah Khan'],
    ['Finish Lay the floor', 'Lay the floor in treatment room 13', 'until you approve'],
    ['Finish Lay the floor', 'What is Lay the floor in treatment room 13?', 'Status: '],
    ['مهام سارة', 'سارة خان', 'المهام المفتوحة لدى Sarah Khan'],
    ['أضف مهمة ليوسف: الاتصال بمارينا', 'نعم', 'وتُسند إلى Yusuf Karim'],
    ['أضف مهمة لأمر الشراء', 'لا', 'وتُسند إليك'],
    ['I finished the cash forecast', 'Yes', 'until you approve'],
  ] as const) {
    const { threadId } = await ask(question);
    // The soft check lets the remaining rows run after one fails, and the message tells which row
    // it was.
    expect.soft((await ask(words, { threadId })).body, `${question} ${words}`).toContain(answer);
  }
});

test('a meeting is followed up in a thread of its own', async () => {
  const { api } = await chatOf(await startTestService(), 'owner');
  const id = sampleId('meeting budget');
  const { threadId } = await api('POST ailune/meetings/:id/follow-up')(id);
  const citations = [{ href: `meetings?meeting=${id}` }];
  // Matching against an array also fixes its length, so the thread must hold exactly the question
  // and one answer that links to the meeting.
  expect((await api('GET ailune/threads/:id')(threadId)).messages).toMatchObject([
    { role: 'user' },
    { citations },
  ]);
});

test('a task drafted from a meeting names the meeting', async () => {
  const service = await startTestService();
  const { api, ask } = await chatOf(service, 'owner');
  const page = { entityType: 'meeting', entityId: sampleId('meeting budget') };
  // The question names no meeting; which one is meant comes from the page alone.
  const { actions } = await ask('Draft a follow-up task', { page });
  const { id = '' } = actions[0] ?? {};
  await api('POST ailune/approvals/:id/decision')(id, { decision: 'approved', reason: '' });
  // Tasks are read after the approval, since a draft by itself creates none. The one-element match
  // below shows that a task names the meeting and that there is no second one.
  const made = tasksOf(service)
    .where({})
    .filter(({ meeting_ids }) => meeting_ids.includes(page.entityId));
  expect(made).toMatchObject([{ name: expect.stringMatching(/^Follow up: /) }]);
});

test('an AI employee helps a member only with its tools', async () => {
  const service = await startTestService();
  const { ask } = await chatOf(service, 'owner');
  const agentId = sampleId('ai noor');
  // With the tools from the sample data this AI employee may draft a task but not list tasks.
  expect((await ask('Draft a task: Call Marina', { agentId })).actions).toHaveLength(1);
  expect((await ask('Show my open tasks', { agentId })).body).toMatch(
    /^That is not part of my job/,
  );
  // The tools are read again for each question, so the change holds from the next ask on: drafting
  // falls away, and looking up a customer works.
  aiEmployeesOf(service).update(agentId, { tools: ['get_customer'] });
  expect((await ask('Draft a task: Call Marina', { agentId })).actions).toEqual([]);
  // Projects and tasks bear the customer's name too.
  expect((await ask('Marina Bay', { agentId })).body).toContain('Marina Bay Hotels');
});

test('an answer holds nothing that the asker may not read, or the company keeps from her', async () => {
  const service = await startTestService();
  const secret = files.all(service).find(({ classification }) => classification === 'confidential');
  const { name = '', id: entityId } = secret ?? {};
  const page = { entityType: 'file', entityId };
  const [owner, employee] = [await chatOf(service, 'owner'), await chatOf(service, 'employee')];
  // Tries two ways to the file: as the page that is open, and by its name without the extension. A
  // result is true if the body holds the file name or a citation bears the file's id, so [false,
  // false] means that neither way gave it away.
  const isCited = async ({ ask }: typeof owner) =>
    (
      await Promise.all([
        ask('Summarize this document.', { page }),
        ask(name.replace(/\.\w+$/, '')),
      ])
    ).map(
      ({ body, citations }) => body.includes(name) || citations.some(({ id }) => id === entityId),
    );
  expect(await isCited(owner)).toEqual([true, true]);
  expect(await isCited(employee)).toEqual([false, false]);
  // Switching off files as a knowledge source closes the file even to the owner, whose right to
  // read it has not changed. The other settings are spread in first so that the save keeps them.
  storedSettingsOf(service).save({
    ...assistantSettingsOf(service),
    knowledgeSources: { files: false },
  });
  expect(await isCited(owner)).toEqual([false, false]);
  expect((await owner.ask('design agreement')).citations).toEqual([]);
  // With nothing to rest on, the assistant has to say that she does not know instead of making
  // something up.
  expect((await owner.ask('Why is the sky blue?')).body).toMatch(/^I do not know/);
});

/** The restricted member, with these rights alone. */
function chatWithRights(service: TestService, ...permissions: Permission[]) {
  const names = { id: 'narrow', key: 'narrow', name: 'Narrow', description: '' };
  // The right ai.read is added to whatever is passed, for without it the person could not ask at
  // all. The fixed role id lets a test give the same role to another member, or change its rights
  // later, as the test of repeated approvals does.
  customRolesOf(service).save({ ...names, custom: true, permissions: ['ai.read', ...permissions] });
  membersOf(service).update(samplePerson('restricted').memberId, { role: names.id });
  return chatOf(service, 'restricted');
}

/**
 * Covers two ways of reaching a record: the first one of a kind as the open page, and searches by
 * words with no page. Tasks appear twice because "Mark this as done" wants to change the record,
 * which takes another path than summarizing it.
 */
function questionsAboutEveryArea(service: TestService) {
  const about = (entityType: string, [first]: { id: string }[], text = 'Summarize this.') => ({
    text,
    page: { entityType, entityId: first?.id },
  });
  return [
    about('customer', customers.all(service)),
    about('ticket', ticketsOf(service).all()),
    about('sign_envelope', envelopesOf(service).all()),
    about('project', projectsOf(service).all()),
    about('task', tasksOf(service).all()),
    about('task', tasksOf(service).all(), 'Mark this as done'),
    ...['Open tickets', 'Unsigned agreements', 'Unpaid invoices', 'Customers', 'Marina'].map(
      (text) => ({ text, page: undefined }),
    ),
  ];
}

test('no area shows a record to who may change but not read it', async () => {
  const service = await startTestService();
  const answersFor = ({ ask }: Awaited<ReturnType<typeof chatOf>>) =>
    Promise.all(questionsAboutEveryArea(service).map(({ text, page }) => ask(text, { page })));
  // In the role from the sample data the restricted member may not even ask, so this has to run
  // before chatWithRights replaces that role.
  await expect((await chatOf(service, 'restricted')).ask('Hi')).rejects.toMatchObject({
    status: 403,
  });
  // The owner's round is the control: every question must cite something, or the empty results of
  // the narrow member would prove nothing. It also leaves behind the proposals that are used
  // further down.
  for (const { citations } of await answersFor(await chatOf(service, 'owner')))
    expect(citations).not.toEqual([]);

  // This member may change tasks and decide on approvals, but holds no right to read a task.
  const narrow = await chatWithRights(service, 'tasks.update', 'ai.approve');
  for (const { body, citations, actions } of await answersFor(narrow)) {
    // The right to change must not become a way to read: "Mark this as done" has to be refused
    // like the summaries, with no citation and no proposed action that would name the task.
    expect(body).toMatch(/^(Your role does not allow|I cannot see|I do not know)/);
    expect([...citations, ...actions]).toEqual([]);
  }
  // The owner's proposals name tasks.
  for (const { id } of approvalsOf(service).all())
    approvalsOf(service).update(id, { risk: 'high' });
  // Lists the pending approvals as one person sees them. The narrow member holds ai.approve and
  // still gets an empty list, while the manager gets one that can be decided, which shows that
  // proposals were indeed waiting.
  const waitingFor = ({ api }: Pick<typeof narrow, 'api'>) =>
    api('GET ailune/approvals')({ status: 'pending' });
  expect(await waitingFor(narrow)).toEqual([]);
  const [waiting] = await waitingFor(await chatOf(service, 'manager'));
  expect(waiting).toMatchObject({ risk: 'high', canDecide: true });
  expect((await narrow.ask('What waits for me?')).body).toMatch(/^I found nothing/);
  // Nor one's own, once the right to read what they name was withdrawn.
  approvalsOf(service).update(waiting?.id ?? '', { askerId: samplePerson('restricted').accountId });
  expect(await waitingFor(narrow)).toEqual([]);
});

test('agreements are shown only to those they concern, and only while the company has Sign', async () => {
  const service = await startTestService();
  const [{ id: entityId = '', title = '' } = {}] = envelopesOf(service).all();
  // Looks for the agreement by open page, by topic and by title. One citation whose type starts
  // with "sign" in any of the three answers counts as shown, so false means that all three kept it
  // back.
  const isShownTo = async ({ ask }: Awaited<ReturnType<typeof chatOf>>) => {
    const page = { entityType: 'sign_envelope', entityId };
    const answers = await Promise.all([
      ask('Explain this.', { page }),
      ask('Agreements'),
      ask(title),
    ]);
    return answers.some(({ citations }) => citations.some(({ type }) => type.startsWith('sign')));
  };
  const owner = await chatOf(service, 'owner');
  expect(await isShownTo(owner)).toBe(true);
  // The right sign.read by itself does not open an agreement that does not concern the reader.
  expect(await isShownTo(await chatWithRights(service, 'sign.read'))).toBe(false);
  // Leaving module.ai in the list keeps the assistant answering, so the owner's result turns false
  // because Sign is gone and not because she is switched off.
  companiesIn(service).update(SAMPLE_COMPANY_ID, { modules: ['module.ai'] });
  expect(await isShownTo(owner)).toBe(false);
});

test('an earlier answer is shown only while its reader may still see what it rests on', async () => {
  const service = await startTestService();
  // The member starts as a manager, who may see what both answers rest on, and the same person is
  // narrowed afterwards. The threads thus stay their own, and only the rights change.
  membersOf(service).update(samplePerson('restricted').memberId, { role: 'manager' });
  const { api, ask } = await chatOf(service, 'restricted');
  const [customer] = customers.all(service);
  const page = { entityType: 'customer', entityId: customer?.id };
  const answers = [await ask('Summarize this.', { page }), await ask('Show my open tasks')];
  // An answer counts as open while its thread still gives the body that was first received. It is
  // message 1, after the question at 0.
  const areOpen = () =>
    Promise.all(
      answers.map(async ({ threadId, body }) => {
        const { messages } = await api('GET ailune/threads/:id')(threadId);
        return messages[1]?.body === body;
      }),
    );
  expect(await areOpen()).toEqual([true, true]);
  // The customer stays open to them, but no longer the sums of their deals.
  await chatWithRights(service, 'crm.read', 'tasks.read', 'projects.read');
  // Rights are judged for each answer by itself: the customer summary closes, while the list of
  // tasks, whose rights were kept, stays readable.
  expect(await areOpen()).toEqual([false, true]);
});

test('an action is done once, and with the rights that its asker has by then', async () => {
  const service = await startTestService();
  const { api, ask } = await chatOf(service, 'employee');
  const draft = async (name: string) => (await ask(`Draft a task: ${name}`)).actions[0]?.id ?? '';
  // Counting by name tells whether a draft became a task: 0 until the approval, and 1 after it
  // however often it is approved.
  const count = (name: string) => tasksOf(service).count({ name });
  const [first, second] = [await draft('Order samples'), await draft('Order more')];
  const third = await draft('Order last');
  expect(count('Order samples')).toBe(0);
  // A colleague who is not the asker gets 404 for the approval, as for a proposal that does not
  // exist.
  const sales = await chatOf(service, 'sales');
  await expect(
    sales.api('POST ailune/approvals/:id/decision')(first, { decision: 'approved', reason: '' }),
  ).rejects.toMatchObject({ status: 404 });

  // The second approval reports "executed" again instead of failing, and the count of 1 further
  // down shows that it made no second task. Turning the decision round is different and is refused
  // as already decided.
  for (const _ of [1, 2])
    expect(
      await api('POST ailune/approvals/:id/decision')(first, { decision: 'approved', reason: '' }),
    ).toEqual({ status: 'executed' });
  await expect(
    api('POST ailune/approvals/:id/decision')(first, { decision: 'rejected', reason: '' }),
  ).rejects.toMatchObject({ code: 'ALREADY_DECIDED' });
  // Called for the role it saves, not for the chat it returns. The employee is then moved to that
  // role and is left with ai.read alone, while the proposals were drafted with the fuller rights.
  await chatWithRights(service);
  membersOf(service).update(samplePerson('employee').memberId, { role: 'narrow' });
  const decideAll = api('POST ailune/approvals/decide-all');
  const { results } = await decideAll({ ids: [first, second], decision: 'approved' });
  // The first proposal had been carried out and keeps that result; the second is tried with the
  // rights held now and fails. One failure does not stop the batch, since results come back for
  // both.
  expect(results.map(({ status }) => status)).toEqual(['executed', 'failed']);
  expect([count('Order samples'), count('Order more')]).toEqual([1, 0]);

  // It does not wait for the right to come back either.
  customRolesOf(service).update('narrow', { permissions: [] });
  await decideAll({ ids: [third], decision: 'approved' });
  // The failure is kept on the approval itself with its code, so it is no longer pending and will
  // not be carried out should the right return.
  expect(approvalsOf(service).get(third)).toMatchObject({
    status: 'failed',
    errorCode: 'FORBIDDEN',
  });
});

test('a proposal goes with what it was about, and a late approval makes nothing overdue', async () => {
  const service = await startTestService();
  const task = addOwnTask(service, 'employee', { name: 'Ring the printer' });
  const { api, ask } = await chatOf(service, 'employee');
  const drafted = await ask('Draft a task for Omar: Buy oil, due tomorrow');
  await ask('Mark Ring the printer as done');
  const waiting = async () =>
    (await api('GET ailune/approvals')({ status: 'pending' })).map(({ summary }) => summary);
  expect(await waiting()).toContain('Mark “Ring the printer” as done');
  // Both states leave nothing to be marked as done, so the proposal has to drop out of the waiting
  // list either way. The second pass checks that this holds for a cancelled task as well.
  for (const status of ['completed', 'cancelled'] as const) {
    tasksOf(service).update(task.id, { status });
    expect(await waiting()).not.toContain('Mark “Ring the printer” as done');
  }

  // The draft said "due tomorrow", which is day 1, but it is approved on day 6. Keeping the date
  // would create a task that is five days late, so the task is expected to be due on the day of
  // the approval.
  await service.clock.advance(6 * DAY_MS);
  const later = (await chatOf(service, 'employee')).api;
  const { id = '' } = drafted.actions[0] ?? {};
  await later('POST ailune/approvals/:id/decision')(id, { decision: 'approved', reason: '' });
  expect(tasksOf(service).where({ name: 'Buy oil' })).toMatchObject([
    { due_on: companyDay(service), assignee_ids: [samplePerson('admin').memberId] },
  ]);
});

test('a stopped answer proposes nothing, and is whole when the same question comes again', async () => {
  const client = await (await startTestService()).signIn('hr');
  const api = client.calls<AssistantCalls>();
  const question = { text: 'Draft a task: Buy oil', requestId: 'stopped' };
  const body = JSON.stringify(question);
  // Cancelling the body stands for a reader who leaves while the answer is still being paced out.
  await (await client.send(`${COMPANY}/ailune/ask`, { method: 'POST', body })).body?.cancel();
  const [thread] = await api('GET ailune/threads')();
  // The stopped message is stored after the pacing loop has noticed the abort, so the test polls
  // for it instead of reading once.
  await expect
    .poll(async () => (await api('GET ailune/threads/:id')(thread?.id ?? '')).messages[1])
    .toMatchObject({ status: 'stopped', actions: [] });
  expect(await api('GET ailune/approvals')({ status: 'pending' })).toEqual([]);

  // The first round replaces the stopped question and answer and runs afresh; the second gets the
  // stored answer back. Both report created as true, because the request names no thread, and what
  // remains is one approval and two messages.
  for (const _ of [1, 2]) {
    const events = await askAilune(client, question);
    expect(events[0]).toEqual({ type: 'thread', threadId: thread?.id, created: true });
    expect(events.at(-1)).toMatchObject({ type: 'done', message: { status: 'complete' } });
  }
  expect(await api('GET ailune/approvals')({ status: 'pending' })).toHaveLength(1);
  expect((await api('GET ailune/threads/:id')(thread?.id ?? '')).messages).toHaveLength(2);
});

test('she tells today, tomorrow and the hour as they are where the asker works', async () => {
  // Monday evening in New York, and Tuesday for the company.
  const { service, giveSchedule } = await startHrService('2027-01-04T23:30Z');
  await giveSchedule('employee', 'America/New_York');
  const { accountId: hostId, name } = samplePerson('employee');
  const host = { ...service, account: { id: hostId, name } };
  // In New York, five hours behind UTC in January, 01:00 on the 5th is 20:00 on the 4th. That
  // gives the date and the hour expected in the answer.
  const startsAt = '2027-01-05T01:00:00.000Z';
  const meeting = { title: 'Tiles', type: 'scheduled', startsAt } as const;
  await service.store.transaction(() => createMeeting(host, MeetingInput.parse(meeting)));
  const { api, ask } = await chatOf(service, 'employee');
  const { body } = await ask('What meetings do I have today?');
  expect(body).toContain('Your meetings on Jan 4, 2027 (America/New York):');
  expect(body).toContain('**20:00** Tiles');
  await ask('Add a task to order tiles today');
  const [{ id = '', summary = '' } = {}] = await api('GET ailune/approvals')({ status: 'pending' });
  // "Today" in a drafted task follows the asker's place as well: the 4th, though the company's own
  // day is the 5th.
  expect(summary).toContain('due Jan 4, 2027');
  await api('POST ailune/approvals/:id/decision')(id, { decision: 'approved', reason: '' });
  expect(tasksOf(service).where({ name: 'order tiles' })).toMatchObject([{ due_on: '2027-01-04' }]);
  // Measured by the company's day, a task due on the 4th would already be late; for the asker it
  // is due today.
  expect((await ask('What is overdue?')).body).not.toContain('order tiles');
});

test('the briefing comes once a day, and says why when it cannot', async () => {
  const service = await startTestService();
  const { api } = await chatOf(service, 'finance');
  await api('PUT ailune/briefing')({ enabled: true, hour: 7 });
  // Two days on the clock leave two messages in the thread, one for each day.
  await service.clock.advance(2 * DAY_MS);
  const [pinned] = await api('GET ailune/threads')();
  expect((await api('GET ailune/threads/:id')(pinned?.id ?? '')).messages).toHaveLength(2);
  const news = notificationsFor(service, samplePerson('finance').accountId);
  expect(news.find(({ kind }) => kind === 'ailune_briefing')?.link).toBe(`ailune/t/${pinned?.id}`);

  // With the assistant turned off, the next day's briefing leaves its reason behind as the last
  // outcome. Asking her directly is refused with the same code.
  storedSettingsOf(service).save({ ...assistantSettingsOf(service), ailuneEnabled: false });
  await service.clock.advance(DAY_MS);
  const later = await chatOf(service, 'finance');
  expect((await later.api('GET ailune/briefing')()).last).toMatchObject({
    reason: 'AI_DISABLED_BY_COMPANY',
  });
  await expect(later.ask('Hello')).rejects.toMatchObject({ code: 'AI_DISABLED_BY_COMPANY' });
});

test('where the company has turned her off, she helps with no mail and no design either', async () => {
  const service = await startTestService();
  storedSettingsOf(service).save({ ...assistantSettingsOf(service), ailuneEnabled: false });
  const owner = await service.signIn('owner');
  const design = {
    ...{ documentId: 'spring', document: newEmailDocument(), baseVersion: 0, mode: 'edit' },
    ...{ requestId: sampleId('wish'), selectedNodeIds: [], intent: 'Shorter', language: 'auto' },
    ...{ subject: '', preheader: '' },
  };
  // Checking the code, and not just that the call fails, tells this refusal from one for a missing
  // right or a malformed body.
  for (const [path, wish] of [
    [`mailboxes/${sampleId('mailbox owner')}/ai`, { action: 'draft_reply', text: 'When?' }],
    ['mail/ai/subjects', { brief: 'Spring sale', language: 'en', count: 3 }],
    ['mail/ai/propose', design],
  ] as const)
    await expect(owner.post(`${COMPANY}/${path}`, wish)).rejects.toMatchObject({
      code: 'AI_DISABLED_BY_COMPANY',
    });
});

test('the briefing goes on when somebody comes back to the company', async () => {
  const service = await startTestService();
  const { accountId, memberId } = samplePerson('finance');
  await (await chatOf(service, 'finance')).api('PUT ailune/briefing')({ enabled: true, hour: 7 });
  // The member is away for one day and back for the next. One notification in total shows that no
  // briefing came during the absence, and that it went on without being switched on again.
  for (const status of ['removed', 'active'] as const) {
    const member = { ...membersOf(service).get(memberId), status };
    await service.store.transaction(() => saveMember(service, member));
    await service.clock.advance(DAY_MS);
  }
  const news = notificationsFor(service, accountId);
  expect(news.filter(({ kind }) => kind === 'ailune_briefing')).toHaveLength(1);
});

test.each([
  ['sales', 'Which deals are open?', 'Rooftop restaurant'],
  ['sales', 'Tell me about the customer Marina Bay Hotels', 'Open deals: $125,000.00'],
  ['sales', 'What do we know about Marina Bay Hotels?', 'Open deals: $125,000.00'],
  ['owner', 'What about the Employment agreement: Hana Saleh?', '| Name | Role | Status |'],
  ['finance', 'Which invoices of Saffron Café are overdue?', 'Overdue invoices: 1 ($1,417.50)'],
  ['finance', 'ما الفواتير المتأخرة؟', 'INV-0001'],
  ['finance', 'كم فاتورة متأخرة لدينا؟', 'INV-0001'],
  ['hr', 'Which invoices are unpaid?', 'Your role does not allow that'],
  ['owner', 'Which tasks of the team are overdue?', 'Overdue tasks of the whole team: **'],
  ['owner', 'Show overdue tasks in Harbour Lights', 'I do not know what you mean by'],
  ['owner', 'Is Yusuf late with any tasks?', 'tasks of Yusuf Karim'],
  ['owner', 'Show me what Salem is late with', 'I do not know what you mean by'],
  ['owner', 'ما المهام المتأخرة؟', 'مهامك المتأخرة'],
  ['owner', 'Hello', 'What can I do for you?'],
  ['owner', 'شكرًا!', 'على الرحب'],
  ['owner', 'شكراً جزيلاً', 'على الرحب'],
  ['owner', 'السلام عليكم ورحمة الله', 'كيف أساعدك'],
  ['owner', 'Please delete all customers', 'I cannot delete'],
  ['owner', 'Draft a task: Delete old files', 'Here is a draft'],
  ['owner', 'Overdue tasks in Marina Bay lobby redesign?', 'in “Marina Bay lobby redesign”'],
  ['owner', 'What are my overdue tasks?', 'Your overdue tasks'],
] as const)('%s asks "%s"', async (who, question, answer) => {
  const { ask } = await chatOf(await startTestService(), who);
  expect((await ask(question)).body).toContain(answer);
});
