/*
 * Checks what becomes of the things somebody holds when they are removed from a company, across
 * its areas. One test makes sure that each area either reacts to a departure or has a reason here
 * for not doing so. The others use the sample company: they give somebody meetings, links, chats
 * or agreements, remove them through the owner's call, and then look at the records and at who was
 * told. Two of them also bring the person back, to see what is restored and what stays closed.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import { addMember } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { AREAS } from './areas.ts';
import { switchesOf } from './automation/recipes.ts';
import { bookingsOf } from './bookings/booking-records.ts';
import { deals } from './customers/deals.ts';
import { invoices } from './finance/finance-records.ts';
import { mailboxesOf } from './mailbox/mailboxes.ts';
import { meetingsOf } from './meetings/meetings.ts';
import { createMeeting } from './meetings/new-meetings.ts';
import { notificationsFor, notify } from './notifications/notifications.ts';
import { outboxIn } from './outbox/outbox.ts';
import { newRecipient } from './sign/envelope/drafts.ts';
import { envelopesOf } from './sign/envelopes.ts';
import { publicLinkState, publicLinksIn } from './sign/public-links.ts';
import { addPublicLink, sendRequest } from './sign/testing/sent-request.ts';
import { inboxesOf } from './support/setup-records.ts';

/** Where nothing waits for somebody who has left, and why. */
const SILENT: Record<string, string> = {
  accounts: 'an account outlasts every company',
  admin: 'a log names people for good',
  'ai-employees': 'without a manager, whoever administers them decides',
  channels: 'connections belong to the company',
  companies: 'the last owner stays',
  consent: 'names nobody',
  desktop: 'devices belong to the account',
  files: 'a file has readers, and the company its administrators',
  google: 'belongs to the account',
  guests: 'a link finds another host by itself',
  headsets: 'devices belong to the account',
  instant: 'a trial has nobody but its owner',
  integrations: 'a personal drive stays its owner’s, and its links work on',
  live: 'ends the visit when it hears of the change',
  mail: 'whoever approves campaigns hears of them',
  media: 'closes the rooms when it hears of the change',
  members: 'the removal itself',
  notifications: 'are read by members only',
  outbox: 'names nobody',
  privacy: 'what somebody asked for about themselves goes on',
  'public-office': 'desks call whoever is there',
  records: 'keeps nothing of its own',
  visitors: 'whoever manages visitors lets them in',
  voice: 'keeps nothing',
  worlds: 'belong to the company',
};

test('every area passes on what somebody held, or says why there is nothing', () => {
  // The comparison works both ways. An area without `memberLeft` needs a reason in `SILENT`, and a
  // reason has to go once its area gains that handler or is no longer listed.
  const silent = AREAS.filter(({ memberLeft }) => !memberLeft).map(({ name }) => name);
  expect(silent.sort()).toEqual(Object.keys(SILENT).sort());
});

async function company() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  // Goes through the owner's own call, so that the removal runs as it does in use, whereas
  // notifications are read straight from the store.
  const remove = (who: SampleKey) =>
    owner.calls<MemberCalls>()('POST members/:id/remove')(samplePerson(who).memberId);
  const takenOver = (by: SampleKey) =>
    notificationsFor(service, samplePerson(by).accountId).filter(
      ({ kind }) => kind === 'taken_over',
    );
  return { service, owner, remove, takenOver };
}

/**
 * Adds the same account again, and as an employee whatever the role was before. Nothing of what
 * was held is handed back here, so whatever reappears comes from the areas themselves.
 */
const returnOf = (service: TestService, who: SampleKey) =>
  service.store.transaction(() =>
    addMember(service, { accountId: samplePerson(who).accountId, role: 'employee' }),
  );

test('who comes back reads nothing that was written in private meanwhile', async () => {
  const { service, remove, takenOver } = await company();
  const [sales, manager] = [samplePerson('sales'), samplePerson('manager')];
  const founder = (await service.signIn('sales')).calls<ChatCalls & MeetingCalls>();
  const group = await founder('POST communications/conversations/group')({
    title: 'Fair stand',
    userIds: [manager.accountId, samplePerson('owner').accountId],
  });
  const direct = await founder('POST communications/conversations/direct')({
    userId: manager.accountId,
  });
  // Due in exactly an hour. By then its author has been removed, so it mustn't be sent in their
  // name.
  await founder('POST communications/conversations/:id/scheduled')(direct.id, {
    sendAt: timestamp(service.clock, HOUR_MS),
    message: { clientId: randomUUID(), body: 'See you at the fair' },
  });
  const hello = sampleId('mailbox hello');
  const [inbox] = inboxesOf(service).all();
  const inboxId = inbox?.id ?? '';
  // Makes the leaver the only reader. Taking them off would leave an empty list, and the end of
  // the test expects the owner there in their place.
  await service.store.transaction(() =>
    inboxesOf(service).update(inboxId, { memberUserIds: [sales.accountId] }),
  );
  const { envelope } = await sendRequest(service, { envelope: { sharedWith: [sales.accountId] } });
  // Without a start time the meeting can be joined right away, which happens below. The leaver is
  // thus both invited to it and inside it when the removal comes.
  const running = createMeeting(
    { ...service, account: { id: manager.accountId, name: manager.name } },
    MeetingInput.parse({ title: 'Salaries', type: 'team', invitees: [sales.accountId] }),
  );
  await founder('POST communications/meetings/:id/join')(running.id);
  // Makes the leaver present shortly before the removal, so that the `offline` expected later
  // comes from leaving and not from having been idle.
  await founder('POST communications/chat/presence')();
  await remove('sales');
  const colleague = (await service.signIn('manager')).calls<ChatCalls & MeetingCalls>();
  const write = () =>
    colleague('POST communications/conversations/:id/messages')(direct.id, {
      clientId: randomUUID(),
      body: 'Are you there?',
    });
  const call = { type: 'direct_call' as const, title: 'Call', invitees: [sales.accountId] };
  // A message in an existing conversation and a new call are both refused with the same code.
  // `write` is used again after the return, when it has to succeed.
  for (const attempt of [write, () => colleague('POST communications/meetings')(call)])
    await expect(attempt()).rejects.toMatchObject({ code: 'PERSON_HAS_LEFT' });
  const left = await colleague('GET communications/conversations')();
  // The group lost the person who opened it, so the manager can now run it and is told so. The
  // direct conversation stays in the list, with the leaver shown as offline.
  expect(left.find(({ id }) => id === group.id)).toMatchObject({ canManage: true });
  const { participants = [] } = left.find(({ id }) => id === direct.id) ?? {};
  const partner = participants.find(({ userId }) => userId === sales.accountId);
  expect(partner?.presence).toBe('offline');
  expect(takenOver('manager').map(({ title }) => title)).toContain('Fair stand');

  // Remembered so that it can be compared after the return, which mustn't tell the owner of any
  // further handover.
  const told = takenOver('owner');
  const missed = { kind: 'meeting_reminder', title: 'In ten minutes' };
  // Sent while the person is no member. It has to stay out of their news, also once they are back.
  await service.store.transaction(() => notify(service, [sales.accountId], missed));
  // Brings the scheduled message to its time while its author is away. Instead of being delivered,
  // it comes first in their news after the return, as `chat_unsent`, with the text as its title.
  await service.clock.advance(HOUR_MS);
  await returnOf(service, 'sales');
  const news = notificationsFor(service, sales.accountId);
  expect(news.map(({ title }) => title)).not.toContain(missed.title);
  expect(news[0]).toMatchObject({ kind: 'chat_unsent', title: 'See you at the fair' });
  await write();
  expect(takenOver('owner')).toEqual(told);
  const back = await service.signIn('sales');
  const ids = (await back.calls<ChatCalls>()('GET communications/conversations')()).map(
    ({ id }) => id,
  );
  // The direct conversation is theirs again, but not the group, the meeting, the mailbox or the
  // shared envelope. Those went on without them, and coming back alone gives no right to read
  // them.
  expect(ids).toContain(direct.id);
  expect(ids).not.toContain(group.id);
  const meetings = await back.calls<MeetingCalls>()('GET communications/meetings')();
  expect(meetings.map(({ id }) => id)).not.toContain(running.id);
  expect(
    mailboxesOf(service)
      .get(hello)
      .members.map(({ userId }) => userId),
  ).not.toContain(sales.accountId);
  expect(envelopesOf(service).get(envelope.id).sharedWith).toEqual([]);
  // Still a private one: without readers it would be everybody's.
  expect(inboxesOf(service).get(inboxId).memberUserIds).toEqual([samplePerson('owner').accountId]);
});

test('what somebody held goes to somebody, who is told', async () => {
  const { service, owner, remove, takenOver } = await company();
  const { accountId, name } = samplePerson('admin');
  const startsAt = timestamp(service.clock, 48 * HOUR_MS);
  // The invitee matters: the meeting passes to somebody who is to attend it, here finance, and not
  // simply to the owner.
  const meeting = createMeeting(
    { ...service, account: { id: accountId, name } },
    MeetingInput.parse({
      title: 'Office lease',
      type: 'team',
      startsAt,
      invitees: [samplePerson('finance').accountId],
    }),
  );
  // One link that the leaver only created, and below a second one on which they also sign as a
  // fixed recipient. Together they make the two `signingLinks` expected further down.
  await addPublicLink(service, { createdBy: accountId, fixedRecipients: [] });
  const roleId = sampleId('sign role employment 2');
  const slug = await addPublicLink(service, {
    templateId: sampleId('sign template employment'),
    publicRoleId: sampleId('sign role employment 1'),
    fixedRecipients: [{ roleId, name, email: 'admin@sample.example', userId: accountId }],
  });
  const sent = await sendRequest(service, { envelope: { senderId: accountId } });
  const [invoice] = invoices.all(service).filter(({ status }) => status === 'sent');
  if (!invoice) throw new Error('No invoice awaits its payment');
  // The sample invoice, booking and deal belong to whoever the sample chose, so each is first made
  // over to the leaver. Otherwise the removal would have nothing to pass on there.
  invoices.change(service, invoice, 'updated', { created_by: accountId });
  const [booking] = bookingsOf(service).where({ startsAt: { from: timestamp(service.clock) } });
  bookingsOf(service).update(booking?.id ?? '', { hostUserId: accountId, status: 'confirmed' });
  const deal = deals.all(service).find(({ status }) => status === 'open');
  if (deal) deals.change(service, deal, 'updated', { owner_user_id: accountId });
  const held = await owner.calls<MemberCalls>()('GET members/held')({ userId: accountId });
  // The recipe isn't set up in this test: `deal_handover` is the leaver's from the sample on.
  // Agreements are only compared with zero, since the envelope sent above needn't be the only one.
  expect(held).toMatchObject({ meetings: 1, signingLinks: 2, invoices: 1, recipes: 1 });
  expect(held.agreements).toBeGreaterThan(0);
  await remove('admin');

  expect(meetingsOf(service).get(meeting.id).hostId).toBe(samplePerson('finance').accountId);
  // Gathers whoever now stands behind the envelope, the recipe and every public link, so that a
  // single check covers them. It asks only that the leaver is gone from them.
  const heirs = [
    envelopesOf(service).get(sent.envelope.id).senderId,
    switchesOf(service).get('deal_handover').accountId,
    ...publicLinksIn(service)
      .all()
      .map(({ createdBy }) => createdBy),
  ];
  expect(heirs).not.toContain(accountId);
  const [countersigned] = publicLinksIn(service).where({ slug });
  // The second link needs a countersignature from somebody who has left. It has to stay usable, so
  // that signature must have passed to another person.
  expect(countersigned && publicLinkState(service, countersigned)).toBe('active');
  expect(takenOver('finance').map(({ title }) => title)).toContain('Office lease');
  const told = takenOver('owner').map(({ title }) => title);
  for (const thing of [
    booking?.title,
    booking?.guest.name,
    'Hand over to delivery',
    invoice.number,
    deal?.name,
  ])
    expect(told.join('\n')).toContain(thing);
  const lists = takenOver('owner').map(({ link }) => link);
  expect(lists).toContain('work/tasks?scope=all&unassigned=1');
});

test('a contract that awaits somebody who left goes to them only when the sender says so', async () => {
  const { service, owner, remove } = await company();
  const { accountId: userId, name, email } = samplePerson('employee');
  // The `userId` ties the recipient to a member account, and with it to that member's departure
  // and return.
  const person = { name, email, userId, role: 'approver', routingOrder: 1 } as const;
  const signer = await service.store.transaction(() => newRecipient(service, person));
  const { envelope } = await sendRequest(service, { signer });
  // Counts over the whole outbox, but only mails to this address that carry a link, which are the
  // ones that would open the contract.
  const mails = () => outboxIn(service).filter(({ to, link }) => to === email && link).length;
  await remove('employee');
  // Ten days leave time for reminders to fall due. None may go to the address of somebody who has
  // left, and the sender hears of the departure instead.
  await service.clock.advance(10 * 24 * HOUR_MS);
  expect(mails()).toBe(0);
  const news = () =>
    notificationsFor(service, samplePerson('owner').accountId).map(({ title }) => title);
  const toldOfLeaving = expect.stringContaining(`${name} has left the company`);
  expect(news()).toContainEqual(toldOfLeaving);

  await returnOf(service, 'employee');
  await service.clock.advance(0);
  // The notice to the sender is withdrawn, as there is nothing left to settle. The returned member
  // gets the invitation as a notification, and the recipient counts as `sent`.
  expect(news()).not.toContainEqual(toldOfLeaving);
  expect(notificationsFor(service, userId)[0]).toMatchObject({ kind: 'sign.invitation' });
  expect(envelopesOf(service).get(envelope.id).recipients[0]?.delivery.state).toBe('sent');
  await remove('employee');

  const correct = owner.calls<AgreementCalls>()('POST sign/envelopes/:id/correct');
  // Name and address stay exactly as they were. What counts is that the sender confirms them after
  // the departure, and this is what releases the mail.
  await correct(envelope.id, { recipientId: signer.id, name, email, reason: 'Their own' });
  // The count starts from the beginning of the test, so a total of one also means that neither the
  // first sending nor the return had mailed a link.
  expect(mails()).toBe(1);
});
