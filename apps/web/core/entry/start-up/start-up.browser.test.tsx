/*
 * Checks in a real browser what start-up changes on the page: digits, number fields, the caret in
 * drafts, and the screen shown after a crash. The helpers patch global objects or listen on the
 * document and are not undone, so what one test installs stays for those after it.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { InterfaceErrorBoundary } from '#core/entry/interface-error-boundary.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { installLatinDigits } from './latin-digits.ts';
import { normalizeArabicDigits, pinNumberInputLang } from './number-inputs.ts';
import { writeOnAtEnd } from './text-caret.ts';

test('whatever the platform formats in Arabic has Latin digits', () => {
  // Shows the platform's own digits first; this holds only while nothing has installed the Latin
  // ones.
  expect((12).toLocaleString('ar-EG')).toBe('١٢');
  installLatinDigits();
  const once = Intl.NumberFormat;
  installLatinDigits();
  // The marker on `globalThis` makes the second call do nothing; otherwise the proxy would be
  // wrapped in another and this identity would break.
  expect(Intl.NumberFormat).toBe(once);

  // Covers calls with and without `new`. The last locale is malformed and throws with and without
  // the forced digits, so the text comes from the third attempt, in the default locale.
  const texts = [
    (12).toLocaleString('ar-EG'),
    12n.toLocaleString('ar-EG'),
    new Date(2027, 0, 12).toLocaleDateString('ar-EG'),
    new Intl.RelativeTimeFormat('ar-EG').format(12, 'day'),
    Intl.DateTimeFormat('ar-EG').format(new Date(2027, 0, 12)),
    new Intl.NumberFormat('not a locale').format(12),
  ];
  for (const text of texts) expect(text).toContain('12');
  expect(new Intl.NumberFormat('ar')).toBeInstanceOf(Intl.NumberFormat);
  expect(Intl.NumberFormat.supportedLocalesOf('ar')).toEqual(['ar']);
});

test('Arabic digits typed into a field for numbers reach the page as Latin ones', async () => {
  normalizeArabicDigits();
  const received = vi.fn();
  const screen = await render(
    <>
      <input
        aria-label="amount"
        inputMode="decimal"
        onChange={(event) => received(event.target.value)}
      />
      <TextInput aria-label="phone" type="tel" value="" onChange={received} />
      <input aria-label="note" />
    </>,
  );
  // The caret goes back before the 5, so ٣ makes 1235 and the separator lands after the 3. Were
  // the caret not restored after the digits are rewritten, it would jump to the end and give
  // 1235٫.
  await userEvent.type(screen.getByLabelText('amount'), '١۲٥{ArrowLeft}٣٫');
  await userEvent.type(screen.getByLabelText('note'), '١٢');
  expect(received).toHaveBeenLastCalledWith('123٫5');
  await userEvent.type(screen.getByLabelText('phone'), '٥');
  expect(received).toHaveBeenLastCalledWith('5');
  await expect.element(screen.getByLabelText('note')).toHaveValue('١٢');
});

test('number fields are marked as English, unless they name a language', async () => {
  pinNumberInputLang();
  // The third field turns from text to number on the same element, so only the observer's watch on
  // `type` can notice it. Its callback runs after the change, hence the polling.
  const fields = (type: string) => (
    <p>
      <input type="number" />
      <input type="number" lang="ar" />
      <input type={type} />
    </p>
  );
  const screen = await render(fields('text'));
  const languages = () => [...screen.container.querySelectorAll('input')].map(({ lang }) => lang);
  await expect.poll(languages).toEqual(['en', 'ar', '']);
  await screen.rerender(fields('number'));
  await expect.poll(languages).toEqual(['en', 'ar', 'en']);
});

test('a page that crashes gives way to the recovery screen', async () => {
  // React logs the error that a boundary catches; this keeps the expected one out of the output.
  vi.spyOn(console, 'error').mockReturnValue();
  function Crash(): never {
    throw new Error('The floor gave way.');
  }
  const screen = await render(
    <InterfaceErrorBoundary>
      <Crash />
    </InterfaceErrorBoundary>,
  );
  await expect
    .element(screen.getByRole('main'))
    .toHaveTextContent('We couldn’t open this workplaceThe floor gave way.');
});

test('a draft is gone on with at its end, and then where one left it', async () => {
  writeOnAtEnd();
  const screen = await render(<textarea aria-label="reply" defaultValue="Dear Omar" />);
  const reply = screen.getByLabelText('reply').element() as HTMLTextAreaElement;
  reply.focus();
  await userEvent.keyboard(',{Home}');
  await expect.element(reply).toHaveValue('Dear Omar,');
  // Home left the caret at 0, which on a first visit would be moved to the end. The field is
  // already known, so the next key lands at the start.
  reply.blur();
  reply.focus();
  await userEvent.keyboard('>');
  await expect.element(reply).toHaveValue('>Dear Omar,');
});
