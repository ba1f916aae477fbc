/*
 * Tests the messages panel in a browser, with the data calls replaced by spies and the panel drawn
 * on a real canvas. `openThread` gives a panel with Sara's thread loaded, and `onCanvas` draws it
 * and lets a test press a region by its id. Presses start work that ends later, so the tests poll
 * for the state they expect. Most checks look at the calls made, the panel's fields or the text
 * written to the canvas.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { knownMarks } from '#core/service/known-marks.ts';
import type { PanelActions } from '#xr/panels/panel-context.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { xrData } from '#xr/xr-data.ts';
import { XrMessagesPanel } from './messages-panel.ts';

/**
 * The name doubles as the id, which is why the calls below are expected to name 'Sara' as the
 * conversation.
 */
const [sara, omar] = ['Sara', 'Omar'].map(
  (name) => ({ id: name, name, unreadCount: 0 }) as Conversation,
) as [Conversation, Conversation];

function messagesOf(count: number): ChatMessage[] {
  // Long enough to wrap over several lines, so that twenty messages reach far beyond the panel and
  // there is something to scroll.
  const body = 'The lighting plan is ready for you, and the contractor needs it tomorrow. '.repeat(
    4,
  );
  return Array.from({ length: count }, (_, index) => {
    // The index becomes the minute, so 20 messages run from 10:10 to 10:29. More than 50 would
    // pass minute 59 and give invalid times.
    const sentAt = `2027-01-04T10:${10 + index}:00.000Z`;
    return {
      id: `${index}`,
      name: 'Sara',
      body,
      sentAt,
      attachments: [],
    } as unknown as ChatMessage;
  });
}

async function openThread(context = testPanelContext()) {
  vi.spyOn(xrData, 'conversations').mockResolvedValue([sara, omar]);
  vi.spyOn(xrData, 'messages').mockResolvedValue({ items: messagesOf(20), nextCursor: null });
  const send = vi.spyOn(xrData, 'send').mockResolvedValue({} as ChatMessage);
  const panel = new XrMessagesPanel();
  // Selects without opening the panel, so no window listener is added and the list stays unloaded
  // until a test refreshes it.
  panel.select(context, sara);
  await expect.poll(() => panel.thread.state).toBe('ready');
  return { panel, send };
}

afterEach(() => vi.restoreAllMocks());

test('a thread shows its newest message, and stays where it is then scrolled', async () => {
  const { panel } = await openThread();
  onCanvas(panel);
  expect(panel.scroll).toBeGreaterThan(1000);
  expect(panel.scroll).toBe(panel.maxScroll);
  const { maxScroll } = panel;
  // The panel stood at its end, so one more message has to carry it beyond the old end.
  panel.thread.data = { items: messagesOf(21) };
  onCanvas(panel);
  expect(panel.scroll).toBeGreaterThan(maxScroll);
  // Far more than the thread's height, to show that scrolling stops at 0. The drawing after it
  // must not jump back to the newest message.
  panel.scrollBy(-99_999);
  onCanvas(panel);
  expect(panel.scroll).toBe(0);
});

test('chats with colleagues of one name are told apart', async () => {
  const chats = ['nour', 'noor'].map((userId) => {
    // With the marks known beforehand, the panel has no need to look them up.
    knownMarks().set(userId, `${userId}@sample.example`);
    const participants = [{ userId: 'me' }, { userId }];
    // Both chats keep the name Sara from the spread, and the kind 'direct' makes them count as
    // namesakes. Omar has neither, so his mark stays undefined.
    return { ...sara, id: userId, kind: 'direct', participants } as Conversation;
  });
  vi.spyOn(xrData, 'conversations').mockResolvedValue([...chats, omar]);
  const panel = new XrMessagesPanel();
  panel.refresh(testPanelContext());
  const marks = () => panel.list.data?.map(({ mark }) => mark);
  await expect.poll(marks).toEqual(['nour@sample.example', 'noor@sample.example', undefined]);
  const text = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText');
  onCanvas(panel);
  expect(text.mock.calls.map(([written]) => written).join()).toContain('noor@sample.example');
});

test('what arrives in the open thread is read', async () => {
  const context = testPanelContext();
  const { panel } = await openThread(context);
  const markRead = vi.spyOn(xrData, 'markRead').mockResolvedValue({} as never);
  const conversations = vi.spyOn(xrData, 'conversations').mockResolvedValue([sara, omar]);
  // Only the first load reports unread messages; later ones fall back to the plain pair. Sara's
  // count can therefore reach 0 only through the second load that follows the marking.
  conversations.mockResolvedValueOnce([
    { ...sara, unreadCount: 1 },
    { ...omar, unreadCount: 1 },
  ]);
  panel.refresh(context);
  await expect.poll(() => panel.list.data?.[0]).toEqual(sara);
  // One call, for Sara alone: Omar's message is unread as well, but his conversation is not open.
  expect(markRead.mock.calls).toEqual([['sample', 'Sara']]);
});

test('a quick reply is sent in the language in which it is read', async () => {
  usePreferences.setState({ language: 'ar' });
  const { panel, send } = await openThread();
  onCanvas(panel).press('quick:qrOnMyWay');
  expect(send).toHaveBeenCalledWith('sample', 'Sara', 'جاي بالطريق');
  // Nothing has been awaited since the press, so the send is still under way and the reply button
  // is disabled.
  expect(() => onCanvas(panel).press('reply')).toThrow();
  await expect.poll(() => panel.status).toEqual({ text: 'انرسلت' });
});

test('a reply reaches whom it was typed for, though another conversation is open by now', async () => {
  usePreferences.setState({ language: 'en' });
  const context = testPanelContext({
    actions: {
      async keyboard() {
        // Opens the other conversation while the keyboard is up. `panel` is assigned further down,
        // which works because this runs only after the press.
        panel.select(context, omar);
        return 'See you at ten';
      },
    },
  });
  const { panel, send } = await openThread(context);
  onCanvas(panel, context).press('reply');
  await expect.poll(() => send).toHaveBeenCalledWith('sample', 'Sara', 'See you at ten');
});

test('a reply that could not be sent is on the keyboard again, for that conversation only', async () => {
  // Gives null unless told otherwise, as when nothing was typed. Such a press sends nothing but
  // still records what the keyboard was opened with.
  const keyboard = vi.fn<PanelActions['keyboard']>(async () => null);
  const context = testPanelContext({ actions: { keyboard } });
  const { panel, send } = await openThread(context);
  const failing = async (key: string) => {
    // Fails a single send; the next one succeeds again.
    send.mockRejectedValueOnce(new TypeError('offline'));
    onCanvas(panel, context).press(key);
    await expect.poll(() => panel.status?.isError).toBe(true);
  };
  keyboard.mockResolvedValueOnce('See you at ten');
  await failing('reply');
  // A quick reply that succeeds in between must not clear the typed text that is still unsent.
  onCanvas(panel, context).press('quick:qrThanks');
  await expect.poll(() => panel.status).toEqual({ text: 'Sent' });
  // It can be pressed again, and is no beginning of what is typed next.
  await failing('quick:qrOnMyWay');
  onCanvas(panel, context).press('reply');
  expect(keyboard).toHaveBeenLastCalledWith(expect.objectContaining({ initial: 'See you at ten' }));
  // The unsent text belongs to Sara's conversation, so Omar's keyboard starts empty.
  panel.select(context, omar);
  onCanvas(panel, context).press('reply');
  expect(keyboard).toHaveBeenLastCalledWith(expect.objectContaining({ initial: '' }));
});

function wordsOn(panel: XrMessagesPanel): string {
  const written = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText');
  onCanvas(panel);
  const words = written.mock.calls.map(([text]) => text).join(' ');
  // Taken off again so that the next call collects only the words of its own drawing.
  written.mockRestore();
  return words;
}

test('what has no words of its own is named, in the list and in the thread', async () => {
  usePreferences.setState({ language: 'en' });
  const { panel } = await openThread();
  const [message] = messagesOf(1);
  const wordless = [
    [{ attachments: [{ voice: true }] }, 'Voice message'],
    [{ poll: { question: 'Lunch at one?' } }, 'Lunch at one?'],
    [{ attachments: [{ name: 'Plan.pdf' }] }, 'Plan.pdf'],
  ] as const;
  for (const [content, words] of wordless) {
    // Put straight into the slot, which saves a load for every case.
    panel.thread.data = { items: [{ ...message, body: '', ...content } as unknown as ChatMessage] };
    expect(wordsOn(panel)).toContain(words);
  }
  panel.open = null;
  const lastMessage = { id: 'm', body: '', kind: 'voice', sentAt: '2027-01-04T10:00:00.000Z' };
  vi.spyOn(xrData, 'conversations').mockResolvedValue([{ ...sara, lastMessage } as Conversation]);
  panel.refresh(testPanelContext());
  // Draws anew on each poll, since the refreshed list arrives some time after the call.
  await expect.poll(() => wordsOn(panel)).toContain('Voice message');
});
