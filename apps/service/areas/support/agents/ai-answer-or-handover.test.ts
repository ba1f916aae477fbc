/*
 * Runs an AI Employee inside a whole test service and checks when it quotes a help article,
 * returns a courtesy or leaves the customer to people. Each test calls `start` with the settings
 * that it varies. The `ask` it gets back stores an inbound message, moves the clock past the
 * answering delay and reads the conversation with what the employee has written there so far.
 * Replies therefore add up over several calls, in the order sent, and tests look at the last one
 * or at the whole list.
 */
import { expect, test } from 'vitest';
import { aiEmployeesOf, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { channelsOf, helpArticlesOf, queuesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket } from '#service/areas/support/tickets.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

const NOOR = sampleId('ai noor');

const PRIYA = samplePerson('support').accountId;
const ARTICLE = /^We deliver/;
/**
 * The start of the handover message in either language, so one pattern serves English and Arabic
 * questions.
 */
const PROMISE = /^(I am passing|أحوّل)/;

/**
 * `job` is laid over the stored employee, but its `escalation` would be overwritten below: changes
 * to that go into the second parameter.
 */
async function start(
  job: Partial<StoredAiEmployee>,
  escalation: Partial<StoredAiEmployee['escalation']> = {},
) {
  const service = await startTestService();
  const noor = aiEmployeesOf(service).get(NOOR);
  aiEmployeesOf(service).save({
    ...noor,
    greeting: '',
    ...job,
    escalation: { ...noor.escalation, userId: null, ...escalation },
  });
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  // The handle stays the same, so a later call continues the conversation of the earlier one.
  // `more` can add fields such as a file.
  async function ask(body: string, sender: { customerId?: string } = {}, more: object = {}) {
    const { conversationId } = await service.store.transaction(() =>
      receiveMessage(service, {
        channelId: supportId('channel web'),
        from: { handle: 'browser-dana', ...sender },
        body,
        ...more,
      }),
    );
    // The answer is due 1500 ms after the message, so 2000 ms let the job run before anything is
    // read.
    await service.clock.advance(2000);
    const conversation = conversationsOf(service).get(conversationId);
    // What colleagues write is outbound as well, so only the author tells which messages are the
    // employee's.
    const written = messagesOf(service)
      .where({ conversationId, direction: 'outbound' }, { orderBy: 'sentAt' })
      .filter(({ author }) => author.agentId === NOOR);
    // Notes to the team are outbound like replies to the customer; only their kind sets them
    // apart.
    const said = (kind: string) =>
      written.filter((one) => one.kind === kind).map(({ body: text }) => text);
    return { conversation, replies: said('message'), notes: said('note') };
  }
  return { service, ask };
}

test('one that only drafts leaves its answer to the team, and the customer unanswered', async () => {
  const { service, ask } = await start({ autonomy: 'draft_only' });
  const { conversation, replies, notes } = await ask('What are your delivery times?');
  expect(replies).toEqual([]);
  expect(notes).toEqual([
    expect.stringMatching(/^🤖 AI handoff\n.*\n\nSuggested reply:\nWe deliver/),
  ]);
  // A note is no answer: the customer keeps waiting, and below neither the preview nor the first
  // response may change because of it.
  expect(conversation).toMatchObject({ aiState: 'handed_off', waitingSince: expect.any(String) });
  expect(conversation.preview).toBe('What are your delivery times?');
  expect(ticketsOf(service).get(conversation.ticketId).sla.firstResponseAt).toBeNull();
  const [notice] = notificationsFor(service, PRIYA);
  expect(notice?.link).toBe(`support/inbox/${conversation.id}`);
});

test('it does only what its tools allow, and hands over what it may not answer', async () => {
  const question = 'What are your delivery times?';
  // Each set of tools gets a service of its own, so no case sees the messages of another. All of
  // them must end in a handover.
  const allowed = async (...tools: string[]) => {
    const { conversation, replies, notes } = await (await start({ tools })).ask(question);
    expect(conversation.aiState).toBe('handed_off');
    return { replies, notes };
  };
  const promise = [expect.stringMatching(PROMISE)];
  // Without the tool for sending, the customer hears nothing. Without the one for notes, the note
  // holds the suggestion but not the question.
  expect(await allowed('search_knowledge', 'draft_support_reply')).toEqual({
    replies: [],
    notes: [expect.stringMatching(/^🤖 AI handoff\nSuggested reply:\nWe deliver/)],
  });
  // Without "search_knowledge" there is no article to quote, so the customer gets the promise and
  // the note only repeats the question.
  expect(await allowed('send_support_reply', 'create_internal_support_note')).toEqual({
    replies: promise,
    notes: [`🤖 AI handoff\n${question}`],
  });
  // With neither a question nor a suggestion to pass on, no note is written at all.
  expect(await allowed('send_support_reply')).toEqual({ replies: promise, notes: [] });
});

test('a word that calls a person also counts in an earlier line of the same question', async () => {
  const { service, ask } = await start({}, { keywords: ['Lawyer'], userId: PRIYA });
  const from = { handle: 'browser-dana' };
  // The clock does not move after this line, so it is still unanswered when the next one arrives
  // and both are judged together. "LAWYERS" must match "Lawyer" in spite of its capitals and its
  // ending.
  await service.store.transaction(() =>
    receiveMessage(service, { channelId: supportId('channel web'), from, body: 'My LAWYERS ask!' }),
  );
  const { conversation, replies } = await ask('What are your delivery times?');
  expect(replies).toEqual([expect.stringMatching(PROMISE)]);
  expect(conversation).toMatchObject({ assignee: { userId: PRIYA }, aiState: 'handed_off' });
});

test('a word that only ends like one that calls a person does not', async () => {
  // "livery" stands at the end of "delivery": a keyword has to match from the start of a word.
  const { ask } = await start({}, { keywords: ['livery'] });
  const { conversation } = await ask('What are your delivery times?');
  expect(conversation.aiState).toBe('active');
});

test('a customer whom its answer would not reach is left to the team', async () => {
  const { service, ask } = await start({});
  // Words reach the customer only while the channel is "connected". In any other state even the
  // promise of a colleague would be lost, so none is sent.
  channelsOf(service).update(supportId('channel web'), { status: 'needs_attention' });
  const { conversation, replies } = await ask('What are your delivery times?');
  expect(replies).toEqual([]);
  expect(conversation).toMatchObject({ aiState: 'handed_off', waitingSince: expect.any(String) });
  const [notice] = notificationsFor(service, PRIYA);
  expect(notice?.link).toBe(`support/inbox/${conversation.id}`);
});

test('after its last reply it hands over to the queue of its settings', async () => {
  const queueId = supportId('queue billing');
  const { ask } = await start({}, { maxAiReplies: 1, queueId });
  expect((await ask('What are your delivery times?')).conversation.aiState).toBe('active');
  // This question has an article, too, so only the limit can cause the handover: one reply has
  // been given and one is allowed.
  const { conversation, replies } = await ask('What about warranty and repairs?');
  expect(replies).toEqual([expect.stringMatching(ARTICLE), expect.stringMatching(PROMISE)]);
  expect(conversation).toMatchObject({ queueId, aiState: 'handed_off' });
});

test('its greeting opens its first message only', async () => {
  const { ask } = await start({ greeting: 'I am Noor.' });
  await ask('What are your delivery times?');
  const { replies } = await ask('What about warranty and repairs?');
  expect(replies).toEqual([
    expect.stringMatching(/^I am Noor\.\n\nWe deliver/),
    expect.stringMatching(/^Joinery/),
  ]);
});

test('on a channel that it does not work, it neither gets nor answers customers', async () => {
  const { service, ask } = await start({ channels: ['email'] });
  const { conversation } = await ask('What are your delivery times?');
  // Null and not "handed_off": the employee was never given the conversation.
  expect(conversation.aiState).toBeNull();
  const assignee = { kind: 'ai_agent', id: NOOR, userId: null, name: 'Noor' } as const;
  // Given to it by hand, it still may not talk on this channel, so what it found goes into a note.
  changeTicket(service, ticketsOf(service).get(conversation.ticketId), { assignee });
  const { replies, notes } = await ask('What about warranty and repairs?');
  expect([replies, notes]).toEqual([[], [expect.stringContaining('Joinery')]]);
});

// With escalation on, the conversation never reaches the employee, so its state is null and not
// "handed_off".
test.each([
  { vipEscalate: true, aiState: null },
  { vipEscalate: false, aiState: 'active' },
])('a customer with the tag VIP, vipEscalate being $vipEscalate', async (row) => {
  const { service, ask } = await start({}, { vipEscalate: row.vipEscalate });
  const customerId = sampleId('customer marina');
  // The tag is in capitals and not the first one, as the comparison ignores case and looks at all
  // tags.
  const tags = ['Hotels', 'VIP'];
  customers.change(service, { id: customerId, version: 1 }, 'updated', { tags });
  const { conversation } = await ask('What are your delivery times?', { customerId });
  expect(conversation.aiState).toBe(row.aiState);
});

test('thanks need no colleague, but one question among others that it cannot answer does', async () => {
  const { ask } = await start({});
  await ask('What are your delivery times?');
  const thanked = await ask('Great, thank you!');
  expect(thanked.replies.at(-1)).toBe('You are welcome!');
  // The welcome ends the wait, unlike a promise, after which the customer still waits for a
  // person.
  expect(thanked.conversation).toMatchObject({ aiState: 'active', waitingSince: null });
  // The last line has an article, but one sentence without an answer holds back the whole reply.
  // Quoting only the article would leave the broken table unnoticed.
  const { replies } = await ask(
    'Hello again. My table is broken.\nWhat about warranty and repairs?',
  );
  expect(replies.at(-1)).toMatch(PROMISE);
});

// Each question is stopped by a different guard: an article must mention Ramadan itself to answer
// on it, two keywords need a higher score than three, and "my delivery" asks for something that a
// general article cannot know.
test.each([
  'What are your delivery times in Ramadan?',
  'What are your working days?',
  'Hi, where is my delivery?',
])('“%s” is left to people, though an article has the same words', async (question) => {
  const { ask } = await start({});
  expect((await ask(question)).replies).toEqual([expect.stringMatching(PROMISE)]);
});

test.each([
  { title: 'Track your order', reply: /^Open the link/ },
  { title: 'Cancel your order', reply: PROMISE },
])('who asks where their order is, and finds “$title”', async ({ title, reply }) => {
  const { service, ask } = await start({});
  // Both rows get the same body, so the title alone decides. "Track" shows that the article is
  // about finding one's own order, "Cancel" does not.
  helpArticlesOf(service).update(supportId('article 0'), { title, body: 'Open the link.' });
  expect((await ask('Where is my order?')).replies).toEqual([expect.stringMatching(reply)]);
});

// Greetings and polite words are taken out before the search, so they neither lower the score nor
// pass for a question about mornings.
test.each([
  { question: 'What are your delivery times today?', reply: ARTICLE },
  { question: 'Good morning, what are your delivery times?', reply: ARTICLE },
  { question: 'Does made-to-order furniture take weeks?', reply: ARTICLE },
  { question: 'صباح الخير، ما هي مواعيد التوصيل لو سمحتم؟', reply: /^نوصّل/ },
  { question: 'السلام عليكم ورحمة الله وبركاته، ما هي مواعيد التوصيل لو سمحت؟', reply: /^نوصّل/ },
])('“$question” is answered at any hour', async ({ question, reply }) => {
  const { ask } = await start({});
  expect((await ask(question)).replies).toEqual([expect.stringMatching(reply)]);
});

// The names of the two who talk count as courtesy, and so does a "No" that leads straight into
// thanks.
test.each([
  { said: 'Hello Noor 🙏', reply: 'How can I help you?' },
  { said: 'السلام عليكم ورحمة الله وبركاته', reply: 'كيف أساعدك؟' },
  { said: 'Ok, thanks for the info, Noor 👍', reply: 'You are welcome!' },
  { said: 'No, thank you', reply: 'You are welcome!' },
  { said: 'لا، شكرًا', reply: 'على الرحب والسعة!' },
])('“$said” needs no colleague, and the next question gets its answer', async ({ said, reply }) => {
  const { ask } = await start({});
  expect((await ask(said)).replies).toEqual([reply]);
  // The courtesy must leave the conversation with the employee, or this question would get no
  // article.
  expect((await ask('What are your delivery times?')).replies.at(-1)).toMatch(ARTICLE);
});

// Each of these brings more than thanks: a question mark, an asking word without one, a "please",
// a further line or a file. "No." as a sentence of its own may answer what the article asked.
test.each([
  { thanks: 'Thank you! How much is it?' },
  { thanks: 'thanks, and when' },
  { thanks: 'شكرا، كم؟' },
  { thanks: 'Ok, please reply 🙏' },
  { thanks: 'Thank you!\nMy table came broken.' },
  { thanks: 'No. Thank you.' },
  { thanks: 'Thank you!', file: { name: 'table', mimeType: '', contentBase64: 'eA==' } },
])('after “$thanks” the customer still waits for a person', async ({ thanks, ...more }) => {
  const { ask } = await start({});
  // This one is answered, so the wait checked below can only come from the message after it.
  await ask('What about warranty and repairs?');
  const { conversation, replies } = await ask(thanks, {}, more);
  expect(replies.at(-1)).toMatch(PROMISE);
  expect(conversation.waitingSince).not.toBeNull();
});

test('who finds it at its limit gets their answer once others have been silent for an hour', async () => {
  // One of the sample's customers is with it.
  const { service, ask } = await start({ capacity: { text: 2, voice: 1 } });
  // This fills the second of two places, so the next customer finds the employee full.
  await ask('What are your delivery times?');
  const from = { handle: 'browser-omar' };
  const message = {
    channelId: supportId('channel web'),
    from,
    body: 'What are your delivery times?',
  };
  // `ask` writes as one customer only, so the second one's message is stored directly.
  const { conversationId } = await service.store.transaction(() =>
    receiveMessage(service, message),
  );
  const waitingSince = () => conversationsOf(service).get(conversationId).waitingSince;
  // Far longer than the answering delay: the customer waits because of the limit and not because
  // the job is still to run.
  await service.clock.advance(10_000);
  expect(waitingSince()).not.toBeNull();
  // After an hour of silence an answered conversation no longer takes up a place, which lets the
  // waiting one in.
  await service.clock.advance(2 * HOUR_MS);
  expect(waitingSince()).toBeNull();
});
