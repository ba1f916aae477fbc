/*
 * Checks what people can learn of a conversation they are not part of, and what happens to its
 * files. The tests act through chat clients, so what they judge is mostly route answers and
 * received events rather than the functions behind them. One walks the table of chat calls itself,
 * so a new call is tried without being added here. Another compares the chat stream with the live
 * office, and the last two follow a file from its upload to its download.
 */
import { expect, test } from 'vitest';
import { CHAT_CALLS } from '#contracts/communications/chat-calls.ts';
import { GUEST, openLiveOffice } from '#service/live/testing/live-office.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { messagesOf } from './chat-records.ts';
import { messageFor } from './message-views.ts';
import { chatClient } from './testing/chat-client.ts';
import { startChatGroup } from './testing/chat-group.ts';

const note = new Blob(['the plan'], { type: 'text/plain' });
/**
 * Matched in part, so it fits both the error that a client call rejects with and the response that
 * a download resolves to.
 */
const NOT_FOUND = { status: 404 };
const REFUSED = { status: 400 };

// Layla starts outside the group in both cases. For the second she is first let in, so that traces
// of her stay behind when she leaves.
test.each(['never was in it', 'has left'])(
  'somebody who %s gets nothing from any route',
  async (who) => {
    const { sarah, yusuf, layla, id } = await startChatGroup();
    const file = await sarah.upload(id, note, 'plan.txt');
    const message = await sarah.say(id, 'zebra crossing', { attachments: [{ fileId: file.id }] });
    if (who === 'has left') {
      await sarah.addMembers(id, { userIds: [layla.id] });
      // Saved while she may still see it: this bookmark outlives her seat, and the list of saved
      // messages below must leave it out.
      await layla.save(id, message.id, {});
      await layla.leave(id);
    }
    // A conversation she rightly belongs to. It gets her past the check on participants, so that
    // only the check on the message itself can refuse her.
    const own = await layla.startDirect({ userId: yusuf.id });
    const text = { body: 'x', clientId: 'client-id' };
    // Each call is sent the first of these that its schema accepts, so that the refusal comes from
    // the lookup and not from a malformed body. A call without a schema takes the empty one. A new
    // call whose schema accepts none of them needs a body added here.
    const bodies = [
      {},
      { body: 'x' },
      text,
      { emoji: '👍' },
      { to: own.id },
      { options: [0] },
      { muted: true },
      { messageId: message.id },
      { userIds: [layla.id] },
      { sendAt: '2999-01-01T00:00:00Z', message: text },
    ];

    for (const [route, { schema }] of Object.entries(CHAT_CALLS)) {
      // A key such as "POST communications/channels/:id/join" falls into its method and its path
      // pattern.
      const [method = '', pattern = ''] = route.split(' ');
      const body = JSON.stringify(bodies.find((one) => schema?.safeParse(one).success ?? true));
      // A message is not reached through a conversation of one's own either.
      const ways = pattern.includes(':messageId')
        ? [id, own.id]
        : pattern.includes(':id')
          ? [id]
          : [];
      // Patterns without an id give no ways and are skipped here. The lists among them are checked
      // further down, by what they contain.
      for (const way of ways) {
        const path = `${COMPANY}/${pattern.replace(':id', way).replace(':messageId', message.id)}`;
        // The body is left out for GET, because a web request with that method may not carry one.
        const answer = await layla.browser.send(path, {
          method,
          ...(method !== 'GET' && { body }),
        });
        // The route is passed along so that a failure names the call that let her in.
        expect(answer.status, route).toBe(404);
      }
    }
    // Her own conversation is a valid address, so these fail only if the message named in the
    // query is looked up within that conversation.
    for (const asked of [{ around: message.id }, { thread: message.id }]) {
      await expect(layla.messages(own.id, asked)).rejects.toMatchObject(NOT_FOUND);
    }
    for (const named of [{ replyToId: message.id }, { threadRootId: message.id }]) {
      await expect(layla.say(own.id, 'x', named)).rejects.toMatchObject(NOT_FOUND);
    }
    await expect(layla.upload(id, note, 'x.txt')).rejects.toMatchObject(NOT_FOUND);
    for (const way of [id, own.id])
      expect(await layla.download(way, file.id)).toMatchObject(NOT_FOUND);
    // These have no conversation in their path and so succeed. What counts is that the id of the
    // group appears nowhere in the answers, not even when she searches by that very id.
    const lists = [
      layla.conversations(),
      layla.channels(),
      layla.saved(),
      layla.search({ q: 'zebra' }),
      layla.search({ conversationId: id }),
    ];
    expect(JSON.stringify(await Promise.all(lists))).not.toContain(id);
  },
);

test('events reach participants only, on the stream and in the office', async () => {
  const office = await openLiveOffice();
  const sarah = await chatClient(office.service, 'manager');
  const yusuf = await chatClient(office.service, 'employee');
  const layla = await chatClient(office.service, 'owner');
  const { id } = await sarah.createGroup({ title: 'Terrace', userIds: [yusuf.id] });
  // Both listen before anything is said. The first entry of each stream is cut off below, so the
  // comparisons begin with what the actions caused.
  const [inside, outside] = [await yusuf.listen(), await layla.listen()];
  const walkers = [
    await office.enter('employee'),
    await office.enter('owner'),
    await office.enter('guest'),
  ];

  await sarah.signalTyping(id);
  // Layla is mentioned although she has no seat in the group. Posting keeps only mentions of
  // people with a seat, so neither that nor the urgency may reach her.
  await sarah.say(id, 'Hello', { mentions: [layla.id], priority: 'urgent' });
  // Something she may hear, sent last. It shows that her stream works, so the absence of the
  // group's events means something.
  const open = await sarah.startDirect({ userId: layla.id });
  await sarah.say(open.id, 'This one is for you');
  await office.settle();

  const typist = { userId: sarah.id, name: 'Sarah Mitchell' };
  const notified = { conversationId: '' };
  const participants = [{ userId: sarah.id }, { userId: yusuf.id, presence: 'online' }];
  const forYusuf = {
    conversationId: id,
    listed: { name: 'Terrace', unreadCount: 1, participants },
  };
  const forLayla = { conversationId: open.id, listed: { name: 'Sarah Mitchell' } };
  // Polled, because events arrive after the calls have returned. An array must match in length
  // too, so one event too many fails here as well.
  await expect.poll(() => outside.slice(1)).toMatchObject([['changed', forLayla]]);
  expect(inside.slice(1)).toMatchObject([
    ['typing', { conversationId: id, ...typist }],
    ['changed', forYusuf],
    ['changed', notified],
  ]);
  // In the order they entered: employee, owner, guest. The guest is in neither conversation and
  // receives nothing.
  expect(walkers.map((one) => one.received('communication.changed'))).toMatchObject([
    [forYusuf, notified],
    [forLayla],
    [],
  ]);
  expect(walkers.map((one) => one.received('communication.typing').length)).toEqual([1, 0, 0]);
  expect(JSON.stringify(await layla.browser.get(`${COMPANY}/company/notifications`))).not.toContain(
    id,
  );

  // A visitor is found among the live sessions of the office, so this works only because the guest
  // entered above.
  const visit = await sarah.startDirect({ visitId: GUEST.actorId });
  await office.settle();
  expect(visit.name).toBe(GUEST.name);
  expect(visit.participants[1]).not.toHaveProperty('userId');
  // Compared exactly: the guest is told which conversation changed, without the list entry that
  // members receive.
  expect(walkers[2]?.received('communication.changed')).toEqual([{ conversationId: visit.id }]);
});

test('a file stays with its conversation, and only forwarding takes a copy elsewhere', async () => {
  const { service, sarah, yusuf, layla, id } = await startChatGroup();
  const other = await sarah.startDirect({ userId: layla.id });
  const file = await sarah.upload(id, note, 'plan.txt');
  const attachments = [{ fileId: file.id }];

  // A file can be attached only in the conversation it was uploaded to, and only by the person who
  // uploaded it.
  await expect(sarah.say(other.id, '', { attachments })).rejects.toMatchObject(REFUSED);
  await expect(yusuf.say(id, '', { attachments })).rejects.toMatchObject(REFUSED);
  // Until a message carries the file, not even another participant can fetch it.
  expect(await yusuf.download(id, file.id)).toMatchObject(NOT_FOUND);
  const message = await sarah.say(id, '', { attachments });
  expect(await (await yusuf.download(id, file.id)).text()).toBe('the plan');

  const copy = await sarah.forward(id, message.id, { to: other.id });
  // Removing the original takes its file away from Yusuf, while Layla can still read the copy in
  // the other chat.
  await sarah.remove(id, message.id);
  expect(await yusuf.download(id, file.id)).toMatchObject(NOT_FOUND);
  const copied = await layla.download(other.id, copy.attachments[0]?.fileId ?? '');
  expect([copy.forwarded, await copied.text()]).toEqual([{ name: 'Sarah Mitchell' }, 'the plan']);

  // A reader built by hand with an outsider's view: the name of the person a message was forwarded
  // from must then come from the alias, not from the account.
  const outsider = { aliasOf: () => 'Reception', showsAvailability: () => false };
  const visitor = { ...service, account: { id: 'visit', name: 'Guest' }, outsider };
  const seen = messageFor(visitor, messagesOf(service).get(copy.id));
  expect(seen.forwarded).toEqual({ name: 'Reception' });
});

// The content is the same SVG markup each time and only the claimed type varies. Of these types
// audio alone is shown inline, and its codecs parameter must not prevent that.
test.each([
  ['image/svg+xml', 'attachment'],
  ['text/html', 'attachment'],
  ['image/png', 'attachment'],
  ['audio/webm;codecs=opus', 'inline'],
])('markup that calls itself %s is served as %s, never as a page', async (type, disposition) => {
  const { sarah, id } = await startChatGroup();
  // U+202E turns the text after it around, so this name would be displayed as "aexe.png". The
  // character must come back as an underscore.
  const file = await sarah.upload(
    id,
    new Blob(['<svg onload="alert(1)"/>'], { type }),
    'a\u202egnp.exe',
  );
  const { headers } = await sarah.download(id, file.id);
  expect(file.name).toBe('a_gnp.exe');
  expect(headers.get('Content-Disposition')?.split(';')[0]).toBe(disposition);
  expect(headers.get('Content-Type')).not.toContain('html');
  // Without this header a browser may guess the type from the content and treat the markup as a
  // page.
  expect(headers.get('X-Content-Type-Options')).toBe('nosniff');
});
