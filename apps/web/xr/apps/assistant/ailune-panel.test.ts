/*
 * Checks how the assistant panel keeps its state right when questions overlap, get cancelled or
 * lose their answer. The service call is replaced by a spy whose promises the tests settle by
 * hand, so the order of events is exact. The tests read the panel's fields and the arguments of
 * the calls, and draw nothing.
 */
import { expect, test, vi } from 'vitest';
import { voiceSessionStore } from '#assistant/voice-store.ts';
import type { AskEvent } from '#contracts/assistant/assistant.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { xrData } from '#xr/xr-data.ts';
import { XrAilunePanel } from './ailune-panel.ts';

const context = testPanelContext();

/** Each question waits until its answer is ended here. */
function streams() {
  const asked = vi.spyOn(xrData, 'askAilune');
  // Has to run before the matching ask: the prepared promises are used up in the order they were
  // queued.
  const begin = () => {
    const end = pendingAnswer<void>();
    asked.mockReturnValueOnce(end.promise);
    return end;
  };
  // The third argument of askAilune is the callback for streamed events; question counts the calls
  // from 0.
  const say = (question: number, event: AskEvent) => asked.mock.calls[question]?.[2](event);
  return { asked, begin, say };
}

test('a new question replaces the running one, whose late words and end change nothing', async () => {
  const { asked, begin, say } = streams();
  const [first, second] = [begin(), begin()];
  const panel = new XrAilunePanel();
  const early = panel.ask(context, ' Who is here? ');
  say(0, { type: 'thread', threadId: 't1', created: true });
  const late = panel.ask(context, 'And tomorrow?');
  expect(asked.mock.calls[0]?.[3]?.aborted).toBe(true);
  expect(asked.mock.calls[1]?.[1]).toMatchObject({ text: 'And tomorrow?', threadId: 't1' });

  // The first run is already aborted, so its text must not land in the second answer. Its
  // rejection must neither show an error nor clear asking, which by now belongs to the second run.
  say(0, { type: 'delta', text: 'Old' });
  first.reject(new DOMException('', 'AbortError'));
  await early;
  expect(panel).toMatchObject({ answer: '', error: null });
  expect(panel.asking).not.toBeNull();

  say(1, { type: 'delta', text: 'Two ' });
  say(1, { type: 'delta', text: 'people' });
  second.resolve();
  await late;
  expect(panel).toMatchObject({ question: 'And tomorrow?', answer: 'Two people', asking: null });
});

test('closing ends the question without a word; a lost answer keeps what was said', async () => {
  const { asked, begin, say } = streams();
  const [closed, lost] = [begin(), begin()];
  const panel = new XrAilunePanel();
  const first = panel.ask(context, 'Hello');
  panel.onClose();
  closed.reject(new DOMException('', 'AbortError'));
  await first;
  expect(panel.error).toBeNull();

  const second = panel.ask(context, 'Hello?');
  say(1, { type: 'delta', text: 'Half an' });
  // A TypeError is no refusal by the service, so the question may have arrived. The panel keeps
  // the text received so far and holds the request for a repeat.
  lost.reject(new TypeError('offline'));
  await second;
  expect(panel.answer).toBe('Half an');
  expect(panel.error).toBeTruthy();

  begin().resolve();
  await panel.ask(context, 'Hello?');
  begin().resolve();
  await panel.ask(context, 'Hello?');
  const ids = asked.mock.calls.map(([, { requestId }]) => requestId);
  expect(ids[2]).toBe(ids[1]);
  // Four calls give three ids: "Hello" has the first, the lost "Hello?" and its repeat share the
  // second, and the last "Hello?" gets a third because the repeat was answered.
  expect(new Set(ids).size).toBe(3);
});

test('an answer in writing shows also after a call, whose last words stood in its place', async () => {
  const { asked } = streams();
  asked.mockResolvedValue(undefined);
  // While the phase is "ended" the conversation shows the words of the call, so ask has to bring
  // the store back to idle.
  voiceSessionStore.setState({ phase: 'ended', heard: 'Who is here?', reply: 'Nobody.' });
  await new XrAilunePanel().ask(context, 'And tomorrow?');
  expect(voiceSessionStore.getState()).toMatchObject({ phase: 'idle', reply: null });
});

test('an AI person who is spoken to stays the one, with a thread of their own', async () => {
  vi.spyOn(xrData, 'ailuneStatus').mockRejectedValue(new TypeError('offline'));
  const { asked } = streams();
  asked.mockResolvedValue(undefined);
  const panel = new XrAilunePanel();
  // A thread left over from the former partner, which must not travel with the question to the new
  // one.
  panel.threadId = 'with Ailune';
  panel.onOpen(context, { agentId: 'nour' });
  // Opening without an agentId keeps the present partner and does not return to the default.
  panel.onOpen(context);
  await panel.ask(context, 'Hello');
  expect(asked.mock.lastCall?.[1]).toEqual({
    text: 'Hello',
    agentId: 'nour',
    requestId: expect.any(String),
  });
});
