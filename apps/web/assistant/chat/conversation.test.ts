/*
 * Drives Conversation with an answer stream worked by hand: a test asks, then sends events, ends
 * or fails the stream when it chooses, and reads the store. The cases cover where an answer lands
 * when threads are switched, what a failure leaves behind, when a retry repeats the earlier
 * request, stopping, and reading decisions again. Each test builds its own conversation through
 * startChat.
 */
import { expect, test, vi } from 'vitest';
import type { AskEvent, AskRequest, AssistantThread } from '#contracts/assistant/assistant.ts';
import { ApiError } from '#core/service/api-error.ts';
import type { AssistantApi } from '#core/service/apis/assistant-api.ts';
import { Conversation } from './conversation.ts';
import { localMessage } from './message-rules.ts';

const ANSWER = localMessage('answer', 'assistant', 'Whole');

function startChat() {
  // Each request overwrites these functions, so the object acts on the latest one. Call them
  // through stream: a send taken out before asking would remain the initial no-op.
  const stream = { send: (_event: AskEvent) => {}, end: () => {}, fail: (_failure: unknown) => {} };
  const thread = vi.fn(async (id: string) => ({
    thread: { id } as AssistantThread,
    messages: [localMessage(id, 'user', `In ${id}`)],
  }));
  const requests: AskRequest[] = [];
  const ask: AssistantApi['ask'] = (request, send, signal) =>
    new Promise((end, fail) => {
      requests.push(request);
      Object.assign(stream, { send, end, fail });
      // Rejects with the abort event itself. Without it, a request the conversation aborts would
      // stay pending.
      signal?.addEventListener('abort', fail);
    });
  const chat = new Conversation({
    thread,
    ask,
    feedback: vi.fn(),
  });
  chat.onCreated = (id) => chat.open(id);
  return {
    chat,
    stream,
    thread,
    requests,
    // The blanks around the words let the later "Why?" expectations prove that the question is
    // trimmed.
    ask: () => chat.sendQuestion(' Why? '),
    open: async (id: string) => chat.open(id),
    shown: () => chat.store.getState().messages.map(({ body }) => body),
  };
}

test.each([
  { created: true, bodies: ['Why?', 'Whole'] },
  { created: false, bodies: [] },
])(
  'a new conversation follows its thread, unloaded, if created is $created',
  ({ created, bodies }) => {
    const { stream, thread, ask, shown } = startChat();
    // Not awaited, since it settles only with the stream. The events below arrive because
    // sendQuestion calls ask before it first waits.
    void ask();
    stream.send({ type: 'thread', threadId: 'new', created });
    stream.send({ type: 'done', message: ANSWER });
    // A created thread is opened through onCreated and shows both messages; otherwise the view
    // shows none. The empty call list proves that neither case loads the thread.
    expect([shown(), thread.mock.calls]).toEqual([bodies, []]);
  },
);

test('an answer keeps to its own thread while others are looked at', async () => {
  const { stream, ask, open, shown } = startChat();
  await open('a');
  void ask();
  await open('b');
  await open('a');
  stream.send({ type: 'done', message: ANSWER });
  expect(shown()).toEqual(['In a', 'Why?', 'Whole']);
  void ask();
  await open('b');
  // Thread b is open when the answer to a comes in, so b must show nothing but its own message.
  stream.send({ type: 'done', message: ANSWER });
  expect(shown()).toEqual(['In b']);
});

type Stream = ReturnType<typeof startChat>['stream'];

// An empty message leaves the wording to the general error text in the chat's notices. The
// doubtful cases are those without a definite reply: a lost connection, or an end before "done".
test.each<[string, (stream: Stream) => void, string, { inDoubt: boolean }]>([
  ['is refused', (stream) => stream.fail(new ApiError('X', 'No.', 409)), 'No.', { inDoubt: false }],
  [
    'meets an absent employee',
    (stream) => stream.fail(new ApiError('AI_AGENT_OFFLINE', 'No.', 409)),
    'This AI Employee is not available right now.',
    { inDoubt: false },
  ],
  ['breaks', (stream) => stream.fail(new TypeError('Failed to fetch')), '', { inDoubt: true }],
  ['ends early', () => {}, '', { inDoubt: true }],
  [
    'reports an error',
    (stream) => stream.send({ type: 'error', message: 'Busy.' }),
    'Busy.',
    { inDoubt: false },
  ],
])('a stream that %s keeps the question for a retry', async (_, befall, message, { inDoubt }) => {
  const { chat, stream, requests, ask, shown } = startChat();
  const asked = ask();
  stream.send({ type: 'thread', threadId: 'new', created: true });
  stream.send({ type: 'delta', text: 'Half' });
  befall(stream);
  // Has no effect after fail, as a promise settles only once. For "ends early" this call is the
  // whole failure.
  stream.end();
  await asked;
  expect(chat.store.getState()).toMatchObject({
    streaming: null,
    failed: { text: 'Why?', message },
  });
  // Neither the question nor the half answer stays among the messages; the question now lives in
  // failed.
  expect(shown()).toEqual([]);

  // What may have been answered is asked again as it was, also when a first retry is refused.
  const retried = ask();
  stream.fail(new ApiError('X', 'Wait.', 409));
  await retried;
  void ask();
  const [first, ...others] = requests;
  // Compares identity, not content. After a doubtful failure both later requests are the very same
  // object, giving [true, true]; after a clear refusal both are new, giving [false, false].
  expect(others.map((one) => one === first)).toEqual([inDoubt, inDoubt]);
  stream.send({ type: 'done', message: ANSWER });
  expect(shown()).toEqual(['Why?', 'Whole']);
});

test('the same words about another record are another question', async () => {
  const { chat, stream, requests } = startChat();
  const about = (entityId: string) => ({ page: { entityType: 'customer', entityId } });
  // Each stream ends without "done", so each question stays in doubt. The second "a" reuses the
  // first one's request id, while "b" gets its own despite equal words: three requests, two ids.
  for (const id of ['a', 'a', 'b']) {
    const asked = chat.sendQuestion('Summarize this', about(id));
    stream.end();
    await asked;
  }
  expect(requests.map(({ page }) => page?.entityId)).toEqual(['a', 'a', 'b']);
  expect(new Set(requests.map(({ requestId }) => requestId)).size).toBe(2);
});

test('a stopped answer stays as far as it came, and is no failure', async () => {
  const { chat, stream, ask, shown } = startChat();
  const asked = ask();
  stream.send({ type: 'delta', text: 'Half' });
  chat.stop();
  // Settles although the test never ends the stream.
  await asked;
  expect([shown(), chat.store.getState().failed]).toEqual([['Why?', 'Half'], null]);
});

test('what a colleague decided first is shown as the thread has it', async () => {
  const { chat, thread, open } = startChat();
  const proposal = (status: string) => ({
    thread: { id: 'a' } as AssistantThread,
    messages: [{ ...ANSWER, actions: [{ id: 'task', summary: 'Order oak', status }] }],
  });
  // The first load answers the opening, the second the reading again.
  thread.mockResolvedValueOnce(proposal('pending')).mockResolvedValueOnce(proposal('done'));
  await open('a');
  // No outcomes are passed in, so "done" can only come from loading the thread once more.
  await chat.showOutcomes([]);
  expect(chat.store.getState().messages[0]?.actions).toMatchObject([{ status: 'done' }]);
});
