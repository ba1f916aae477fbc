/*
 * Tests the support desk from both sides: agents call it over signed-in sessions, while customers
 * and visitors act through the service's own functions. `startDesk` gives most tests one agent,
 * one customer named Dana and a way to read her row in the search. Time passes only where a test
 * advances the clock. The streams are read as a whole after a logout has ended them, so the events
 * have to be sent before that.
 */
import { expect, test } from 'vitest';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import {
  findVisitorDraft,
  messagesForCustomer,
  receiveMessage,
  visitorTypes,
} from './customer/customer-messages.ts';
import { visitorArrives, visitorLeaves, visitorOpensPage } from './customer/customer-visits.ts';
import { conversationsOf, ticketsOf } from './desk-records.ts';
import { addMessage } from './new-messages.ts';
import { supportId } from './sample/sample-setup.ts';
import { changeTicket } from './tickets.ts';

// Either change alone must be enough: another role for a member who stays, or removal with the
// role kept.
test.each([{ role: 'finance' }, { status: 'removed' as const }])(
  'the heartbeat repeats the choice until the member gets %o',
  async (change) => {
    const service = await startTestService();
    const agent = await service.signIn('support');
    const beat = () => agent.post(`${COMPANY}/support/agents/me/heartbeat`);
    // Nobody is online by signing in; the status has to be chosen first.
    expect(await beat()).toEqual({ status: 'offline', chosenStatus: 'offline' });
    await agent.post(`${COMPANY}/support/agents/me`, { status: 'online' });
    expect(await beat()).toEqual({ status: 'online', chosenStatus: 'online' });

    // Saved straight to the members while the session lives on, so the next beat can be refused
    // only if the rights are looked up anew.
    saveMember(service, { ...membersOf(service).get(samplePerson('support').memberId), ...change });
    await expect(beat()).rejects.toMatchObject({ status: 403 });
  },
);

test('the stream tells of its own company, and ends with the session', async () => {
  const service = await startTestService();
  const agent = await service.signIn('support');
  const stream = await agent.send(`${COMPANY}/support/stream`);
  // Emits inside a transaction, as a real change would, with the company given by the caller.
  const announce = (organizationId: string, conversationId: string) =>
    service.store.transaction(() =>
      service.events.emit('supportChanged', {
        organizationId,
        change: { conversationId, reason: 'status' },
      }),
    );
  await announce('another company', 'theirs');
  // Sent after the other company's event, so a stream that let both through would give "theirs"
  // before "ours".
  await announce(service.organizationId, 'ours');
  await agent.post('product/auth/logout');
  await announce(service.organizationId, 'late');
  // `text()` resolves once the stream has closed, so this line also waits for the logout to have
  // ended it. The match lists the words in the order they came.
  expect((await stream.text()).match(/theirs|ours|late/g)).toEqual(['ours']);
});

const FROM = { handle: 'browser-1', displayName: 'Dana' };
const WEB = supportId('channel web');

async function startDesk() {
  const service = await startTestService();
  const agent = await service.signIn('support');
  const call = agent.calls<SupportCalls>();
  // Giving the same `clientId` again stands for a browser that repeats a message; leaving it out
  // makes a new one.
  const writes = (body: string, clientId?: string) =>
    service.store.transaction(() =>
      receiveMessage(service, { channelId: WEB, from: FROM, body, clientId }),
    );
  // Found by the display name and read anew at each call, so that it shows the state after the
  // latest step.
  const row = async () => (await call('GET support/search')({ q: 'dana' }))[0];
  return { service, agent, call, writes, row };
}

test('a customer’s messages make one conversation, which waits, is answered and reopens', async () => {
  const { service, writes, row } = await startDesk();
  const { conversationId, sentAt } = await writes('Hello', 'c1');
  await service.clock.advance(1000);
  // The same text and `clientId` a second later must add nothing. Of three sendings two count, and
  // the wait still starts with the first.
  await writes('Hello', 'c1');
  await writes('Anybody there?');
  const queue = { id: supportId('queue general') };
  expect(await row()).toMatchObject({ status: 'new', unread: 2, waitingSince: sentAt, queue });

  const priya = sampleActor(service, 'support', { daysAgo: 0 });
  const ticket = () =>
    ticketsOf(service).get(conversationsOf(service).get(conversationId).ticketId);
  // A note becomes the last message, but the customer goes on waiting and does not get to read it.
  addMessage(priya, conversationId, { kind: 'note', body: 'Secret' });
  expect(await row()).toMatchObject({ waitingSince: sentAt, lastMessageDirection: 'internal' });
  // An answer ends the wait and clears the unread count, though nobody opened the conversation.
  addMessage(priya, conversationId, { body: 'Here I am' });
  expect(await row()).toMatchObject({ status: 'open', unread: 0, waitingSince: null });
  const seen = messagesForCustomer(service, conversationId).map(({ body }) => body);
  expect(seen).toEqual(['Hello', 'Anybody there?', 'Here I am']);

  changeTicket(priya, ticket(), { status: 'closed' });
  expect(await row()).toMatchObject({ status: 'closed' });
  // Writing to a closed ticket opens the same one again: the conversation keeps its id and
  // `closedAt` is cleared.
  await writes('One more thing');
  expect(await row()).toMatchObject({ id: conversationId, status: 'open', unread: 1 });
  expect(ticket()).toMatchObject({ status: 'open', reopenedCount: 1, closedAt: null });
});

test('the bell’s stream carries alerts only, and a draft runs out', async () => {
  const { service, agent, writes } = await startDesk();
  // Both are opened by one agent and hear the same events, so they differ only by `presence=0`.
  const streams = [
    await agent.send(`${COMPANY}/support/stream`),
    await agent.send(`${COMPANY}/support/stream?presence=0`),
  ];
  const { conversationId } = await writes('Hello');
  await service.store.transaction(() => visitorTypes(service, conversationId, 'I wond'));
  expect(findVisitorDraft(service, conversationId)?.body).toBe('I wond');
  // Ten seconds without further typing are enough for the draft to be gone.
  await service.clock.advance(10_000);
  expect(findVisitorDraft(service, conversationId)).toBeNull();

  // Ends both streams, without which reading them would not finish.
  await agent.post('product/auth/logout');
  const [full, quiet] = await Promise.all(streams.map((stream) => stream.text()));
  expect(quiet).toContain('"alert":{"inbound":true,"ai":false,"actorId":null,"assigneeId":null}');
  expect([full, quiet].map((text) => text?.includes('support.typing'))).toEqual([true, false]);
});

// The keys name conversations of the sample data. Their order counts too, as the lists are
// compared as they stand.
test.each([
  [{ view: 'mine', bucket: 'open' }, ['marina']],
  [{ view: 'unassigned', sort: 'waiting' }, ['leak', 'chair', 'quote']],
  [{ view: 'mentions' }, ['invoice']],
  [{ bucket: 'snoozed' }, ['lamps']],
  [{ tag: 'warranty', channel: 'whatsapp' }, ['hinge']],
  [{ q: 'mb-2291' }, ['invoice']],
] as const)('the inbox for %o holds %s', async (query, keys) => {
  const { items } = await (await startDesk()).call('GET support/inbox')(query);
  expect(items.map(({ id }) => id)).toEqual(keys.map((key) => supportId(`conversation ${key}`)));
});

test('a visitor is listed from arriving until leaving', async () => {
  const { service, call } = await startDesk();
  const page = (title: string) => ({ url: `https://www.sample.example/${title}`, title });
  const arrival = { widgetId: supportId('widget website'), from: FROM, page: page('home') };
  // If no visit is given, the id matches nobody and the first expectation below fails.
  const id = visitorArrives(service, arrival)?.id ?? '';
  const listed = async () =>
    (await call('GET support/visitors')()).items.find((one) => one.id === id);
  visitorOpensPage(service, id, page('prices'));
  // The page of arrival counts as well: home and prices make 2.
  expect(await listed()).toMatchObject({ name: 'Dana', pageTitle: 'prices', pageCount: 2 });
  visitorLeaves(service, id);
  expect(await listed()).toBeUndefined();
  // The same handle comes back, so this is a second visit and not a new visitor.
  expect(visitorArrives(service, arrival)?.visitNumber).toBe(2);
});

test('a silent agent is away, and sets only their own photo, each at a new address', async () => {
  const { service, call } = await startDesk();
  const me = samplePerson('support').accountId;
  await call('POST support/agents/me')({ status: 'online' });
  // Three minutes without a heartbeat change what others see, while the agent's own choice stays
  // as it was.
  await service.clock.advance(180_000);
  const own = (await call('GET support/agents')()).find(({ userId }) => userId === me);
  expect(own).toMatchObject({ status: 'away', chosenStatus: 'online' });

  const png = Buffer.from('89504e470d0a1a0a0000000d494844520000000100000001', 'hex');
  const save = (userId: string, content = png) =>
    call('PUT support/agents/:userId/photo')(userId, {
      mimeType: 'image/png',
      contentBase64: content.toString('base64'),
    });
  // The same bytes are saved twice and must still give different answers, so that a new photo is
  // not taken for the one before.
  expect(await save(me)).not.toEqual(await save(me));
  // The declared type is still PNG, so the refusal has to come from looking at the content.
  await expect(save(me, Buffer.from('<svg/>'))).rejects.toMatchObject({
    code: 'FILE_CONTENT_MISMATCH',
  });
  await expect(save(samplePerson('admin').accountId)).rejects.toMatchObject({ status: 403 });
});
