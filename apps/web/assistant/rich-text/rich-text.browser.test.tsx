/*
 * Checks in a real browser that a bold name at the start does not decide the direction of the
 * answer: the first letters outside it do.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { RichText } from './rich-text.tsx';

test.each([
  { text: '**Saffron Café**\nالفواتير غير المدفوعة: 1', direction: 'rtl' },
  { text: '**مجموعة الواحة**\nUnpaid invoices: 1', direction: 'ltr' },
])('an answer that begins with a name in the other script runs $direction', async (sample) => {
  const { container } = await render(<RichText text={sample.text} />);
  const [answer] = container.getElementsByClassName('ai-rich');
  expect(answer && getComputedStyle(answer).direction).toBe(sample.direction);
});
