/*
 * Plays the support inbox from the outside: every test starts its own service, lets visitors
 * write, acts through the calls of signed-in sample people, and looks at what the desk then shows.
 * Time is moved by hand with `service.clock.advance`, which also lets scheduled work such as
 * delivery, hand-over and the end of a snooze take place. The amounts therefore matter: a delivery
 * takes steps of 600 ms, and a wait shorter or longer than that decides what a test sees. Where no
 * call reaches the state in question, a test changes or reads the records directly.
 */
import { expect, test } from 'vitest';
import type { AnalyticsCalls } from '#contracts/support/analytics-calls.ts';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { messageCursor } from '#rules/support/timeline-rules.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { localDay } from '#service/areas/support/analytics/averages.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf } from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { channelsOf, inboxesOf } from '#service/areas/support/setup-records.ts';
import { changeMany } from '#service/areas/support/ticket-desk/ticket-changes.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { ticketTitleFor } from './support-help.ts';

const ONE = 'support/conversations/:id';
const NOOR = sampleId('ai noor');
/**
 * The content is base64 of the text `plan`, which the mail test reads back at the end.
 */
const FILE = { name: 'plan.txt', mimeType: 'text/plain', contentBase64: btoa('plan') };
const idOf = (key: string) => supportId(`conversation ${key}`);

/**
 * Gives a test its service, two signed-in people and shortcuts. `as` signs in anybody else from
 * the sample people, and `detail` is the call for one conversation, still waiting for its id.
 */
async function startDesk() {
  const service = await startTestService();
  const as = async (key: SampleKey) =>
    (await service.signIn(key)).calls<
      ConversationCalls & AnalyticsCalls & SupportCalls & TicketCalls
    >();
  const [priya, owner] = [await as('support'), await as('owner')];
  // Lets a customer write, by default in the website's chat. The same handle means the same
  // person, so a second call without arguments continues the conversation; another channel or
  // handle starts elsewhere.
  const writes = (body: string, channel = 'web', handle = 'browser-dana') =>
    service.store.transaction(() =>
      receiveMessage(service, {
        channelId: supportId(`channel ${channel}`),
        from: { handle, displayName: 'Dana' },
        body,
      }),
    );
  // Notices of other areas are left out, so that counts and lists concern the support desk alone.
  const noticesOf = (key: SampleKey) =>
    notificationsFor(service, samplePerson(key).accountId)
      .map(({ kind }) => kind)
      .filter((kind) => kind.startsWith('support_'));
  return { service, as, priya, owner, writes, noticesOf, detail: priya(`GET ${ONE}`) };
}

// The `clientId` makes a reply repeatable: the second `c1` finds the first message before the
// reply window is asked about, while `c2` is new and meets the closed window.
test('a repeated reply is one message, also once its window has closed; it is delivered', async () => {
  const { service, priya, detail } = await startDesk();
  const id = idOf('marina');
  const reply = (clientId: string) => priya(`POST ${ONE}/reply`)(id, { body: 'At 6:30', clientId });
  const first = await reply('c1');
  expect(first.delivery?.status).toBe('queued');
  // One day does two things here: it carries the reply through its delivery steps and closes the
  // window.
  await service.clock.advance(DAY_MS);
  expect(await reply('c1')).toMatchObject({ id: first.id, delivery: { status: 'delivered' } });
  await refused(reply('c2'), 'WINDOW_CLOSED');
  expect((await detail(id)).abilities.templatesRequired).toBe(true);
});

// Two kinds of failure: the sample's failed message can be queued again and arrives, whereas mail
// to `bounce@…` is marked as not retryable.
test('a failed reply is retried, unless that cannot help', async () => {
  const { service, priya, writes, detail } = await startDesk();
  const retry = priya('POST support/messages/:id/retry');
  // Reads the conversation anew at each call, so the same expression shows the message before and
  // after the retry.
  const second = async () => (await detail(idOf('invoice'))).messages[1];
  await retry((await second())?.id ?? '');
  const { conversationId } = await writes('Hello', 'email', 'bounce@mail.example');
  const bounced = await priya(`POST ${ONE}/reply`)(conversationId, { body: 'Hi', clientId: 'c1' });
  // Queued to sent to delivered takes two steps of 600 ms, so 5000 ms is ample for the retried
  // message and for the bounce.
  await service.clock.advance(5000);
  expect((await second())?.delivery).toEqual({ status: 'delivered' });
  await refused(retry(bounced.id), 'NOT_RETRYABLE');
  // Who has read the question need not know that their answer failed.
  const { id, version } = (await detail(conversationId)).ticket ?? { id: '', version: 0 };
  const resolved = { version, status: 'resolved' } as const;
  await refused(priya('PATCH support/tickets/:id')(id, resolved, { seen: {} }), 'CUSTOMER_WROTE');
});

// The times make the first answer fail and the second pass. The first is written at 0 ms and due
// at 600; the channel is broken from 400 to 800, so it fails. The second is written at 400 and due
// at 1000, when the channel is connected again. The customer still waits since their first
// message.
test('a later answer does not stand in for one that did not arrive', async () => {
  const { service, priya, writes, detail } = await startDesk();
  const answer = async (body: string) => {
    const { conversationId: id, sentAt } = await writes(body);
    await priya(`POST ${ONE}/reply`)(id, { body: `To ${body}`, clientId: body });
    // Less than one delivery step, so the answer just written is still queued when this returns.
    await service.clock.advance(400);
    return { id, sentAt };
  };
  const { id, sentAt } = await answer('first');
  channelsOf(service).update(supportId('channel web'), { status: 'needs_attention' });
  await answer('second');
  channelsOf(service).update(supportId('channel web'), { status: 'connected' });
  await service.clock.advance(1000);
  expect((await detail(id)).conversation.waitingSince).toBe(sentAt);
});

// Walks one conversation through its owners: while the owner has it, an ordinary agent is refused
// taking, reading the draft and moving; once it is assigned to that agent, the same transfer
// succeeds.
test('the first agent gets it, and only they and managers move it or read its draft', async () => {
  const { as, priya, owner, writes, noticesOf, detail } = await startDesk();
  const { conversationId: id } = await writes('Hello');
  await owner(`POST ${ONE}/take`)(id);
  await refused(priya(`POST ${ONE}/take`)(id), 'ALREADY_ASSIGNED');
  await refused(priya(`GET ${ONE}/draft`)(id), 'FORBIDDEN');
  const move = { queueId: supportId('queue billing'), note: 'About money' };
  await refused(priya(`POST ${ONE}/transfer`)(id, move), 'FORBIDDEN');
  const assign = (key: SampleKey) =>
    owner(`POST ${ONE}/assign`)(id, { assigneeId: samplePerson(key).accountId });
  // An assignee must be somebody who may work at the desk; this sample person may not even open
  // the conversation, as the last line shows.
  await refused(assign('finance'), 'ASSIGNEE_NOT_PERMITTED');
  await assign('support');
  await priya(`POST ${ONE}/transfer`)(id, move);
  // The repeated transfer finds the conversation already in that queue and must not add its note
  // again, hence the single note below.
  await priya(`POST ${ONE}/transfer`)(id, move);
  expect((await detail(id)).messages.filter(({ kind }) => kind === 'note')).toHaveLength(1);
  // Sorted, because what matters is which notices came and not their order.
  expect(noticesOf('support').sort()).toEqual(['support_assigned', 'support_new']);
  expect(noticesOf('admin')).toHaveLength(1);
  await refused((await as('finance'))(`GET ${ONE}`)(id), 'FORBIDDEN');
});

// The same call by the same person is first refused and then accepted. Nothing but the minute in
// between differs, so a very recent take is protected while a deliberate takeover later is not
// prevented.
test('of two managers who press "Take" at once the later is told; to take over stays possible', async () => {
  const { service, as, owner, writes, detail } = await startDesk();
  const admin = await as('admin');
  const { conversationId: id } = await writes('Hello');
  await owner(`POST ${ONE}/take`)(id);
  await refused(admin(`POST ${ONE}/take`)(id), 'ALREADY_ASSIGNED');
  await service.clock.advance(MINUTE_MS);
  await admin(`POST ${ONE}/take`)(id);
  expect((await detail(id)).conversation.assignee?.name).toBe('Omar Farouk');
});

// Closes an inbox to an agent and checks the ways by which its conversations could still show:
// list, bell, analytics, ticket title, bulk change, reply, attachment, live stream and export.
// Whoever runs the desk keeps access without being a member.
test('an inbox with members is read by them and by who runs the desk', async () => {
  const { service, as, priya, owner, writes, detail } = await startDesk();
  const { conversationId: id } = await writes('Hello');
  // Replaces the whole member list. Called without keys it empties the list, which opens the inbox
  // to the agents again, as the end of this test shows.
  const readersAre = (...keys: SampleKey[]) =>
    service.store.transaction(() =>
      inboxesOf(service).update(supportId('inbox care'), {
        memberUserIds: keys.map((key) => samplePerson(key).accountId),
      }),
    );
  const listed = async () =>
    (await priya('GET support/inbox')({ view: 'all' })).items.some((one) => one.id === id);
  // Taken from the service's clock, not the machine's, since the messages are dated by that clock.
  const today = localDay(timestamp(service.clock));
  const counted = async () =>
    (await priya('GET support/analytics')({ from: today, to: today })).totals.newConversations;
  const isInBell = async () => {
    const { items } = await (await service.signIn('support')).get<{ items: { link: string }[] }>(
      `${COMPANY}/company/notifications`,
    );
    return items.some(({ link }) => link.endsWith(id));
  };
  // Counted while the agent may still read the inbox, so that the new conversation is included.
  const before = await counted();
  expect(await isInBell()).toBe(true);
  await readersAre('manager');
  expect([await listed(), await isInBell()]).toEqual([false, false]);
  // Just the direction is tested, since other conversations of the inbox may drop out along with
  // this one.
  expect(await counted()).toBeLessThan(before);
  // The refusal is `NOT_FOUND` and not `FORBIDDEN`, so it does not tell that such a conversation
  // exists.
  await refused(detail(id), 'NOT_FOUND');
  // Acts for the agent without an HTTP call, to test functions that take a member's context
  // directly.
  const [asker, { ticketId }] = [
    onBehalfOf(service, samplePerson('support').accountId),
    conversationsOf(service).get(id),
  ];
  expect(asker && ticketTitleFor(asker, ticketId)).toBeUndefined();
  // This also proves that `asker` exists, for an undefined one would satisfy the expectation
  // before it.
  expect(asker && changeMany(asker, [ticketId], { priority: 'low' })).toMatchObject([
    { ok: false, code: 'NOT_FOUND' },
  ]);
  await refused(priya(`POST ${ONE}/reply`)(id, { body: 'Hi', clientId: 'c' }), 'NOT_FOUND');
  const file = await owner(`POST ${ONE}/attachments`)(id, FILE);
  const agent = await service.signIn('support');
  expect((await agent.send(`${COMPANY}/support/attachments/${file.id}`)).status).toBe(404);
  expect((await owner(`GET ${ONE}`)(id)).conversation.id).toBe(id);
  expect((await (await as('manager'))(`GET ${ONE}`)(id)).conversation.id).toBe(id);
  // The stream has to be open before the customer writes, or it would miss the message.
  const bell = await agent.send(`${COMPANY}/support/stream?presence=0`);
  await writes('Anybody there?');
  // Logging out ends the stream; until then `bell.text()` would wait for more.
  await agent.post('product/auth/logout');
  const heard = await bell.text();
  expect(heard).toContain('support.changed');
  // The agent's page may learn that something changed, but gets no alert about a conversation it
  // cannot open.
  expect(heard).not.toContain('"alert"');

  // Now the membership is turned round: the manager is outside, and their export leaves the
  // conversation out but says that there is one.
  await readersAre('support');
  const { customer } = await owner(`GET ${ONE}`)(id);
  const path = `${COMPANY}/support/identities/${customer.identity.id}/export`;
  expect(await (await service.signIn('manager')).get(path)).toMatchObject({
    conversations: [],
    conversationsInClosedInboxes: 1,
  });
  await readersAre();
  expect(await listed()).toBe(true);
});

// The agent who took the conversation moves it into another inbox while the customer still waits
// for an answer, and the manager has to hear of it.
test('a waiting customer who is moved to another inbox still has somebody', async () => {
  const { service, priya, writes, noticesOf } = await startDesk();
  const { conversationId: id } = await writes('Hello');
  // A copy of the existing inbox under another id, with the same settings; `isDefault` is switched
  // off below so that there are not two defaults.
  const sales = { ...inboxesOf(service).get(supportId('inbox care')), id: 'sales' };
  await service.store.transaction(() => inboxesOf(service).save({ ...sales, isDefault: false }));
  await priya(`POST ${ONE}/take`)(id);
  // Counted after the take, so that the one extra notice can come from the transfer alone.
  const toldBefore = noticesOf('manager').length;
  await priya(`POST ${ONE}/transfer`)(id, { inboxId: 'sales' });
  expect(noticesOf('manager')).toHaveLength(toldBefore + 1);
});

// Each row changes one property of the AI Employee and names the refusal it must cause: not at
// work, no room for one more text conversation, or no queue to work in.
test.each([
  [{ employmentStatus: 'paused' as const }, 'AI_AGENT_OFFLINE'],
  [{ capacity: { text: 1, voice: 0 } }, 'AI_AGENT_AT_CAPACITY'],
  [{ queueIds: [] }, 'INVALID_ASSIGNEE'],
])('an AI Employee with %o is refused', async (change, code) => {
  const { service, owner } = await startDesk();
  aiEmployeesOf(service).update(NOOR, change);
  await refused(
    owner(`POST ${ONE}/assign`)(idOf('quote'), { assigneeId: NOOR, assigneeKind: 'ai_agent' }),
    code,
  );
});

// The AI Employee cannot answer this question and passes it on. Given it back, it passes it on
// again, and the second round must leave the same traces as the first.
test('an AI Employee hands over, and gets the conversation back', async () => {
  const { service, owner, writes, detail } = await startDesk();
  const today = localDay(timestamp(service.clock));
  // The two figures a hand-over must not improve: conversations answered by AI, and the median
  // time to a first response.
  const answered = async () => {
    const { answering, totals } = await owner('GET support/analytics')({ from: today, to: today });
    return [answering?.aiConversations, totals.firstResponseMedianMinutes];
  };
  const figures = await answered();
  const { conversationId: id } = await writes('And on Sunday?', 'web', 'browser-tom');
  // Waits for the hand-over and checks that a colleague has the conversation while the customer
  // still waits. It returns the first response time and the passing-on messages, so that two
  // rounds can be compared.
  async function handedOver() {
    await service.clock.advance(5000);
    const { conversation, ticket, messages } = await detail(id);
    const userId = samplePerson('support').accountId;
    expect(conversation).toMatchObject({ assignee: { userId }, aiState: 'handed_off' });
    expect(conversation.waitingSince).not.toBeNull();
    return [ticket?.sla.firstResponseAt, messages.filter(({ body }) => /I am pass/.test(body))];
  }
  const before = await handedOver();
  expect(await answered()).toEqual(figures);
  // The arguments follow the path, so the employee comes before the conversation.
  const back = await owner('POST ailune/employees/:employeeId/conversations/:id/return')(NOOR, id);
  expect(back).toMatchObject({ assignee: { id: NOOR }, aiState: 'active' });
  // Equal lists mean that the customer was not told a second time that they are being passed on.
  expect(await handedOver()).toEqual(before);
});

// The note is newer than the customer's question when the AI Employee gets the conversation. It
// must not be taken for an answer: the question is still replied to, and that reply ends the
// waiting.
test('a waiting customer who is given to an AI Employee gets their answer, whatever was noted', async () => {
  const { service, priya, owner, writes, detail } = await startDesk();
  const { conversationId: id } = await writes('What are your delivery times?');
  await priya(`POST ${ONE}/notes`)(id, { body: 'Noor can tell.', clientId: 'c-note-0001' });
  await owner(`POST ${ONE}/assign`)(id, { assigneeId: NOOR, assigneeKind: 'ai_agent' });
  await service.clock.advance(2000);
  const { messages, conversation } = await detail(id);
  expect(messages.at(-1)).toMatchObject({
    author: { agentId: NOOR },
    body: expect.stringMatching(/We deliver/),
  });
  expect(conversation).toMatchObject({ aiState: 'active', waitingSince: null });
});

// Two rules of time and order: a snooze is cleared from the record when its moment comes, and two
// pages put together equal the unpaged list.
test('a snooze ends by the clock; pages of messages meet without gap', async () => {
  const { service, priya, detail } = await startDesk();
  const id = idOf('marina');
  await priya(`POST ${ONE}/snooze`)(id, { until: timestamp(service.clock, HOUR_MS) });
  await service.clock.advance(HOUR_MS);
  // Looks at the stored field itself, because the inbox list ignores a snooze that has passed even
  // if it is still noted there.
  expect(conversationsOf(service).get(id).snoozedUntil).toBeNull();

  const last = await detail(id, { limit: 3 });
  // The cursor is that of the oldest message on the last page, so this page must end just before
  // it: a gap or a repeated message would break the comparison below.
  const first = await detail(id, { before: last.messages.map(messageCursor)[0] });
  expect([last.hasEarlier, first.hasEarlier]).toEqual([true, false]);
  expect([...first.messages, ...last.messages]).toEqual((await detail(id)).messages);
});

// A name and a claimed type are both checked, the latter against the content: the text `plan` is
// no PNG image.
test('files stay in their conversation, and are what they claim', async () => {
  const { priya } = await startDesk();
  const upload = (file: typeof FILE) => priya(`POST ${ONE}/attachments`)(idOf('quote'), file);
  await refused(upload({ ...FILE, name: 'plan.exe' }), 'FILE_TYPE_REJECTED');
  await refused(upload({ ...FILE, mimeType: 'image/png' }), 'FILE_CONTENT_MISMATCH');
  const reply = { body: 'Here', clientId: 'c1', attachmentIds: [(await upload(FILE)).id] };
  // The file was uploaded to `quote`, so a reply in `leak` may not refer to it.
  await refused(priya(`POST ${ONE}/reply`)(idOf('leak'), reply), 'INVALID_REFERENCE');
  // The file is foreign to this conversation as well, but `sendReply` asks first whether the
  // channel takes attachments, which decides the code.
  await refused(priya(`POST ${ONE}/reply`)(idOf('chair'), reply), 'ATTACHMENTS_UNSUPPORTED');
});

// One person wrote by mail and by chat; after the merge both conversations belong to the mail
// identity, and export and erasure through it have to reach both.
test('a merged person is exported without notes, and erased on every channel', async () => {
  const { service, priya, owner, writes, noticesOf, detail } = await startDesk();
  const mail = (await writes('My secret', 'email', 'dana@mail.example')).conversationId;
  const chat = (await writes('Hello')).conversationId;
  const identityOf = async (id: string) => (await detail(id)).customer.identity.id;
  const dana = await identityOf(mail);
  await owner('POST support/identities/:id/merge')(await identityOf(chat), {
    targetIdentityId: dana,
  });
  // The chat's handle still leads to the same conversation after the merge.
  expect((await writes('Again')).conversationId).toBe(chat);
  const file = await priya(`POST ${ONE}/attachments`)(chat, FILE);
  await priya(`POST ${ONE}/notes`)(chat, {
    body: 'Ours',
    clientId: 'c1',
    attachmentIds: [file.id],
  });

  const client = await service.signIn('owner');
  const exported = await (await client.send(`${COMPANY}/support/identities/${dana}/export`)).text();
  // The pattern looks for the note's text `Ours` as well, so its absence from the matches is what
  // proves that notes are not exported.
  expect(exported.match(/My secret|Again|Ours/g)).toEqual(['My secret', 'My secret', 'Again']);

  await refused(priya('POST support/identities/:id/erase')(dana, { reason: 'Asked' }), 'FORBIDDEN');
  await owner('POST support/identities/:id/erase')(dana, { reason: 'Asked' });
  // Covers the name, the message and the name of the attached file, in any case, in both
  // conversations.
  expect(JSON.stringify([await detail(mail), await detail(chat)])).not.toMatch(
    /dana|secret|plan\./i,
  );
  expect((await client.send(`${COMPANY}/support/attachments/${file.id}`)).status).toBe(404);
  // The notices about these conversations are gone too.
  expect(noticesOf('manager')).toEqual([]);
});

// Follows one mail to its recipient, with link list and attachment, and then a second one written
// by an AI Employee.
test('a reply by mail reaches the outbox once, and a note never', async () => {
  const { service, priya, writes } = await startDesk();
  const { conversationId: id } = await writes('Hello', 'email', 'dana@client.example');
  await priya(`POST ${ONE}/notes`)(id, { body: 'Be brief', clientId: 'c-note-0001' });
  await priya(`POST ${ONE}/reply`)(id, {
    body: 'Good morning',
    clientId: 'c-reply-0001',
    attachmentIds: [(await priya(`POST ${ONE}/attachments`)(id, FILE)).id],
    content: { kind: 'links', items: [{ label: 'Map', url: 'https://map.example/?a=1&b=2' }] },
  });
  await service.clock.advance(HOUR_MS);
  const mailsToDana = () => outboxIn(service).filter(({ to }) => to === 'dana@client.example');
  const mails = mailsToDana();
  // `toMatchObject` also compares the length of arrays, so this proves that there is one mail and
  // none for the note. In the HTML the `&` of the link is escaped, in the text it is not.
  expect(mails).toMatchObject([
    {
      subject: 'Re: Hello',
      text: 'Good morning\n\n• Map: https://map.example/?a=1&b=2',
      html: expect.stringContaining('href="https://map.example/?a=1&amp;b=2"'),
      replyTo: 'care@sample.example',
      attachments: [{ name: 'plan.txt' }],
    },
  ]);
  // The customer has no account: the link from the mail must work for a visitor who is not signed
  // in.
  const file = await service.visitor().send(mails[0]?.attachments?.[0]?.url ?? '');
  expect(await file.text()).toBe('plan');

  const author = { kind: 'ai_agent', name: 'Noor', userId: null, agentId: NOOR } as const;
  // Writes as the AI Employee by replacing the author in the context, as no call of a signed-in
  // person could do it.
  await service.store.transaction(() => addMessage({ ...service, author }, id, { body: 'Hi' }));
  await service.clock.advance(HOUR_MS);
  // The newest mail comes first. The signature is added for an AI author; the agent's mail above
  // has none.
  expect(mailsToDana()[0]?.text).toBe('Hi\n\n— Noor · AI');
});
