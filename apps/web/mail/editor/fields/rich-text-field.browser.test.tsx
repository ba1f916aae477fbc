/*
 * Runs the rich text field in a real browser, since caret, focus and paste depend on one. A small
 * owner component stores what the field reports and can set the first text again, as an undo in
 * the editor would.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { RichTextField } from './rich-text-field.tsx';

/**
 * The colour is what a write would drop, so its survival shows that the text was left alone.
 */
const IMPORTED = '<p style="color: red">Imported</p>';

function Written({ written }: { written: string[] }) {
  const [html, setHtml] = useState(IMPORTED);
  return (
    <>
      <RichTextField
        value={html}
        onChange={(next) => {
          written.push(next);
          setHtml(next);
        }}
        dir="ltr"
        readOnly={false}
      />
      <button type="button" onClick={() => setHtml(IMPORTED)}>
        Undo
      </button>
    </>
  );
}

test('a click alone writes nothing, typing keeps the caret, and an undo is shown', async () => {
  const written: string[] = [];
  const page = await render(<Written written={written} />);
  const text = page.getByRole('textbox');
  const undo = page.getByRole('button', { name: 'Undo' });
  await text.click();
  // Pressing the button also blurs the field, which runs its write; nothing may be reported,
  // because the markup has not changed.
  await undo.click();
  expect(written).toEqual([]);

  await text.click();
  // Two steps left from the end of "Imported text" stand before "xt", so the s gives "tesxt". Had
  // a reload moved the caret in between, it would land elsewhere.
  await userEvent.keyboard('{Control>}{End}{/Control} text{ArrowLeft}{ArrowLeft}s');
  expect(written.at(-1)).toBe('<p>Imported tesxt</p>');
  await undo.click();
  await expect.element(text).toHaveTextContent(/^Imported$/);
  // The colour is back although the written text had lost it, so the stored value was loaded anew.
  expect(text.element().querySelector('p')?.style.color).toBe('red');
});

test('what is pasted comes in as plain paragraphs, and runs nothing', async () => {
  const written: string[] = [];
  const page = await render(<Written written={written} />);
  const surface = page.getByRole('textbox').element();
  await page.getByRole('textbox').click();
  const clipboardData = new DataTransfer();
  const hostile = '<div style="position:fixed">Hi<img src="x" onerror="alert(1)"></div>';
  clipboardData.setData('text/html', hostile);
  surface.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  expect(surface.innerHTML).not.toMatch(/fixed|img/);
  expect(written.at(-1)).toContain('Hi');
});
