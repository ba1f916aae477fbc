/*
 * Plays the rules of conversations through chat clients of several people, each test with a group
 * of its own. Most checks compare what one person sees after another has acted, and refusals are
 * told apart by their status. Where time matters, the test moves the service's clock and does not
 * wait.
 */
import { expect, test } from 'vitest';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { samplePerson } from '#service/sample/people.ts';
import { chatClient } from './testing/chat-client.ts';
import { startChatGroup } from './testing/chat-group.ts';

test('unread counts and read marks follow reading, and each member’s wish for privacy', async () => {
  const { sarah, yusuf, id } = await startChatGroup();
  const first = await sarah.say(id, 'one');
  const second = await sarah.say(id, 'two');
  await yusuf.say(id, 'own words');
  await sarah.say(id, 'aside', { threadRootId: first.id });
  const seenUntil = async () =>
    (await sarah.listed(id))?.participants.find(({ userId }) => userId === yusuf.id)?.lastReadAt;
  // Of the four messages two count for Yusuf: "own words" is his, and "aside" stays in its thread.
  // He has read nothing yet, so Sarah sees no mark.
  expect([(await yusuf.listed(id))?.unreadCount, await seenUntil()]).toEqual([2, null]);

  await yusuf.markRead(id);
  expect((await yusuf.listed(id))?.unreadCount).toBe(0);
  // Unread again from "two" on. The later messages still do not count, which leaves one.
  await yusuf.markUnread(id, { messageId: second.id });
  expect((await yusuf.listed(id))?.unreadCount).toBe(1);
  // What Sarah was told stays: marking as unread does not move the seen mark back before "two".
  expect(((await seenUntil()) ?? '') >= second.sentAt).toBe(true);

  await yusuf.updateMemberSettings({ readReceipts: false });
  // The wish works both ways: Sarah loses sight of his mark, and his own view says that he gets
  // none either.
  expect([await seenUntil(), (await yusuf.listed(id))?.receipts]).toEqual([null, false]);
});

test('what was read, or made quiet, on one device is told to the person’s others', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  await sarah.say(id, 'Can you come?', { mentions: [yusuf.id] });
  const told: string[][] = [];
  service.events.on('chatChanged', ({ change, personIds }) => {
    if (change.conversationId === '') told.push(personIds);
  });
  await yusuf.markRead(id);
  // Reading again changes nothing, so `told` must still hold a single entry afterwards.
  await yusuf.markRead(id);
  expect(told).toEqual([[yusuf.id]]);
  await yusuf.updateMemberSettings({ quietFrom: 18, quietTo: 8 });
  expect(told).toEqual([[yusuf.id], [yusuf.id]]);
});

test('a mute, a status and being online all run out by the service’s clock', async () => {
  const { service, sarah, yusuf, id } = await startChatGroup();
  const inAnHour = timestamp(service.clock, HOUR_MS);
  // The same instant as `inAnHour`, written differently: at 09:00Z this gives 12:00+02:00, which
  // is 10:00Z. The mute must come back in UTC.
  const withOffset = timestamp(service.clock, 3 * HOUR_MS).replace('Z', '+02:00');
  await yusuf.setSettings(id, { mutedUntil: withOffset });
  await yusuf.updateMemberSettings({ statusText: 'Lunch', statusUntil: inAnHour });
  await yusuf.signalPresence();
  const shown = async () => {
    const person = (await sarah.people()).find(({ userId }) => userId === yusuf.id);
    return [(await yusuf.listed(id))?.mutedUntil, person?.statusText, person?.presence];
  };
  expect(await shown()).toEqual([inAnHour, 'Lunch', 'online']);
  // Lands exactly on the end of the mute and the status, so the end itself already counts as over.
  // The one presence signal lasts only 150 seconds and is long spent.
  await service.clock.advance(HOUR_MS);
  expect(await shown()).toEqual([null, null, 'offline']);
});

test('two people have one direct chat, which each sees under the other’s name', async () => {
  const { yusuf, layla } = await startChatGroup();
  // Both start at once, so neither can simply find a conversation that the other had finished
  // making.
  const [one, other] = await Promise.all([
    yusuf.startDirect({ userId: layla.id }),
    layla.startDirect({ userId: yusuf.id }),
  ]);
  expect([one.id, one.name, other.name]).toEqual([other.id, 'Layla Haddad', 'Yusuf Karim']);
  await expect(yusuf.leave(one.id)).rejects.toMatchObject({ status: 409 });
  await expect(layla.addMembers(one.id, { userIds: [yusuf.id] })).rejects.toMatchObject({
    status: 403,
  });
  await expect(yusuf.startDirect({ userId: 'a stranger' })).rejects.toMatchObject({ status: 400 });
});

test('the general channel holds everyone for good; other channels are joined if they are public', async () => {
  const { service, sarah, yusuf, layla } = await startChatGroup();
  const general = await (await chatClient(service, 'newcomer')).general();
  expect(general).toMatchObject({
    channelKey: 'general',
    unreadCount: 0,
    participants: { length: 10 },
  });
  await expect(yusuf.leave(general.id)).rejects.toMatchObject({ status: 409 });
  await expect(layla.update(general.id, { archived: true })).rejects.toMatchObject({ status: 409 });

  const open = await sarah.createChannel({ title: 'Open' });
  const closed = await sarah.createChannel({ title: 'Closed', visibility: 'private' });
  await sarah.say(open.id, 'Before you came');
  expect((await yusuf.channels()).at(-1)).toMatchObject({
    title: 'Open',
    joined: false,
    members: 1,
  });
  // The message from before he joined is not unread for him, and joining does not make him a
  // manager.
  expect(await yusuf.joinChannel(open.id)).toMatchObject({ unreadCount: 0, canManage: false });
  // A private channel answers 404 and not 403, so the refusal does not reveal that it exists.
  await expect(layla.joinChannel(closed.id)).rejects.toMatchObject({ status: 404 });
});

test('a manager’s role is handed on, and a chat archived for everyone can only be exported', async () => {
  const { sarah, yusuf, layla, id } = await startChatGroup();
  await expect(yusuf.update(id, { topic: 'Mine' })).rejects.toMatchObject({ status: 403 });
  await sarah.say(id, 'Goodbye');
  // Yusuf was refused the topic a moment ago. That he can now add Layla and archive the group
  // shows that the role passed to him.
  await sarah.leave(id);
  await yusuf.addMembers(id, { userIds: [layla.id] });
  await yusuf.update(id, { archived: true });

  expect(await layla.listed(id)).toBeUndefined();
  await expect(layla.say(id, 'Hello?')).rejects.toMatchObject({ status: 404 });
  // Managing the group is not enough for an export: Yusuf is refused, while Layla gets the
  // messages though the chat is gone from her list.
  await expect(yusuf.export(id)).rejects.toMatchObject({ status: 403 });
  expect((await layla.export(id)).messages).toMatchObject([{ body: 'Goodbye' }]);
});

test('a group whose manager may no longer chat gets another', async () => {
  const { service, yusuf, id } = await startChatGroup();
  const manager = membersOf(service).get(samplePerson('manager').memberId);
  await service.store.transaction(() => saveMember(service, { ...manager, role: 'without chat' }));
  // The area hands groups on through the clock with a delay of 0, so the clock has to move before
  // Yusuf can manage.
  await service.clock.advance(1);
  expect(await yusuf.update(id, { topic: 'Mine' })).toMatchObject({ canManage: true });
});
