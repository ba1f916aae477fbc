/*
 * Runs `RecordChoice` inside a `ConfirmDialog` in a real browser, with a mocked source and the
 * page's state around it. It first opens and leaves the list without choosing, then types, waits
 * for the answer and chooses by keyboard. The recorded calls show at the end what was searched and
 * chosen, and that the dialog neither confirmed nor closed.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { RecordSource } from '#core/resources/record-source.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';
import { ConfirmDialog } from './confirm-dialog.tsx';
import { RecordChoice } from './record-choice.tsx';
import '#core/kit/styles/base.css';

const RECORDS = ['Newest', 'Marina Bay', 'Old Mill'].map((name) => ({ id: name, name }));

test('the keyboard finds a record in a dialog, and what was chosen stays in the field', async () => {
  const search = vi.fn(async (_company: string, text: string) => ({
    // Without a text, the service answers with the newest only.
    items: RECORDS.filter(({ name }) =>
      text ? name.toLowerCase().includes(text) : name === 'Newest',
    ),
    hasMore: !text,
  }));
  const source: RecordSource<{ id: string; name: string }> = {
    search,
    // The name is the id itself, so the field can show 'Old Mill' although the first search never
    // lists it.
    find: async (_company, id) => ({ name: id }),
  };
  const [onChoose, onConfirm, onClose] = [vi.fn(), vi.fn(), vi.fn()];
  function Deal() {
    const [id, setId] = useState('Old Mill');
    return (
      <ConfirmDialog title="New deal" confirm="Save" {...{ onConfirm, onClose }}>
        <RecordChoice
          label="Customer"
          source={source}
          value={id}
          onChange={(chosen) => {
            onChoose(chosen);
            setId(chosen);
          }}
        />
      </ConfirmDialog>
    );
  }
  const membership = memberOf();
  const place = { surface: 'shell', area: 'crm', go() {}, openWorld() {} } as const;
  await render(
    <WorkspaceProvider
      value={{ ...place, me: personWith([membership]), membership, organizationId: ACME_ID }}
    >
      <Deal />
    </WorkspaceProvider>,
  );
  const field = page.getByRole('combobox', { name: 'Customer' });
  await expect.element(field).toHaveValue('Old Mill');

  // Opened and left again by Escape or Enter, it keeps what it has, and so does the dialog.
  for (const key of ['{Escape}', '{Enter}']) {
    // The list holds only 'Newest', which is neither chosen nor pointed at, so Enter has no active
    // option and just closes the list.
    await field.click();
    await expect.element(page.getByRole('option', { name: 'Newest' })).toBeVisible();
    await userEvent.keyboard(key);
    await expect.element(page.getByRole('listbox')).not.toBeInTheDocument();
    await expect.element(field).toHaveValue('Old Mill');
  }

  await field.fill('marina');
  // Pressed before the answer for 'marina' is there. 'Newest' does not fit that text, so there is
  // nothing to choose, and the list stays open.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('option', { name: 'Marina Bay' })).toBeVisible();
  // The only match is active already. The arrow leads round to it again, and Enter takes it.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.element(field).toHaveValue('Marina Bay');
  // Three openings ask with an empty text, the third because the typed text is still being held
  // back. Then 'marina' is asked for once, not letter by letter.
  expect(search.mock.calls.map(([, text]) => text)).toEqual(['', '', '', 'marina']);
  expect(onChoose.mock.calls).toEqual([['Marina Bay']]);
  expect(onConfirm).not.toHaveBeenCalled();
  expect(onClose).not.toHaveBeenCalled();
});
