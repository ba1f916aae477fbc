/*
 * Tests that what somebody writes reaches the service once, whole and in the right conversation,
 * whatever is lost on the way. Messages, files and drafts are followed through an engine whose
 * network is cut, slowed down or robbed of its answers. The outcome is read from the engine's
 * state and, where it matters, from the service through Sarah's or Yusuf's client. A second engine
 * on the same storage shows what outlasts the first.
 */
import { expect, test, vi } from 'vitest';
import { replyDraftId } from '#communications/chat/engine/drafts.ts';
import { chatClient } from '#service/areas/chat/testing/chat-client.ts';
import { startChatGroup } from '#service/areas/chat/testing/chat-group.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import { announce, openChatPage } from './chat-page.ts';

const ELSEWHERE = sampleId('chat marina');
/**
 * attach is expected to report this as 'text/plain', without the charset.
 */
const note = new Blob(['the plan'], { type: 'text/plain;charset=utf-8' });

async function yusufInGroup() {
  const group = await startChatGroup();
  const { network, startEngine } = await openChatPage(group.service, 'employee');
  const engine = await startEngine();
  await engine.open(group.id);
  return { ...group, network, engine, startEngine };
}

test('across a cut network and a restart, "Send again" leaves each message once and whole', async () => {
  const directory = temporaryDirectory();
  const first = await startServiceIn(directory);
  const { member, network, startEngine } = await openChatPage(first, 'employee');
  const sarahId = (await chatClient(first, 'manager')).id;
  const { id } = await member.createGroup({ title: 'Terrace', userIds: [sarahId] });
  const engine = await startEngine();
  await engine.open(id);

  await engine.attach(note, 'arrived.txt');
  // Two ways to fail follow. This message reaches the service and only its answer is lost; the
  // next never gets there, though its file did before the cut. To the engine both are just failed.
  network.state = 'losing answers';
  expect(await engine.send(id, 'It arrived')).toBe(false);
  network.state = 'up';
  await engine.attach(note, 'stuck.txt');
  network.state = 'down';
  const poll = { question: 'When?', options: ['Now', 'Later'] };
  await engine.send(id, '', { poll, mentions: [sarahId], priority: 'urgent' });
  const failed = engine.state().messages;
  expect(failed).toMatchObject([{ failed: true }, { failed: true }]);

  // Ended before the next one starts, as both work on the same directory.
  await first.dispose();
  network.service = await startServiceIn(directory);
  network.state = 'up';
  engine.setDraft(id, 'Still typing');
  await engine.attach(note, 'waiting.txt');
  // Each failed message is retried twice at the same moment. The service has to recognise 'It
  // arrived' even after its restart, and add the other one just once. The draft and waiting.txt,
  // begun in between, must not go along.
  await Promise.all([...failed, ...failed].map((message) => engine.retry(message)));

  const once = [
    { body: 'It arrived', attachments: [{ name: 'arrived.txt' }] },
    {
      poll: { question: 'When?' },
      mentions: [sarahId],
      priority: 'urgent',
      attachments: [{ name: 'stuck.txt' }],
    },
  ];
  // A new client, since the earlier one belongs to the service that has ended.
  const sarah = await chatClient(network.service, 'manager');
  expect((await sarah.messages(id)).items).toMatchObject(once);
  expect(engine.state()).toMatchObject({
    messages: once,
    error: null,
    pendingFiles: [{ name: 'waiting.txt' }],
  });
  expect(engine.draftFor(id)).toBe('Still typing');
  // The second service ends before the engine, whose last word is its draft.
  network.state = 'down';
});

test('a message that the service has shown is not failed by its lost answer', async () => {
  const { network, engine, sarah, id } = await yusufInGroup();
  network.state = 'losing answers';
  // The request sets out under 'losing answers' and keeps that fate, though the network is up when
  // it is released. In between, the engine finds 'Hello' in the conversation itself, which settles
  // the message.
  const release = network.hold('answer', /POST .*messages/);
  const sending = engine.send(id, 'Hello');
  await expect.poll(() => sarah.bodiesIn(id)).toEqual(['Hello']);
  network.state = 'up';
  announce(id);
  await expect.poll(() => engine.state().messages[0]?.pending).toBeUndefined();
  // 'Next' goes through while the first answer is still held: the queue waits until a message is
  // settled, not until its request ends.
  expect(await engine.send(id, 'Next')).toBe(true);
  release();
  expect([await sending, engine.bodies()]).toEqual([true, ['Hello', 'Next']]);

  network.state = 'losing answers';
  // Here the answer is lost first and the message seen afterwards. The error then has to go, and
  // 'Again' must stand there once.
  expect(await engine.send(id, 'Again')).toBe(false);
  expect(engine.state().error).not.toBeNull();
  network.state = 'up';
  announce(id);
  await expect.poll(() => engine.state().error).toBeNull();
  expect(engine.bodies()).toEqual(['Hello', 'Next', 'Again']);
});

test('a slow message is not overtaken, and a failed one waits in its own conversation', async () => {
  const { network, engine, sarah, id } = await yusufInGroup();
  // Only the first request is held, so a second that did not wait its turn would reach the service
  // before it. Opening another conversation must not upset the queue either.
  const release = network.hold('request', /POST .*messages/);
  const sending = [engine.send(id, 'one'), engine.send(id, 'two')];
  await engine.open(ELSEWHERE);
  release();
  await Promise.all(sending);
  expect(await sarah.bodiesIn(id)).toEqual(['one', 'two']);

  // ELSEWHERE is still open while this fails, so 'three' must not appear there; it shows once its
  // own conversation is opened.
  network.state = 'down';
  await engine.send(id, 'three');
  expect(engine.state().messages.filter(({ conversationId }) => conversationId === id)).toEqual([]);
  network.state = 'up';
  await engine.open(id);
  expect(engine.state().messages).toMatchObject([
    { body: 'one' },
    { body: 'two' },
    { body: 'three', failed: true },
  ]);
});

test('files wait in their own conversation, and never go along to another', async () => {
  const { network, engine, sarah, id } = await yusufInGroup();
  expect(await engine.attach(note, 'waiting.txt')).toMatchObject({
    mimeType: 'text/plain',
    kind: 'file',
  });
  await engine.send(ELSEWHERE, 'From the side');
  const release = network.hold('answer', /files/);
  // Both uploads begin in the group and end after ELSEWHERE has been opened. They belong to where
  // they began, not to what is open when they are done.
  const late = engine.attach(note, 'late.txt');
  const queued = engine.attach(note, 'queued.txt');
  await engine.open(ELSEWHERE);
  release();
  await Promise.all([late, queued]);

  await engine.send(ELSEWHERE, 'From within');
  const { items } = await sarah.messages(ELSEWHERE, { limit: 2 });
  expect(items).toMatchObject([
    { body: 'From the side', attachments: [] },
    { body: 'From within', attachments: [] },
  ]);
  expect(await sarah.bodiesIn(id)).toEqual([]);

  await engine.open(id);
  network.state = 'down';
  // A failed upload keeps its file and stands apart from the three that are ready to go.
  await expect(engine.attach(note, 'stuck.txt')).rejects.toThrow();
  expect(engine.state()).toMatchObject({
    pendingFiles: [{ name: 'waiting.txt' }, { name: 'late.txt' }, { name: 'queued.txt' }],
    uploads: [{ name: 'stuck.txt', file: note, failed: true }],
  });
});

test('what the service does not have yet is there again in the next engine', async () => {
  const { network, engine, startEngine, sarah, yusuf, id } = await yusufInGroup();
  network.state = 'losing answers';
  await engine.send(id, 'Arrived');
  network.state = 'up';
  await engine.attach(note, 'waiting.txt');
  network.state = 'down';
  for (const body of ['one', 'two', 'given up']) await engine.send(id, body, { isAside: true });
  engine.setDraft(id, 'Begun');
  engine.setDraft(replyDraftId('root'), 'In a thread');
  engine.setDraft(ELSEWHERE, 'Outdated');
  // The network is still down, so the unsent texts and drafts can outlast this only in the page's
  // storage. The draft that is saved next from another device is newer than 'Outdated' and wins.
  engine.stop();
  await yusuf.saveDraft(ELSEWHERE, 'From another device');

  network.state = 'up';
  const next = await startEngine();
  await next.open(id);
  expect(next.bodies()).toEqual(['Arrived', 'one', 'two', 'given up']);
  expect(next.state().pendingFiles).toMatchObject([{ name: 'waiting.txt' }]);
  await expect
    .poll(() => [id, replyDraftId('root'), ELSEWHERE].map(next.draftFor))
    .toEqual(['Begun', 'In a thread', 'From another device']);
  // filter has made a list of its own, so taking messages out does not disturb the loop. Each
  // retry is awaited, which keeps 'one' before 'two'.
  for (const message of next.state().messages.filter(({ failed }) => failed)) {
    if (message.body === 'given up') next.discard(message);
    else await next.retry(message);
  }
  expect(await sarah.bodiesIn(id)).toEqual(['Arrived', 'one', 'two']);
  // With nothing left to send, the entry itself is gone, not merely emptied.
  expect(
    localStorage.getItem(`velkari.chat.outbox.v1:${SAMPLE_COMPANY_ID}:${yusuf.id}`),
  ).toBeNull();
});

test('what is asked for again after a lost answer is made once', async () => {
  const { service, network, engine, sarah, yusuf, id } = await yusufInGroup();
  const root = await sarah.say(id, 'Root');
  engine.openThread(root);
  // Set once, outside the loop, so that both rounds ask for the very same time.
  const sendAt = timestamp(service.clock, HOUR_MS);
  // In the first round the service does all five and each answer is lost; the second asks again
  // and succeeds. What remains is one reply, one forwarded message, one scheduled message and two
  // named Twin, a group and a channel.
  for (const state of ['losing answers', 'up'] as const) {
    network.state = state;
    const outcomes = [
      await engine.replyInThread('Reply'),
      await engine.forward(root, id),
      await engine.schedule(id, 'Later', sendAt),
      await engine.createGroup('Twin', [sarah.id]),
      await engine.createChannel({ title: 'Twin' }),
    ];
    // Sets of one value: the five outcomes must agree, false in the first round and true in the
    // second.
    expect(new Set(outcomes)).toEqual(new Set([state === 'up']));
  }
  expect((await sarah.messages(id)).items).toMatchObject([{ replyCount: 1 }, { forwarded: {} }]);
  expect(await yusuf.scheduled()).toHaveLength(1);
  expect((await yusuf.conversations()).filter(({ name }) => name === 'Twin')).toHaveLength(2);
});

test('a draft outlasts the page, yields to newer typing, and goes with its message', async () => {
  const { network, engine, startEngine, yusuf, id } = await yusufInGroup();
  engine.setDraft(id, 'Begun');
  // pagehide does not end the engine: what is typed after it is still saved by stop().
  window.dispatchEvent(new Event('pagehide'));
  engine.setDraft(ELSEWHERE, 'Also begun');
  engine.stop();
  await expect
    .poll(() => yusuf.drafts())
    .toMatchObject({ [id]: 'Begun', [ELSEWHERE]: 'Also begun' });

  // The saved drafts are held on their way while the person types. Arriving later, 'Begun' must
  // not replace the newer text.
  const release = network.hold('answer', /drafts/);
  const next = await startEngine();
  const opening = next.open(id);
  next.setDraft(id, 'Typed while it loaded');
  release();
  await opening;
  await expect.poll(() => next.draftFor(ELSEWHERE)).toBe('Also begun');
  expect(next.draftFor(id)).toBe('Typed while it loaded');

  await next.send(id, next.draftFor(id));
  expect(next.draftFor(id)).toBe('');
  await expect.poll(() => yusuf.drafts()).not.toHaveProperty(id);
});

test('a draft that is sent in one tab leaves the others, unless they have typed on', async () => {
  const { engine, startEngine, id } = await yusufInGroup();
  const reply = replyDraftId('root');
  for (const draft of [id, ELSEWHERE, reply]) engine.setDraft(draft, 'Begun');
  window.dispatchEvent(new Event('pagehide'));
  const other = await startEngine();
  await expect
    .poll(() => [id, ELSEWHERE, reply].map(other.draftFor))
    .toEqual(Array(3).fill('Begun'));

  // Taken from the first storage before it is replaced; looked up later through localStorage, the
  // new methods would call themselves.
  const { setItem, removeItem } = localStorage;
  // A browser tells other tabs of a change by a storage event. Here both engines sit on one
  // window, so the one that wrote hears it too, and at once.
  const tell = (key: string, newValue: string | null) =>
    window.dispatchEvent(Object.assign(new Event('storage'), { key, newValue }));
  vi.stubGlobal('localStorage', {
    ...localStorage,
    setItem: (key: string, value: string) => [setItem(key, value), tell(key, value)],
    removeItem: (key: string) => [removeItem(key), tell(key, null)],
  });
  // Of three equal drafts only this one has moved on in the other tab, so sending 'Begun' must not
  // take it away. The other two go: one was sent, one was emptied.
  other.setDraft(ELSEWHERE, 'Begun, and typed on');
  await engine.send(id, 'Begun');
  await engine.send(ELSEWHERE, 'Begun');
  engine.setDraft(reply, '');
  window.dispatchEvent(new Event('pagehide'));
  const left = [id, ELSEWHERE, reply].map(other.draftFor);
  expect(left).toEqual(['', 'Begun, and typed on', '']);
});
