/*
 * Runs message rows in a real browser and checks what a member can see, reach and press. Thread
 * wraps MessageRow as its callers do, with a steady context and a matching view key, and each test
 * overrides only the fields it needs. One noting engine is shared by the tests, and its recorded
 * calls are what several of them inspect.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import {
  fileWith,
  messageWith,
  notingEngine,
  TEAM,
} from '#communications/messenger/testing/chat-fixtures.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { MessageRow } from './message-row.tsx';
import { type MessageRowContext, rowViewKey, useSteadyContext } from './row-context.ts';
import '#core/kit/styles/base.css';

const engine = notingEngine();
/**
 * Exact matching keeps 'Reply' from also finding buttons whose names merely contain it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

function Thread({ message, ...changes }: { message: ChatMessage } & Partial<MessageRowContext>) {
  // Going through useSteadyContext matters: with a fresh context object on each render, the memo
  // comparison would fail and the first test with it.
  const context = useSteadyContext({
    engine,
    org: 'acme',
    userId: 'me',
    conversation: TEAM,
    onOpenImage() {},
    onJump() {},
    editing: null,
    highlight: null,
    renderEditor: () => null,
    ...changes,
  });
  return (
    <MessageRow
      {...{ message, context }}
      last
      seenBy={null}
      viewKey={rowViewKey(message, context)}
    />
  );
}

test('a row is not drawn again for new handlers, and yet calls them', async () => {
  const readBody = vi.fn(() => 'Hello');
  // A getter in place of the body reveals drawing: if the row were drawn again, its content would
  // read the text and the spy would notice.
  const message = Object.defineProperty(messageWith(), 'body', { get: readBody });
  const [stale, current] = [vi.fn(), vi.fn()];
  const { rerender } = await render(<Thread message={message} onReply={stale} />);
  await page.getByText('Hello').hover();
  // The toolbar is mounted only after pointer or focus reaches the row, hence the hover before.
  await expect.element(button('Reply')).toBeVisible();
  readBody.mockClear();
  // Highlighting a different message leaves this row's view key unchanged, so neither change may
  // cause a redraw.
  await rerender(<Thread message={message} onReply={current} highlight="another" />);
  expect(readBody).not.toHaveBeenCalled();
  await button('Reply').click();
  expect([stale.mock.calls.length, current.mock.calls.length]).toEqual([0, 1]);
});

test('the keyboard reaches reactions, picker and menu', async () => {
  const message = messageWith();
  await render(<Thread message={message} onEdit={vi.fn()} onDelete={vi.fn()} />);
  await userEvent.keyboard('{Tab}{Tab}{Enter}');
  await button('Add a reaction').click();
  await userEvent.keyboard('rocket{Enter}');
  expect(engine.react).toHaveBeenCalledWith(message, '🚀');
  await userEvent.keyboard('{ArrowLeft}{Enter}');
  // Edit and Delete have handlers here, so their absence comes from the rules for this message.
  // The thread entry is missing because no onThread was given.
  await expect.element(page.getByRole('menu')).not.toHaveTextContent(/Edit|Delete|thread/);
  // With those entries and Forward absent, pin comes first and save second, so one step down
  // reaches save. Its null means no reminder.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(engine.save).toHaveBeenCalledWith(message, null);
});

test('two quick answers to a poll both count', async () => {
  const options = ['Marble', 'Slate'].map((text) => ({ text, votes: 0, mine: false, voters: [] }));
  const poll = { question: 'Which?', options, multiple: true, anonymous: false, voters: 0 };
  const message = messageWith({ body: '', poll });
  // A promise that never settles keeps the first vote unconfirmed while the second is pressed.
  engine.vote.mockReturnValue(new Promise(() => {}));
  await render(<Thread message={message} />);
  await page.getByRole('button', { name: 'Marble' }).click();
  await page.getByRole('button', { name: 'Slate' }).click();
  // The first press sends [0] and the second must send [0, 1], not [1].
  expect(engine.vote).toHaveBeenLastCalledWith(message, [0, 1]);
});

test('five pictures take four tiles; an SVG is a download, and no name is turned round', async () => {
  const pictures = ['1', '2', '3', '4', '5'].map((name) => fileWith(name));
  // U+202E reverses the text after it, which would make this name appear to end in png. The link
  // must show it percent-encoded instead.
  const drawing = fileWith('plan\u202egnp.svg', { mimeType: 'image/svg+xml' });
  await render(<Thread message={messageWith({ attachments: [drawing, ...pictures] })} />);
  // Four of the five pictures get a tile and '+1' stands for the fifth. The drawing is not among
  // the images.
  expect(page.getByRole('img').elements()).toHaveLength(4);
  await expect.element(page.getByText('+1')).toBeVisible();
  await expect.element(page.getByRole('link')).toHaveTextContent('plan%E2%80%AEgnp.svg');
});

test('a deleted message shows nothing of what it was', async () => {
  const message = messageWith({
    deletedAt: '2026-01-01T00:00:00.000Z',
    deletedAs: 'moderator',
    priority: 'urgent',
    forwarded: { name: 'Ines' },
    reactions: [{ emoji: '👍', count: 1, mine: false, names: [] }],
  });
  const { container } = await render(<Thread message={message} />);
  // Hovering marks the row as visited, so a toolbar would appear now if deleted messages had one.
  await page.getByText('Removed by a moderator').hover();
  // Anchored at both ends: only the notice and the time may remain. \s also accepts the narrow
  // no-break space some locale data puts before AM or PM.
  expect(container.textContent).toMatch(/^Removed by a moderator\d\d:\d\d\s[AP]M$/);
  expect(container.querySelector('button')).toBeNull();
});
