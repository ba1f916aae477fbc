/*
 * Tests messages from the outside: chat clients act for members of a small group, and the answers
 * and notifications they get are compared. Most cases start from a new group made by
 * startChatGroup. Time moves by service.clock.advance, so limits in minutes, hours or days are
 * crossed at an exact point. Notifications are found by a piece of their text, which is why the
 * messages carry words that are easy to tell apart.
 */
import { expect, test } from 'vitest';
import { DEFAULT_MEETING_POLICY } from '#contracts/communications/meeting-policy.ts';
import type { NotificationList } from '#contracts/notifications/notifications.ts';
import { zonedParts } from '#contracts/time-zones.ts';
import { isUrgentNews } from '#rules/notifications/notification-kinds.ts';
import { saveMeetingPolicy } from '#service/areas/meetings/meeting-policy.ts';
import { notificationsOf } from '#service/areas/notifications/notifications.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import type { ChatClient } from './testing/chat-client.ts';
import { startChatGroup } from './testing/chat-group.ts';

/**
 * Looks through the whole notification as JSON, so a conversation id in the link matches as well
 * as a word in the text. The word must be one that no other notification of the test contains.
 */
async function toldTo({ browser }: ChatClient, about: string) {
  const { items } = await browser.get<NotificationList>(`${COMPANY}/company/notifications`);
  return items.filter((one) => JSON.stringify(one).includes(about));
}

test('messages of one instant keep their order through pages, jumps and threads', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  const sent = [];
  // The clock is not moved between these messages, so their order cannot come from time passing in
  // the test.
  for (const body of 'abcdefg') sent.push(await sarah.say(id, body));
  const root = sent[2]?.id;
  const reply = await yusuf.say(id, 'in the thread', { threadRootId: root });
  // This answers a reply, not the root, and is still expected in the thread of "c". With
  // alsoInChannel it stands in the timeline too, unlike the reply before it.
  await yusuf.say(id, 'h', { threadRootId: reply.id, alsoInChannel: true });
  const page = async (query: Parameters<ChatClient['messages']>[1]) => {
    const { items, nextCursor } = await yusuf.messages(id, query);
    return { text: items.map(({ body }) => body).join(' '), nextCursor, items };
  };

  const newest = await page({ limit: 4 });
  expect(newest.text).toBe('e f g h');
  // Exactly four older messages are left, so the page is full and there is still no further
  // cursor.
  expect(await page({ limit: 4, before: newest.nextCursor })).toMatchObject({
    text: 'a b c d',
    nextCursor: null,
  });
  // The reply is not in the timeline, so the jump lands at its root "c": two messages from there
  // on and one before.
  expect((await page({ limit: 3, around: reply.id })).text).toBe('b c d');
  const thread = await page({ thread: root });
  expect(thread.text).toBe('c in the thread h');
  // Both replies are by the same person, who is named once.
  expect(thread.items[0]).toMatchObject({ replyCount: 2, threadPeople: [{ name: 'Yusuf Karim' }] });
});

test('only the sender edits, for a day; they delete for 15 minutes, a manager always, and nothing is left', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const theirs = await sarah.say(id, 'Mine');
  // "zebra" is the word to be traced. The message is mentioned in a notification, quoted, pinned
  // and saved, so that each of these could hold on to it after the deletion.
  const message = await yusuf.say(id, 'zebra', { mentions: [sarah.id] });
  await sarah.say(id, 'Really?', { replyToId: message.id });
  await sarah.pin(id, message.id);
  await sarah.save(id, message.id, { remindAt: timestamp(service.clock, HOUR_MS) });
  await expect(sarah.edit(id, message.id, { body: 'x' })).rejects.toMatchObject({ status: 403 });
  await expect(yusuf.remove(id, theirs.id)).rejects.toMatchObject({ status: 403 });
  // The new wording still contains "zebra", so the search for traces below catches the old and the
  // new text alike.
  expect((await yusuf.edit(id, message.id, { body: 'zebras' })).editedAt).not.toBeNull();

  // One minute past the sender's 15 minutes: the sender is refused while the manager still
  // succeeds.
  await service.clock.advance(16 * MINUTE_MS);
  await expect(yusuf.remove(id, message.id)).rejects.toMatchObject({ status: 403 });
  expect(await sarah.remove(id, message.id)).toMatchObject({ deletedAs: 'moderator' });
  // The reminder set above falls due in this hour, after the deletion, so its notification is
  // among the traces looked at.
  await service.clock.advance(HOUR_MS);
  // The deleted message keeps its place with an empty body, and the reply to it stays.
  expect(await sarah.bodiesIn(id)).toEqual(['Mine', '', 'Really?']);
  const traces = [
    sarah.messages(id),
    sarah.pins(id),
    sarah.saved(),
    sarah.search({ q: 'zebra' }),
    toldTo(sarah, id),
  ];
  expect(JSON.stringify(await Promise.all(traces))).not.toContain('zebra');
  await expect(yusuf.react(id, message.id, { emoji: '👍' })).rejects.toMatchObject({ status: 409 });

  // More than an hour after sending, an edit is still allowed, though deleting would no longer be.
  // Another full day later it is refused.
  expect(await sarah.edit(id, theirs.id, { body: 'Late' })).toMatchObject({ body: 'Late' });
  await service.clock.advance(DAY_MS);
  await expect(sarah.edit(id, theirs.id, { body: 'x' })).rejects.toMatchObject({ status: 403 });
});

test('reactions, votes and confirmations count each person once; anonymous votes have no names', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  const poll = { question: 'When?', options: ['Now', 'Later'], anonymous: true };
  // A single message is both poll and urgent, so votes, reactions and confirmations can be tried
  // on it together.
  const { id: messageId } = await sarah.say(id, '', { poll, priority: 'urgent' });
  // The second round votes for the other option and repeats the reaction and the confirmation. The
  // vote has to move from 0 to 1, and the repeats must add nothing.
  for (const option of [0, 1]) {
    await yusuf.vote(id, messageId, { options: [option] });
    await yusuf.react(id, messageId, { emoji: '🧑‍💻' });
    await yusuf.ack(id, messageId);
  }
  // Two choices at once in a poll that takes one, and an index beyond the two options 0 and 1.
  for (const options of [[0, 1], [2]]) {
    await expect(yusuf.vote(id, messageId, { options })).rejects.toMatchObject({ status: 400 });
  }
  // Read by the author, who did not take part, hence "mine" is false throughout. The vote is
  // counted without a name, while the reaction to the same message does show one.
  expect((await sarah.messages(id)).items[0]).toMatchObject({
    poll: { voters: 1, options: [{ votes: 0 }, { votes: 1, mine: false, voters: [] }] },
    reactions: [{ count: 1, mine: false, names: ['Yusuf Karim'] }],
    acks: { count: 1, mine: false },
  });
  // An empty choice takes the vote back.
  expect((await yusuf.vote(id, messageId, { options: [] })).poll?.voters).toBe(0);
  expect((await yusuf.unreact(id, messageId, { emoji: '🧑‍💻' })).reactions).toEqual([]);
});

test('what waits for later goes out once, unless it was cancelled or its sender has left', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const sendAt = timestamp(service.clock, HOUR_MS);
  // The clientId is made from the body, so scheduling "kept" twice sends the same clientId twice,
  // as a client that tries again would. Only one message may come of it.
  const later = (who: ChatClient, body: string) =>
    who.schedule(id, { sendAt, message: { body, clientId: `id-of-${body}` } });
  const first = await sarah.say(id, 'first');
  await sarah.save(id, first.id, { remindAt: sendAt });
  await later(sarah, 'kept');
  await later(sarah, 'kept');
  await sarah.cancelScheduled((await later(sarah, 'cancelled')).id);
  await later(yusuf, 'orphan');
  // Yusuf leaves with a message still waiting. It must not appear in the chat, and he is told that
  // it was not sent.
  await yusuf.leave(id);
  expect(await sarah.scheduled()).toMatchObject([{ body: 'kept', sendAt }]);

  await service.clock.advance(HOUR_MS);
  expect(await sarah.bodiesIn(id)).toEqual(['first', 'kept']);
  // Nothing stays in the lists once it was sent or given up.
  expect([...(await sarah.scheduled()), ...(await yusuf.scheduled())]).toEqual([]);
  expect(await toldTo(yusuf, 'orphan')).toMatchObject([{ kind: 'chat_unsent' }]);
  expect(await toldTo(sarah, id)).toMatchObject([
    { kind: 'chat_reminder', link: `messages/${id}?message=${first.id}` },
  ]);
  // The clock now stands exactly at sendAt, and a time that is not ahead is refused.
  await expect(later(sarah, 'too-late')).rejects.toMatchObject({ status: 400 });
});

// Each row gives only what differs from a plain message to a member with default settings. The
// kinds are what must be in the member's list; whether a push goes out as well is worked out in
// the test.
test.each([
  { when: 'nothing calls for them', kinds: [] },
  { when: 'everyone is mentioned', message: { mentionAll: true }, kinds: ['chat_mention'] },
  { when: 'a word of theirs occurs', settings: { keywords: ['INVOICE'] }, kinds: ['chat_keyword'] },
  { when: 'a word only holds one of theirs', settings: { keywords: ['VOICE'] }, kinds: [] },
  {
    when: 'they want nothing',
    message: { mentionAll: true },
    seat: { notifyLevel: 'none' },
    kinds: [],
  },
  {
    when: 'their quiet hours pass midnight',
    message: { mentionAll: true },
    quiet: true,
    kinds: ['chat_mention'],
  },
  { when: 'it is urgent', message: { priority: 'urgent' }, quiet: true, kinds: ['chat_urgent'] },
  {
    when: 'it is urgent and they want nothing',
    message: { priority: 'urgent' },
    seat: { notifyLevel: 'none' },
    quiet: true,
    kinds: ['chat_urgent_muted'],
  },
] as const)('when $when, a member is told $kinds', async ({ kinds, ...given }) => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const { hour } = zonedParts(new Date(service.clock.now()), 'Asia/Dubai');
  // The quiet hours start an hour before the present one and last 23 hours, so they cover the
  // present whenever the test runs: at 10 o'clock they go from 9 to 8.
  if ('quiet' in given)
    await yusuf.updateMemberSettings({ quietFrom: (hour + 23) % 24, quietTo: (hour + 22) % 24 });
  // The table is "as const", so its arrays are read-only, and the words are copied into a new one.
  if (given.settings) await yusuf.updateMemberSettings({ keywords: [...given.settings.keywords] });
  await yusuf.setSettings(id, given.seat);
  await sarah.say(id, 'The invoice is out', given.message);
  expect((await toldTo(yusuf, id)).map(({ kind }) => kind)).toEqual(kinds);
  const pending = (
    await (await service.signIn('employee')).get<{ items: object[] }>('product/push/pending')
  ).items;
  // Outside quiet hours any notification is pushed; within them only the kinds that isUrgentNews
  // accepts. With no kinds at all, some() is false and no push is expected.
  const isHeard = kinds.some((kind) => !('quiet' in given) || isUrgentNews(kind));
  expect(pending.some((push) => JSON.stringify(push).includes(id))).toBe(isHeard);
  // Reading the chat also marks its notifications as read, of whatever kind they are.
  await yusuf.markRead(id);
  expect((await toldTo(yusuf, id)).filter(({ read_at }) => !read_at)).toEqual([]);
});

test('what is written in a thread is unread until that thread was open', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  await yusuf.updateMemberSettings({ keywords: ['walnut'] });
  // Two threads: one that Yusuf began, where a plain reply already concerns him, and one by Sarah,
  // where only his keyword does.
  const own = { threadRootId: (await yusuf.say(id, 'Oak?')).id };
  const other = { threadRootId: (await sarah.say(id, 'The lobby')).id };
  await sarah.say(id, 'Rather ash', own);
  await sarah.say(id, 'By noon @Yusuf', { ...own, mentions: [yusuf.id] });
  await sarah.say(id, 'In walnut', other);
  // Gives the kinds of the unread ones only, sorted so that the order of arrival does not matter.
  const unread = async () =>
    (await toldTo(yusuf, id)).flatMap(({ kind, read_at }) => (read_at ? [] : kind)).sort();
  // Reading the chat itself leaves all three unread, since none of them was written in the
  // timeline.
  await yusuf.markRead(id);
  expect(await unread()).toEqual([
    'chat_thread_keyword',
    'chat_thread_mention',
    'chat_thread_reply',
  ]);
  // Opening one thread settles the reply and the mention in it, and the keyword in the other
  // thread stays unread.
  await yusuf.messages(id, { thread: own.threadRootId });
  expect(await unread()).toEqual(['chat_thread_keyword']);
});

test('in a chat of two, a reply in the thread of one’s own message reaches the other', async () => {
  const { sarah, yusuf } = await startChatGroup();
  const { id } = await sarah.startDirect({ userId: yusuf.id });
  // Root and reply are both Sarah's, so Yusuf has no part in the thread. He is told all the same,
  // because in a direct chat there is nobody else it could be meant for.
  const own = { threadRootId: (await sarah.say(id, 'The contract')).id };
  await yusuf.markRead(id);
  await sarah.say(id, 'It has to leave at noon', own);
  expect(await toldTo(yusuf, 'at noon')).toMatchObject([{ kind: 'chat_thread_reply' }]);
});

test('a notification quotes the present words without their markers, and a poll as it stands', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  const message = await sarah.say(id, 'Your pay is 9000 @Yusuf', { mentions: [yusuf.id] });
  // The edit comes after the notification was made, so the pay must be gone from it. The asterisks
  // around "now" are markers and are dropped.
  await sarah.edit(id, message.id, { body: '**now** please @Yusuf' });
  // These asterisks look like markers too, but a poll's question is quoted as it was typed.
  const poll = { question: 'Is *.doc* fine?', options: ['a', 'b'] };
  await sarah.say(id, '', { poll, mentions: [yusuf.id] });
  const quoted = (await toldTo(yusuf, id)).map(({ body }) => body);
  // Sorting puts the capital "I" before the small "n", so the question comes first.
  expect(quoted.sort()).toEqual([poll.question, 'now please @Yusuf']);
});

// "listed" says whether the message brought the chat back out of the archive, and "pushes" how
// many stored notifications link to the message.
test.each([
  { who: 'has no page open', reached: { listed: true, pushes: 1 } },
  { who: 'has a page open', isOnline: true, reached: { listed: true, pushes: 0 } },
  { who: 'has muted the sender', isMuted: true, reached: { listed: false, pushes: 0 } },
])('a personal message to somebody who archived the chat and $who', async (given) => {
  const { service, sarah, yusuf } = await startChatGroup();
  const { id } = await yusuf.startDirect({ userId: sarah.id });
  await yusuf.setPreferences(id, { archived: true });
  if (given.isMuted) await yusuf.setPreferences(id, { muted: true });
  // An hour goes by, so nothing done while setting up counts as being present; only the signal
  // below does.
  await service.clock.advance(HOUR_MS);
  if (given.isOnline) await yusuf.signalPresence();
  const { id: messageId } = await sarah.say(id, 'The client is at the door');
  const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
  // Read from the store, because the notification for a direct message is kept for the push and
  // must not show up in the person's own list, as the last line checks.
  const told = notificationsOf(company).where({ recipient_user_id: yusuf.id });
  const pushes = told.filter(({ link }) => link?.includes(messageId));
  // A chat missing from the list gives undefined here, which is not null and so counts as not
  // listed.
  const isListed = (await yusuf.listed(id))?.archivedAt === null;
  expect({ listed: isListed, pushes: pushes.length }).toEqual(given.reached);
  expect(await toldTo(yusuf, messageId)).toEqual([]);
});

test('nobody is said to have left because their role has no chats', async () => {
  const { sarah } = await startChatGroup();
  // Beginning the chat works; it is the sending that is refused, with a code of its own.
  const { id } = await sarah.startDirect({ userId: samplePerson('restricted').accountId });
  await expect(sarah.say(id, 'Hello')).rejects.toMatchObject({ code: 'PERSON_WITHOUT_CHAT' });
});

test('search marks every word, takes signs as they stand, and filters', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  // The double brackets are the signs that snippets use for marking. Typed by a member they are
  // left out of the snippet, so "costs" does not look like a find. The "+" and the round brackets
  // would have a meaning in a pattern and must be taken literally.
  await sarah.say(id, 'Zebra (a+b) ⟦costs⟧ more');
  // 150 characters stand before "zebra", enough for the snippet to be cut at the front and begin
  // with an ellipsis.
  await yusuf.say(id, `${'word '.repeat(30)}zebra at https://zoo.example`);
  const found = async (query: object) => (await sarah.search(query)).map(({ snippet }) => snippet);
  // Every word has to occur, in any order, so the second message, without "(a+b)", is not found.
  expect(await found({ q: '(a+b) zebra' })).toEqual(['⟦Zebra⟧ ⟦(a+b)⟧ costs more']);
  const long = [expect.stringMatching(/^…word .*⟦zebra⟧ at/)];
  expect(await found({ q: 'zebra', has: 'link' })).toEqual(long);
  expect(await found({ q: 'zebra', from: yusuf.id })).toEqual(long);
  expect(await found({ has: 'voice', conversationId: id })).toEqual([]);
  // Without the conversation one voice message turns up from elsewhere, which shows that the empty
  // result above came from that filter. A search needs no words if it has a filter.
  expect(await found({ has: 'voice' })).toHaveLength(1);
});

// Each row is a query, a message and the snippet. Spelling may differ in hamza, vowel signs, final
// letters, digits, case and accents, yet the snippet keeps the message's own spelling. A name
// written as one word matches it written as two, marked as a whole; the other way round, each part
// gets its own mark.
test.each([
  ['احمد والاضاءة', 'سأل أحمد والإضاءةُ جاهزة', 'سأل ⟦أحمد⟧ ⟦والإضاءةُ⟧ جاهزة'],
  ['مدرسه ١٣', 'مدرسة 13', '⟦مدرسة⟧ ⟦13⟧'],
  ['عبدالله', 'اتصل عبد الله', 'اتصل ⟦عبد الله⟧'],
  ['عبد الله', 'اتصل عبدالله', 'اتصل ⟦عبد⟧⟦الله⟧'],
  ['CAFE', 'The Café is open', 'The ⟦Café⟧ is open'],
  ['don’t', 'We don’t', 'We ⟦don’t⟧'],
])('a search for "%s" finds "%s"', async (q, body, snippet) => {
  const { sarah, id } = await startChatGroup();
  await sarah.say(id, body);
  // Kept to this conversation, so that matching messages elsewhere cannot add to the result.
  expect(await sarah.search({ q, conversationId: id })).toMatchObject([{ snippet }]);
});

test('messages older than the company keeps them are removed', async () => {
  const { service, sarah, id } = await startChatGroup();
  const policy = { ...DEFAULT_MEETING_POLICY, chatRetentionDays: 1 };
  await service.store.transaction(() => saveMeetingPolicy(service, policy));
  await sarah.say(id, 'old');
  // One millisecond past the single day that messages are kept. "new" is sent after the jump,
  // which shows that only the old message goes.
  await service.clock.advance(DAY_MS + 1);
  await sarah.say(id, 'new');
  await sarah.conversations();
  expect(await sarah.bodiesIn(id)).toEqual(['new']);
});
