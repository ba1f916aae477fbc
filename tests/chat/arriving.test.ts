/*
 * Tests how a chat engine keeps its state true to the service while others write, edit, delete and
 * read. The engine usually belongs to Yusuf, the 'employee'; other people act on the service
 * directly, and what they did reaches him by the stream, by an announced event or by the engine's
 * own asking. Answers are held on the way where the order of two events would otherwise be chance,
 * and expect.poll waits for what comes later.
 */
import { expect, test, vi } from 'vitest';
import { startChatGroup } from '#service/areas/chat/testing/chat-group.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import {
  communicationsPanelStore,
  openDirectChat,
  openGeneralChat,
} from '#world/state/communications-panel-store.ts';
import { announce, openChatPage } from './chat-page.ts';

const ELSEWHERE = sampleId('chat marina');
const numbered = (count: number) => Array.from({ length: count }, (_, index) => `no. ${index}`);

/**
 * Date is replaced along with the timers, so advancing the clock moves both what is due and what
 * time it is. Timers that were set before this call stay real.
 */
function fakeTimers(): void {
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
  });
}

test('by the stream a message arrives, is announced once, and is read only while looked at', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const { network, startEngine } = await openChatPage(service, 'employee');
  const engine = await startEngine('stream');
  await engine.open(id);
  await expect.poll(() => engine.state().streaming).toBe(true);
  const unread = () => communicationsPanelStore.getState().chatUnread;
  const before = unread();

  // The sign of typing has to go with the message itself, not only when its time runs out.
  await sarah.signalTyping(id);
  await expect.poll(() => engine.state().typing).toMatchObject([{ name: 'Sarah Mitchell' }]);
  const message = await sarah.say(id, 'Hello');
  await expect.poll(engine.bodies).toEqual(['Hello']);
  expect(engine.state().typing).toEqual([]);
  await sarah.edit(id, message.id, { body: 'Hello!' });
  await expect.poll(engine.bodies).toEqual(['Hello!']);
  // One arrival, though there were two changes: the edit replaces the text and neither announces
  // the message nor counts it again.
  expect([engine.incoming.length, unread()]).toEqual([1, before + 1]);

  await engine.open(id);
  expect(engine.state().readMark).toBe('');
  // The conversation was open all along, yet its message counts as read only once the engine is
  // told that somebody is looking.
  engine.setViewing(true);
  await expect.poll(unread).toBe(before);
  // Marking as unread is caught halfway: while its answer is held, the count is up again and the
  // window gains focus. The mark must outlast that, so in the end nothing is selected and the
  // service itself still counts 1.
  const release = network.hold('answer', /unread/);
  const marking = engine.markUnread(message);
  await expect.poll(unread).toBe(before + 1);
  window.dispatchEvent(new Event('focus'));
  release();
  await marking;
  expect([engine.state().selectedId, (await yusuf.listed(id))?.unreadCount]).toEqual([null, 1]);
});

test('news changes one line of the list, which is loaded again only when people come or go', async () => {
  const { service, sarah, yusuf, layla, id } = await startChatGroup();
  const { network, startEngine } = await openChatPage(service, 'employee');
  const engine = await startEngine('stream');
  await expect.poll(() => engine.state().streaming).toBe(true);
  const line = () => engine.state().conversations[0];
  const lists = () => network.count(/^GET conversations$/);
  const before = lists();

  await sarah.say(id, 'First');
  await expect.poll(line).toMatchObject({ id, unreadCount: 1, participants: { length: 2 } });
  // This list is asked for before 'Second' is written but delivered after it has shown. The older
  // answer must not put 'First' back, and neither message may be announced again, hence 2.
  const release = network.hold('answer', /^GET conversations$/);
  const reloading = engine.reload();
  await sarah.say(id, 'Second');
  await expect.poll(() => line()?.lastMessage?.body).toBe('Second');
  release();
  await reloading;
  expect([line()?.lastMessage?.body, engine.incoming.length]).toEqual(['Second', 2]);

  await yusuf.markRead(id);
  await expect.poll(() => line()?.unreadCount).toBe(0);
  await sarah.markRead(id);
  const sarahsPart = () => line()?.participants.find(({ userId }) => userId === sarah.id);
  await expect.poll(() => sarahsPart()?.lastReadAt).toBeTruthy();
  // The one load is the reload() above; two messages and two readings have needed none.
  expect(lists()).toBe(before + 1);

  await sarah.addMembers(id, { userIds: [layla.id] });
  await expect.poll(() => line()?.participants.length).toBe(3);
});

test('after a time without events nothing is missing, however much was written', async () => {
  const { service, sarah, id } = await startChatGroup();
  // Opening shows the newest 20 of these 25, as slice(20) below bears out; five stay behind the
  // cursor.
  for (const body of numbered(25)) await sarah.say(id, `earlier ${body}`);
  const engine = await (await openChatPage(service, 'employee')).startEngine();
  await engine.open(id);
  const [oldest] = engine.state().messages;
  for (const body of numbered(45)) await sarah.say(id, body);
  // Without the stream the engine has not heard of the 45. Its own message now follows the 20 it
  // knows, so going on from the newest known message would miss all that lies between.
  await engine.send(id, 'Back again');

  // Coming back into view makes the engine catch up. 45 messages are more than two pages of 20, so
  // the newest page alone would leave a gap. Afterwards it has 20 + 45 + 1 = 66.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => engine.bodies().slice(20)).toEqual([...numbered(45), 'Back again']);
  // toBe compares identity: the messages that were there are kept, not loaded anew.
  expect(engine.state().messages[0]).toBe(oldest);
  // Two calls at once must add the five remaining messages only once: 66 + 5 = 71, the whole
  // conversation, with no cursor left.
  await Promise.all([engine.loadEarlier(), engine.loadEarlier()]);
  expect([engine.bodies(), engine.state().cursor]).toEqual([await sarah.bodiesIn(id), null]);
});

test('a deletion beyond the newest page shows; a thread’s reply stays in its thread', async () => {
  const { service, sarah, id } = await startChatGroup();
  const old = await sarah.say(id, 'A secret');
  // That makes 22 messages, so the newest 20 leave out 'A secret' and 'no. 0' until jumpTo brings
  // the old one in.
  for (const body of numbered(21)) await sarah.say(id, body);
  const engine = await (await openChatPage(service, 'employee')).startEngine('stream');
  await expect.poll(() => engine.state().streaming).toBe(true);
  await engine.jumpTo(id, old.id);
  expect(engine.bodies()[0]).toBe('A secret');

  await sarah.remove(id, old.id);
  await expect.poll(() => engine.bodies()[0]).toBe('');
  // old is still the message as it was before its removal. The thread of a removed message can be
  // opened and answered.
  engine.openThread(old);
  await engine.replyInThread('Aside');
  for (const reply of engine.state().threadMessages) await engine.react(reply, '👍');
  expect(engine.state().threadMessages).toMatchObject([
    { body: 'Aside', reactions: [{ mine: true }] },
  ]);
  await expect.poll(() => engine.state().messages[0]?.replyCount).toBe(1);
  expect(engine.bodies()).not.toContain('Aside');
});

test('a reply in a thread that was left open stays unread until that is in sight again', async () => {
  const { service, sarah, id } = await startChatGroup();
  const engine = await (await openChatPage(service, 'employee')).startEngine('stream');
  await engine.open(id);
  await engine.send(id, 'Which tiles?');
  const [root] = engine.state().messages;
  if (!root) throw new Error('It was sent.');
  // Counts in the service itself, since what the engine believes it has read would prove nothing.
  const unread = () =>
    notificationsFor(service, samplePerson('employee').accountId).filter(
      ({ kind, read_at }) => kind === 'chat_thread_reply' && !read_at,
    ).length;
  // Opened, shown, opened again and hidden: the thread stays the open one but is out of sight. A
  // reply then raises the root's replyCount, while the thread neither loads it nor has it marked
  // as read.
  engine.openThread(root);
  engine.setThreadShown(true);
  engine.openThread(root);
  engine.setThreadShown(false);
  await sarah.say(id, 'The green ones', { threadRootId: root.id });
  await expect.poll(() => engine.state().messages[0]?.replyCount).toBe(1);
  expect([unread(), engine.state().threadMessages]).toEqual([1, []]);
  // There is no new call to openThread: being shown again is enough to read the thread that was
  // left open.
  engine.setThreadShown(true);
  await expect.poll(unread).toBe(0);
});

test('whoever jumps to a reply finds it in its thread, however old that is', async () => {
  const { service, sarah, id } = await startChatGroup();
  const root = await sarah.say(id, 'Which tiles?');
  for (const body of numbered(21)) await sarah.say(id, body);
  const reply = await sarah.say(id, 'The green ones', { threadRootId: root.id });
  const engine = await (await openChatPage(service, 'employee')).startEngine();
  // The reply has no place of its own in the conversation, so jumpTo answers with the id of its
  // root, opens the thread and loads the conversation back to that root, past the 21 messages
  // between.
  expect(await engine.jumpTo(id, reply.id)).toBe(root.id);
  expect(engine.state().threadRoot?.id).toBe(root.id);
  await expect.poll(() => engine.state().threadMessages).toMatchObject([{ id: reply.id }]);
  expect(engine.bodies()[0]).toBe('Which tiles?');
});

test('a chat that is archived for everyone closes with a word, though not on a text that is being written', async () => {
  const { service, sarah, id } = await startChatGroup();
  const engine = await (await openChatPage(service, 'employee')).startEngine('stream');
  await engine.open(id);
  await expect.poll(() => engine.state().streaming).toBe(true);
  // This draft is what keeps the conversation open after it is gone. Once it is emptied, the
  // announcement makes the engine look again and close.
  engine.setDraft(id, 'Half a sen');
  await sarah.update(id, { archived: true });
  await expect.poll(() => engine.state().error).toMatchObject({ code: 'NOT_FOUND' });
  expect(engine.state().selectedId).toBe(id);
  engine.setDraft(id, '');
  announce(id);
  await expect.poll(() => engine.state().selectedId).toBe(null);

  await engine.createGroup('Roof', [sarah.id]);
  await engine.leave();
  expect([engine.state().selectedId, engine.state().error]).toEqual([null, null]);
});

test('late answers change neither the conversation opened since nor a newer list', async () => {
  const { service, sarah, id } = await startChatGroup();
  const { network, startEngine } = await openChatPage(service, 'employee');
  await sarah.say(id, 'First');
  const engine = await startEngine();
  // A hold is spent on the first request that fits. The page of ELSEWHERE stays on the way, and
  // the page of id, asked for later, overtakes it.
  const releasePage = network.hold('answer', /GET .*messages/);
  const opening = engine.open(ELSEWHERE);
  await engine.open(id);
  releasePage();
  await opening;
  expect(engine.bodies()).toEqual(['First']);

  const releaseList = network.hold('answer', /GET conversations$/);
  const reloading = engine.reload();
  // Awaiting a request of Sarah's gives the service time to make up the held list before 'Second'
  // exists.
  await sarah.conversations();
  await sarah.say(id, 'Second');
  // Without the stream the event is sent by hand. 'First' was there before the engine and is not
  // counted, and the old list that comes last must not count 'Second' again.
  announce(id);
  await expect.poll(() => engine.incoming.length).toBe(1);
  releaseList();
  await reloading;
  expect([engine.incoming.length, engine.state().conversations[0]?.lastMessage?.body]).toEqual([
    1,
    'Second',
  ]);
});

test('of two engines, one takes a request from the panel’s store', async () => {
  const { service, layla } = await startChatGroup();
  const { network, startEngine } = await openChatPage(service, 'employee');
  const [dock, tab] = [await startEngine(), await startEngine('poll', 'panel')];
  const openName = () =>
    dock.state().conversations.find(({ id }) => id === dock.state().selectedId)?.name;
  openDirectChat(layla.id);
  await expect.poll(openName).toBe('Layla Haddad');
  openGeneralChat();
  await expect.poll(openName).toBe('General');
  // One request to the service for each of the two wishes. Had the tab taken one as well, it would
  // have a selection.
  expect([network.count(/direct|general/), tab.state().selectedId]).toEqual([2, null]);
  await tab.loadPeople();
  expect(tab.state().people).toContainEqual(expect.objectContaining({ userId: layla.id }));
});

test.each([
  { who: 'restricted', state: 'up', status: 'unavailable', afterwards: 'unavailable' },
  { who: 'employee', state: 'down', status: 'error', afterwards: 'ready' },
] as const)(
  'for $who with the network $state, the chat is $status, then $afterwards',
  async (row) => {
    // The network goes from row.state to 'up' and back. For the employee that is down, up, down: a
    // list that was loaded once stays 'ready' through the later failure, with the error beside it.
    // For the restricted person it is up throughout, and the chat stays unavailable.
    const { network, startEngine } = await openChatPage(await startTestService(), row.who);
    network.state = row.state;
    const engine = await startEngine();
    expect(engine.state().status).toBe(row.status);
    network.state = 'up';
    await engine.reload();
    network.state = row.state;
    await engine.reload();
    expect(engine.state()).toMatchObject({
      status: row.afterwards,
      error: expect.any(Error),
      busy: false,
    });
  },
);

// In 180 seconds, 18 lists are one every ten seconds, 4 one every 45 and 3 one a minute. The gaps
// between tries of the stream double from 2 to 32 seconds and then stop at 60, so a seventh try
// would fall at 182, just too late.
test.each([
  { transport: 'poll', hidden: false, lists: 18, streams: 0 },
  { transport: 'poll', hidden: true, lists: 4, streams: 0 },
  { transport: 'socket', hidden: false, lists: 3, streams: 0 },
  // After 2, 6, 14, 30, 62 and 122 seconds.
  { transport: 'stream', hidden: false, lists: 18, streams: 6 },
] as const)(
  'three minutes offline by $transport, hidden $hidden: $lists lists, $streams streams',
  async (row) => {
    const { network, page, startEngine } = await openChatPage(await startTestService(), 'employee');
    page.hidden = row.hidden;
    network.state = 'down';
    // This comes before the engine starts, or its timers would be real ones that advancing the
    // clock does not fire.
    fakeTimers();
    const engine = await startEngine(row.transport);
    network.requests.length = 0;
    // The asynchronous form lets promises settle between timers, so a request can fail before the
    // next one is due.
    await vi.advanceTimersByTimeAsync(180_000);
    expect([network.count(/conversations$/), network.count(/stream/)]).toEqual([
      row.lists,
      row.streams,
    ]);
    engine.stop();
    expect(vi.getTimerCount()).toBe(0);
  },
);

test('typing is signalled every three seconds at most, and shown for four', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const { network, startEngine } = await openChatPage(service, 'employee');
  const engine = await startEngine();
  await engine.open(id);
  fakeTimers();
  const types = (userId: string) => {
    const detail = { conversationId: id, typing: { userId, name: 'Somebody' } };
    window.dispatchEvent(new CustomEvent('velkari:communications-typing', { detail }));
  };
  // The calls fall at 0, 2000 and 3000 ms, and the loop ends at 6500. The second signal comes
  // within three seconds of the first and is dropped, the third is not, which makes 2. Sarah's
  // typing, last renewed at 3000, lasts until 7000: she is still shown at 6500 and gone 500 ms
  // later. Yusuf's own is not shown to him.
  for (const waitMs of [2000, 1000, 3500]) {
    engine.notifyTyping();
    types(sarah.id);
    types(yusuf.id);
    vi.advanceTimersByTime(waitMs);
  }
  expect([network.count(/typing/), engine.state().typing.length]).toEqual([2, 1]);
  vi.advanceTimersByTime(500);
  expect(engine.state().typing).toEqual([]);
});
