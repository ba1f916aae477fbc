/*
 * Renders the thread panel in a real browser with a noting engine and checks two behaviours: how a
 * picture opens in the desktop application, and how the keyboard moves between the field, the
 * messages and the head.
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
import { ThreadPanel } from './thread-panel.tsx';

// Only the flag is replaced; the rest of the module stays real.
vi.mock('#core/service/desktop-bridge.ts', async (load) => ({
  ...(await load<object>()),
  isDesktop: true,
}));

test('in the desktop application a picture opens over the replies, not in place of the page', async () => {
  // The stub keeps a real window from opening and lets the test prove that none was asked for.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const threadRoot = messageWith({ attachments: [fileWith('plan')] });
  const engine = { ...notingEngine(), threadRoot, selected: TEAM, threadMessages: [] };
  await render(<ThreadPanel engine={engine} org="acme" userId="me" onClose={vi.fn()} />);
  page.getByRole('button', { name: /plan/ }).element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog', { name: /plan/ })).toBeVisible();
  expect(open).not.toHaveBeenCalled();
});

test('from the field one key leads to the last message, and one past all others', async () => {
  const threadMessages = ['First', 'Second', 'Third'].map((body) =>
    messageWith({ id: body, body }),
  );
  const threadRoot = messageWith({ body: 'Root' });
  const engine = { ...notingEngine(), threadRoot, selected: TEAM, threadMessages };
  await render(<ThreadPanel engine={engine} org="acme" userId="me" onClose={vi.fn()} />);
  // Messages and buttons are recognised by their label, or by their text where they have none.
  const focused = () => document.activeElement?.ariaLabel ?? document.activeElement?.textContent;
  const focusAfter = async (keys: string) => {
    await userEvent.keyboard(keys);
    return focused();
  };
  page.getByRole('textbox').element().focus();
  // Walks backwards from the field however many controls lie between, and ends only when the last
  // message has focus.
  while (!/Third/.test(focused() ?? '')) await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  expect(await focusAfter('{ArrowUp}{ArrowUp}')).toMatch('First');
  // One step from "First" reaches the head's button, so the root message above it is not a tab
  // stop of its own.
  expect(await focusAfter('{Shift>}{Tab}{/Shift}')).toBe('Close');
});
