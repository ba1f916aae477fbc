/*
 * Checks that `DataTable` draws a list of 3000 rows in part, by scrolling to both ends, changing
 * the props in between and then announcing a print.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DataTable } from './data-table.tsx';
import '#core/kit/styles/base.css';

const ROWS = Array.from({ length: 3000 }, (_, index) => ({ id: `Row ${index}` }));

test('a long table draws what nears the screen, keeps the row with the focus, and is printed whole', async () => {
  // Counts the cells drawn; it returns undefined, so `??` goes on to the text.
  const drawn = vi.fn();
  const table = (unit: string, ...selected: string[]) => (
    <DataTable
      label="Rows"
      rows={ROWS}
      columns={[{ key: 'id', label: 'Name', render: ({ id }) => drawn() ?? `${id} ${unit}` }]}
      selected={new Set(selected)}
      onSelect={() => {}}
    />
  );
  const { rerender } = await render(table('kg'));
  scrollTo(0, document.body.scrollHeight);
  await expect.element(page.getByText('Row 2999 kg')).toBeVisible();
  await rerender(table('lb', 'Row 0'));
  // The click focuses the last block, which must then stay drawn after the scroll back to the top.
  await page.getByRole('checkbox').last().click();
  scrollTo(0, 0);
  await expect.element(page.getByText('Row 0 lb')).toBeVisible();
  await expect.element(page.getByRole('checkbox').first()).toBeChecked();
  await expect.element(page.getByRole('checkbox').last()).toHaveFocus();
  // Fewer than 750 calls over all renders so far, so this comes before printing draws every row.
  expect(drawn.mock.calls.length).toBeLessThan(ROWS.length / 4);

  dispatchEvent(new Event('beforeprint'));
  await expect.element(page.getByText('Row 1500 lb')).toBeInTheDocument();
  dispatchEvent(new Event('afterprint'));
});
