/*
 * Drives the message composer in a real browser with keys, clicks and paste events, then checks
 * what the field shows and what reached the engine. Every case builds its own engine from
 * notingEngine, whose methods are mocks, so calls can be counted without carrying over. Where a
 * failure matters, the mock's next answer is set before the action that triggers it. Outside a
 * thread the tests type without clicking first, because the composer takes the focus when it
 * mounts; the thread test types through the field's locator.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { ChatUpload } from '#communications/chat/chat-engine.ts';
import { notingEngine, TEAM } from '#communications/messenger/testing/chat-fixtures.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { MessageComposer, WritingPlace } from './message-composer.tsx';
import type { MessageComposerProps } from './use-composer.ts';
import '#core/kit/styles/base.css';

const field = () => page.getByRole('textbox');
/**
 * A locator otherwise accepts part of a name too, so 'Schedule' would also find a longer label
 * that contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

/**
 * Marked as failed, so it does not hold back sending; the test that needs a running upload
 * overrides the flag with false.
 */
const VOICE_UPLOAD: ChatUpload = {
  id: 'upload',
  conversationId: TEAM.id,
  file: new Blob(['sound']),
  name: 'voice.webm',
  voice: { durationMs: 900, waveform: [40] },
  failed: true,
};

/**
 * The uploads go onto the engine before the render because the composer reads them from there. The
 * props are spread last, so a test can turn on thread or pass callbacks.
 */
async function showComposer(props: Partial<MessageComposerProps> = {}, uploads: ChatUpload[] = []) {
  const engine = Object.assign(notingEngine(), { uploads });
  await render(<MessageComposer engine={engine} conversation={TEAM} userId="me" {...props} />);
  return { engine };
}

async function chooseInMenu(name: string) {
  await button('More').click();
  await page.getByRole('menu').getByText(name).click();
}

function paste(...files: [name: string, size: number][]) {
  const clipboardData = new DataTransfer();
  // The file really has that many bytes, since the size check reads file.size.
  for (const [name, size] of files) clipboardData.items.add(new File([new Uint8Array(size)], name));
  pasteData(clipboardData);
}

/**
 * A dispatched paste event makes the browser insert nothing by itself, so only the composer's own
 * handler reacts. It has to bubble, as React listens at the root.
 */
function pasteData(clipboardData: DataTransfer) {
  field()
    .element()
    .dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
}

test('Enter chooses a suggestion before it sends, and only names that stay are mentioned', async () => {
  const onEditLast = vi.fn();
  const { engine } = await showComposer({ onEditLast });
  await userEvent.keyboard('@{ArrowUp}{Enter}@om{Tab}{Backspace>5/}');
  await expect.element(field()).toHaveValue('@Ines Carvalho @Omar Ha');
  await userEvent.keyboard(' @{Escape}');
  // An Enter that confirms an input method's composition must not send; isComposing marks it.
  field()
    .element()
    .dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', isComposing: true, bubbles: true }),
    );
  expect(engine.send).not.toHaveBeenCalled();
  // Shift+Enter breaks the line and the plain Enter sends. The last ArrowUp meets an emptied field
  // and asks to edit the last message; the first one only moved through the list, so one call is
  // expected.
  await userEvent.keyboard('{Shift>}{Enter}{/Shift}b{Enter}{ArrowUp}');
  expect(engine.send).toHaveBeenCalledExactlyOnceWith('team', '@Ines Carvalho @Omar Ha @\nb', {
    mentions: ['ines'],
    mentionAll: false,
    priority: 'normal',
  });
  expect(onEditLast).toHaveBeenCalledOnce();
});

test('formatting and emoji work on the selection', async () => {
  await showComposer();
  // Selects 'bc'. Bold turns the text into 'a *bc*' with the letters still selected, and the
  // rocket replaces them. The '!' lands right behind it because the edit hands the focus back to
  // the field.
  await userEvent.keyboard('a bc{Shift>}{ArrowLeft>2/}{/Shift}');
  await chooseInMenu('Formatting');
  await button('Bold').click();
  await button('Emoji').click();
  await userEvent.keyboard('rocket{Enter}!{Escape}');
  await expect.element(field()).toHaveValue('a *🚀!*');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('an upload holds back sending, and a file that is too large blocks no other', async () => {
  const { engine } = await showComposer({}, [{ ...VOICE_UPLOAD, failed: false }]);
  // One byte over the limit is refused, as exactly the limit would still pass. The alert about the
  // first file must survive the second, accepted one.
  paste(['huge', CHAT_LIMITS.fileBytes + 1], ['first', 1]);
  await expect.element(page.getByRole('alert')).toHaveTextContent('huge is larger than 100 MB.');
  await userEvent.keyboard('a{Enter}');
  expect(engine.send).not.toHaveBeenCalled();
  expect(engine.attach.mock.calls.map(([, name]) => name)).toEqual(['first']);
});

test('a recording whose upload failed can be tried again', async () => {
  const { engine } = await showComposer({}, [VOICE_UPLOAD]);
  await button('Try again').click();
  const { id, file, name, voice } = VOICE_UPLOAD;
  expect(engine.dropUpload).toHaveBeenCalledExactlyOnceWith(id);
  expect(engine.attach).toHaveBeenCalledExactlyOnceWith(file, name, voice);
});

test('a failed upload is said plainly, and blocks no other file', async () => {
  const { engine } = await showComposer();
  // A TypeError is no ApiError, so its English wording must stay out of the alert.
  engine.attach.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  paste(['first', 1], ['second', 1]);
  await expect.element(page.getByRole('alert')).toHaveTextContent('could not be uploaded');
  expect(engine.attach).toHaveBeenCalledTimes(2);
});

test('no more files are taken than a message can hold', async () => {
  const { engine } = await showComposer();
  // With nothing pending there is room for ten, so the eleventh raises the alert and never reaches
  // attach.
  paste(...Array.from({ length: 11 }, (_, index): [string, number] => [`${index}`, 1]));
  await expect.element(page.getByRole('alert')).toHaveTextContent('at most 10 files');
  expect(engine.attach).toHaveBeenCalledTimes(10);
});

test('a pasted text that a message cannot hold is not cut without a word', async () => {
  await showComposer();
  const clipboardData = new DataTransfer();
  // Exactly the limit fits into an empty field. After the typed 'a' the same paste would make
  // 8,001 characters and is reported.
  clipboardData.setData('text', 'x'.repeat(CHAT_LIMITS.body));
  pasteData(clipboardData);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await userEvent.keyboard('a');
  pasteData(clipboardData);
  await expect.element(page.getByRole('alert')).toHaveTextContent('holds 8,000 characters');
});

test('a reply in a thread that fails is given back', async () => {
  const { engine } = await showComposer({ thread: true });
  engine.replyInThread.mockResolvedValueOnce(false);
  await userEvent.type(field(), 'Agreed{Enter}');
  expect(engine.replyInThread).toHaveBeenCalledOnce();
  await expect.element(field()).toHaveValue('Agreed');
});

test('a failed scheduling is given back, and only the next is reported', async () => {
  const { engine } = await showComposer();
  // Only the first scheduling answers false: its text returns and its early 'Scheduled for' alert
  // is withdrawn. The second keeps the alert.
  engine.schedule.mockResolvedValueOnce(false);
  await userEvent.keyboard('Later');
  await chooseInMenu('In 3 hours');
  await expect.element(field()).toHaveValue('Later');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await chooseInMenu('Pick a time…');
  await button('Schedule').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Scheduled for');
  const minutesAhead = (Date.parse(engine.schedule.mock.lastCall?.[2] ?? '') - Date.now()) / 60_000;
  // A precision of -1 allows a difference of under five minutes, enough for the seconds the dialog
  // cuts off its one-hour default.
  expect(minutesAhead).toBeCloseTo(60, -1);
});

test('a poll needs two options, and is sent without the blank ones', async () => {
  const { engine } = await showComposer();
  await chooseInMenu('Poll');
  await userEvent.keyboard('Lunch?{Tab} Soup ');
  await expect.element(button('Send poll')).toBeDisabled();
  await button('Add an option').click();
  // The new third field has the focus, so the second stays blank and must be missing from the
  // poll. 'Soup' also loses its spaces.
  await userEvent.keyboard('Salad{Enter}');
  const poll = {
    question: 'Lunch?',
    options: ['Soup', 'Salad'],
    multiple: false,
    anonymous: false,
  };
  expect(engine.send).toHaveBeenCalledExactlyOnceWith('team', '', { poll, priority: 'normal' });
});

test('who may only read is told so in the composer’s place', async () => {
  const engine = { ...notingEngine(), isReadOnly: true };
  await render(<WritingPlace engine={engine} conversation={TEAM} userId="me" />);
  await expect
    .element(page.getByText('You can read this conversation but not reply.'))
    .toBeVisible();
  expect(page.getByRole('textbox').query()).toBeNull();
});
