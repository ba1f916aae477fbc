/*
 * Checks the emoji catalogue as data and the picker in a real browser, where focus, layout and
 * local storage are genuine. Each picker test writes the recent list before rendering, because the
 * picker reads it when it mounts.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { EMOJI_SECTIONS } from './emoji-catalogue.ts';
import { EmojiPicker } from './emoji-picker.tsx';
import '#core/kit/styles/base.css';

/**
 * Must equal the storage key inside the picker, which is not exported.
 */
const RECENT = 'velkari.emoji.recent';

test('every entry is one emoji of its own, named in both languages', () => {
  const entries = EMOJI_SECTIONS.flatMap((section) => section.entries);
  const signs = [...new Intl.Segmenter().segment(entries.map(({ e }) => e).join(''))];
  expect(new Set(signs.map(({ segment }) => segment)).size).toBe(entries.length);
  expect(signs).toHaveLength(entries.length);
  expect(entries.filter(({ n, a }) => !n || !a)).toEqual([]);
});

test('a loosely spelt Arabic word finds its emoji, which becomes the most recent', async () => {
  // The number and the empty string are dropped on reading, so 🔥 and 🐱 remain.
  localStorage.setItem(RECENT, JSON.stringify(['🔥', 7, '', '🐱']));
  const onPick = vi.fn();
  await render(<EmojiPicker language="en" onPick={onPick} onClose={vi.fn()} />);
  await userEvent.keyboard('zzzz{Enter}');
  await expect.element(page.getByRole('status')).toHaveTextContent('No results');
  await page.getByRole('searchbox').fill('قِطه');
  await userEvent.keyboard('{Enter}');
  expect(onPick.mock.calls).toEqual([['🐱']]);
  expect(localStorage.getItem(RECENT)).toBe('["🐱","🔥"]');
});

test.each([
  ['ltr', '{ArrowRight}'],
  ['rtl', '{ArrowLeft}'],
])('the arrows follow what is drawn (%s)', async (dir, onwards) => {
  localStorage.setItem(RECENT, '["🔥","🐱"]');
  await render(
    <div dir={dir}>
      <EmojiPicker language="en" onPick={vi.fn()} onClose={vi.fn()} />
    </div>,
  );
  // From the search field to 🔥, on to 🐱, then down to 😃, the second smiley.
  await userEvent.keyboard(`{ArrowDown}${onwards}{ArrowDown}`);
  expect(document.activeElement?.textContent).toBe('😃');
  await userEvent.keyboard('{ArrowUp}{ArrowUp}');
  await expect.element(page.getByRole('searchbox')).toHaveFocus();
});
