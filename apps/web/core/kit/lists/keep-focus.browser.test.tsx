/*
 * Checks in a browser that `keepFocusInList` hands the focus on as rows are archived from under
 * it. `Mails` sets a day row without controls before each mail and hangs the same ref on the list
 * and on each mail, so nested lists are covered too.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { keepFocusInList } from './keep-focus-in-list.ts';

const MAILS = ['Offer', 'Invoice', 'Thanks'];

function Mails() {
  const [archived, setArchived] = useState<string[]>([]);
  return (
    <ul ref={keepFocusInList}>
      {MAILS.flatMap((name) => [
        <li key={`${name} day`}>Today</li>,
        !archived.includes(name) && (
          <li key={name} ref={keepFocusInList}>
            <button type="button">{name}</button>
            <button
              type="button"
              aria-label="Archive"
              onClick={() => setArchived([...archived, name])}
            />
          </li>
        ),
      ])}
    </ul>
  );
}

test('when the focused row goes, its neighbour takes the focus on the same control, or else the heading', async () => {
  await render(
    <main>
      <h1>Inbox</h1>
      <Mails />
    </main>,
  );
  const focused = () => document.activeElement?.closest('li')?.textContent;
  // Starts on Invoice; the day row after it has no controls, so Thanks is next.
  page.getByLabelText('Archive').nth(1).element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(focused).toBe('Thanks');
  await expect.element(page.getByLabelText('Archive').last()).toHaveFocus();
  // Nothing follows Thanks, so the search goes back past two day rows to Offer.
  await userEvent.keyboard('{Enter}');
  await expect.poll(focused).toBe('Offer');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('heading')).toHaveFocus();
});
