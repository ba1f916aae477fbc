/*
 * Each test starts a whole service, lets a customer write through `receiveMessage`, and has the
 * desk or the assistant copy the words into other records. Then the words are forgotten, by
 * `eraseIdentity` or by the keeping times, and what is left is compared with what may stay. Two
 * tests search the stored JSON of the records through `placesOf`, so a new collection that copies
 * a customer's words makes them fail without being named here. The other two read tasks and
 * conversations directly, for names that must not change and for openings that have to be
 * restored.
 */
import { join } from 'node:path';
import Database from 'libsql';
import { expect, test } from 'vitest';
import type { SupportRuleCalls } from '#contracts/support/rule-calls.ts';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { askAilune } from '#service/areas/assistant/testing/ask.ts';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { temporaryDirectory } from '#service/testing/data-directory.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { rememberOpenings } from './conversations.ts';
import { receiveMessage } from './customer/customer-messages.ts';
import { conversationsOf, ticketsOf } from './desk-records.ts';
import { eraseIdentity } from './identities/privacy.ts';
import { supportId } from './sample/sample-setup.ts';
import { saveSupportSettings, supportSettingsOf } from './settings/support-settings.ts';
import { queuesOf } from './setup-records.ts';

/**
 * Has to be a phrase that no sample record contains, since the first test ends by expecting it
 * nowhere.
 */
const SECRET = 'velvet recliner';

/** The collections in which it stands, whatever they are for. */
function placesOf(words: string, { store }: TestService): string[] {
  const file = join(temporaryDirectory(), 'copy.sqlite');
  store.copyRecordsTo(file);
  // `LIKE` ignores the case of ASCII letters, so a copy in capitals is found too. A `%` or `_` in
  // the words would act as a wildcard.
  const sql = 'SELECT DISTINCT collection FROM records WHERE json LIKE ? ORDER BY collection';
  const copy = new Database(file);
  const rows = copy.prepare(sql).all(`%${words}%`) as { collection: string }[];
  copy.close();
  return rows.map(({ collection }) => collection);
}

// With `renamed`, the ticket's subject differs from the opening by the time of forgetting, so the
// task must be found by the opening. Without it, the subject still is the customer's text and has
// to be emptied. `stays` lists what may be left before the erasure at the end.
test.each([
  {
    when: 'the customer is erased',
    renamed: 'Load of a chair',
    stays: [],
    forget: (service: TestService, identityId: string) =>
      service.store.transaction(() => eraseIdentity(service, identityId)),
  },
  {
    when: 'the days are over for which messages are kept',
    // Somebody has published it as the company's own.
    stays: ['audit', 'support-help-articles'],
    async forget(service: TestService) {
      const settings = supportSettingsOf(service);
      await service.store.transaction(() =>
        saveSupportSettings(service, { ...settings, autoCloseDays: 1, messageRetentionDays: 2 }),
      );
      // Five days exceed both periods together, 1 + 2 = 3, so it does not matter whether the
      // second is counted from the message or from the closing.
      await service.clock.advance(5 * DAY_MS);
    },
  },
])('no record repeats what a customer wrote once $when', async ({ forget, renamed, stays }) => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const from = { handle: 'dana', displayName: 'Dana' };
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  const { conversationId, id: newestInbound } = await service.store.transaction(() =>
    receiveMessage(service, {
      channelId: supportId('channel web'),
      from,
      clientId: 'first',
      body: `I am diabetic: does the ${SECRET} hold 160 kilos, or a bit more?`,
    }),
  );
  await service.clock.advance(MINUTE_MS);
  const { identityId, ticketId } = conversationsOf(service).get(conversationId);
  // The page ties the thread to the ticket, and by that type and id `forgetCopies` looks for
  // quotes.
  await askAilune(owner, {
    text: 'Summarise this',
    page: { route: 'support', entityType: 'ticket', entityId: ticketId },
  });
  const desk = owner.calls<TicketCalls>();
  const { number, subject } = ticketsOf(service).get(ticketId);
  const task = `Today: #${number} ${subject}`;
  await desk('POST support/tickets/:id/tasks')(ticketId, { name: task });
  // This brings the words into the assistant's records by way of the task, which takes
  // `renameInTitles` and the quotes of type `task` to undo.
  await askAilune(owner, { text: `Mark the task "${task}" as done` });
  const help = owner.calls<SupportRuleCalls>();
  await help('POST support/help-articles')({
    title: subject,
    body: 'It holds 200 kilos.',
    language: 'en',
    status: 'published',
    position: 0,
    reviewBy: null,
  });
  // Or there would be nothing to forget.
  expect(placesOf(SECRET, service)).toEqual([
    'activity',
    'assistant-approvals',
    'assistant-messages',
    'assistant-threads',
    'audit',
    'notifications',
    'support-conversations',
    'support-events',
    'support-help-articles',
    'support-knowledge-gaps',
    'support-messages',
    'support-tickets',
    'tasks',
  ]);
  if (renamed) {
    const { version } = ticketsOf(service).get(ticketId);
    await desk('PATCH support/tickets/:id')(ticketId, { version, subject: renamed });
  }
  const another = await desk('POST support/tickets')({ subject: 'Fair in May' });
  // From here the conversation and its first ticket part ways, so `forgetCopies` has to find the
  // customer's own ticket by `conversationId`, not just by the conversation's `ticketId`.
  await desk('POST support/tickets/:id/merge')(ticketId, { targetTicketId: another.id });
  const { version } = ticketsOf(service).get(another.id);
  await desk('PATCH support/tickets/:id')(
    another.id,
    { version, status: 'resolved' },
    { seen: { newestInbound } },
  );
  await forget(service, identityId);
  expect(placesOf(SECRET, service)).toEqual(stays);
  // In the first case this erases the same identity a second time, which must neither fail nor
  // bring anything back.
  await service.store.transaction(() => eraseIdentity(service, identityId));
  expect(placesOf(SECRET, service)).toEqual([]);
});

test('no record has a name that an erased customer once had, also after two merges', async () => {
  const service = await startTestService();
  const desk = (await service.signIn('owner')).calls<TicketCalls>();
  const write = (handle: string, displayName: string) =>
    service.store.transaction(() => {
      const from = { handle, displayName };
      const channelId = supportId('channel web');
      const { conversationId } = receiveMessage(service, { channelId, from, body: 'Hello' });
      return conversationsOf(service).get(conversationId);
    });
  const others = [await write('omar', 'Omar Tamarind'), await write('lea', 'Lea Cardamom')];
  const { identityId, ticketId } = await write('dana', 'Dana Quillfeather');
  // The merges form a chain: Dana's ticket goes into Omar's, then Omar's into Lea's. After each
  // one Dana writes again on a resolved ticket, so her name also gets into records made after a
  // merge.
  let source = ticketId;
  for (const { ticketId: target } of others) {
    await desk('POST support/tickets/:id/merge')(source, { targetTicketId: target });
    await service.store.transaction(() => {
      ticketsOf(service).update(target, { status: 'resolved' });
    });
    await write('dana', 'Dana Quillfeather');
    source = target;
  }
  // `identify` overwrites the display name with this one. The identity no longer knows
  // "Quillfeather" when it is erased, so the old name must be found by other means.
  await write('dana', 'Dana');
  expect(placesOf('Quillfeather', service)).toContain('support-events');
  await service.store.transaction(() => eraseIdentity(service, identityId));
  expect(placesOf('Quillfeather', service)).toEqual([]);
  // Lea's ticket took in the others, yet her own name in its events has to survive Dana's erasure.
  expect(placesOf('Cardamom', service)).toContain('support-events');
});

test.each(['hi', '1', 'مرحبا'])('forgetting "%s" changes no other words', async (body) => {
  const service = await startTestService();
  const desk = (await service.signIn('owner')).calls<TicketCalls>();
  const { conversationId } = await service.store.transaction(() => {
    const from = { handle: 'dana', displayName: 'Dana' };
    return receiveMessage(service, { channelId: supportId('channel web'), from, body });
  });
  const { identityId, ticketId } = conversationsOf(service).get(conversationId);
  const { number } = ticketsOf(service).get(ticketId);
  // Each name continues one of the bodies: "#7 high priority" begins with "#7 hi", "#7 100 are
  // due" with "#7 1", and the Arabic one adds a vowel sign. `includes` in `forgetInTasks` matches
  // them, so the replacement itself must respect where a word ends.
  const own = ['high priority', '100 are due', 'مرحباً بالضيوف'].map((name) => `#${number} ${name}`);
  own.push('Ship a chair, refund 150');
  for (const name of [...own, `#${number} ${body}`]) {
    await desk('POST support/tickets/:id/tasks')(ticketId, { name });
  }
  await service.store.transaction(() => eraseIdentity(service, identityId));
  // The sample data may have tasks of its own; the last five are the four names above and the one
  // that repeats the body.
  const names = tasksOf(service).all().slice(-5);
  expect(names.map(({ name }) => name)).toEqual([...own, `#${number}`]);
});

test('older data tells what a customer wrote first, also after a merge', async () => {
  const service = await startTestService();
  const desk = (await service.signIn('owner')).calls<TicketCalls>();
  const { conversationId: id } = await service.store.transaction(() => {
    const from = { handle: 'dana', displayName: 'Dana' };
    return receiveMessage(service, { channelId: supportId('channel web'), from, body: SECRET });
  });
  const { id: targetTicketId } = await desk('POST support/tickets')({ subject: 'Fair in May' });
  const { ticketId } = conversationsOf(service).get(id);
  await desk('POST support/tickets/:id/merge')(ticketId, { targetTicketId });
  await service.store.transaction(() => {
    // Makes the conversation look like one stored without an opening. `forgetCopies` would then
    // skip its tasks and subjects. After the merge the target's subject, "Fair in May", is no
    // help, so the text has to come from elsewhere.
    conversationsOf(service).update(id, { opening: undefined });
    rememberOpenings(service);
  });
  expect(conversationsOf(service).get(id).opening).toBe(SECRET);
});
