/*
 * Checks the page kit in a real browser, along with the date fields, the data table and the
 * tooltips it is used with. Each test renders its own small tree and drives it by keyboard,
 * pointer or new props. Where a callback is a bare mock, the value never changes, so each step
 * starts from the same props; the `Due` components feed choices back instead, to test a sequence.
 * Tests that set the clock or install tooltips undo it when they finish.
 */
import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DateSelect, DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { installTooltips } from '#core/kit/tooltips/tooltips.ts';
import { PageHeader } from './page.tsx';
import { ProgressBar } from './progress-bar.tsx';
import { PageSections } from './sections.tsx';
import { SurfaceContext } from './surface.ts';
import { PageTabs } from './tabs.tsx';

// Five ungrouped items still fit as tabs, and a sixth turns them into a list. Four items with
// groups become a list as well, in three runs: A A, then B, then A again.
test.each([
  { groups: ['', '', '', '', ''], mode: 'tabs', runs: 0 },
  { groups: ['', '', '', '', '', ''], mode: 'side', runs: 1 },
  { groups: ['A', 'A', 'B', 'A'], mode: 'side', runs: 3 },
])('sections in the groups $groups are drawn as $mode', async ({ groups, mode, runs }) => {
  const items = groups.map((group, index) => ({ value: `s${index}`, label: index, group }));
  const { container } = await render(
    <PageSections<string> label="Parts" value="s0" onChange={() => {}} items={items} />,
  );
  expect(container.querySelector('.app-sections')).toHaveAttribute('data-mode', mode);
  expect(container.querySelectorAll('.app-subnav-group')).toHaveLength(runs);
});

test.each([
  ['ltr', '{ArrowRight}'],
  ['rtl', '{ArrowLeft}'],
])('tabs are one stop, and written %s, %s leads on', async (dir, onwards) => {
  const onChange = vi.fn();
  const items = ['Lists', 'Contacts', 'Forms'].map((value) => ({ value, label: value }));
  await render(
    <div dir={dir}>
      <PageTabs<string> label="Audience" value="Contacts" items={items} onChange={onChange} />
      <button type="button">New list</button>
    </div>,
  );
  // Tab lands on the chosen "Contacts". One step onwards is "Forms", the next wraps round to
  // "Lists", and End goes to "Forms". Arrows only move the focus: without Enter nothing is
  // reported.
  await userEvent.keyboard(`{Tab}${onwards}{Enter}${onwards}{Enter}{End}{Enter}`);
  expect(onChange.mock.calls.flat()).toEqual(['Forms', 'Lists', 'Forms']);
  // One Tab leaves the whole row, wherever the focus stood in it.
  await userEvent.tab();
  await expect.element(page.getByText('New list')).toHaveFocus();
});

test("in the office's sheet a header hands its actions to the title bar once that exists", async () => {
  const slot = document.createElement('div');
  // Both arguments change between renders of the same tree, as when the title bar's slot appears
  // after the header was first drawn.
  const inSheet = (actionsSlot?: HTMLElement, detail = false) => (
    <SurfaceContext value={{ surface: 'world', actionsSlot, detail }}>
      <PageHeader title="Files" actions="Upload" />
    </SurfaceContext>
  );
  const { container, rerender } = await render(inSheet());
  const texts = () => [container.textContent, slot.textContent];
  // The title "Files" is absent, since the sheet names the page itself; only the action shows,
  // still in the header.
  expect(texts()).toEqual(['Upload', '']);
  await rerender(inSheet(slot));
  expect(texts()).toEqual(['', 'Upload']);
  await rerender(inSheet(slot, true));
  // A detail draws its own title and takes the action back, although the slot still exists.
  expect(texts()).toEqual(['FilesUpload', '']);
});

test('a row opens by click and Enter, but not through its own controls; both bear its name', async () => {
  const [onRowClick, onSelect] = [vi.fn(), vi.fn()];
  const columns = [
    { key: 'name', label: 'Name', render: () => 'Wax' },
    { key: 'due', label: 'Due', render: () => 'Friday' },
  ];
  await render(
    <DataTable
      label="Tasks"
      rows={[{ id: 't1' }]}
      columns={columns}
      onRowClick={onRowClick}
      onSelect={onSelect}
    />,
  );
  await expect.element(page.getByRole('row').last()).toHaveAccessibleName('Wax Friday');
  // The click leaves the focus on the checkbox, so the Enter that follows is pressed inside the
  // row. It must neither open the row nor report a second selection.
  await page.getByRole('checkbox', { name: 'Tasks Wax' }).click();
  await userEvent.keyboard('{Enter}');
  expect([onSelect.mock.calls, onRowClick.mock.calls]).toEqual([[['t1', true]], []]);
  await page.getByText('Friday').click();
  await userEvent.keyboard('{Enter}');
  // One call comes from the click on the cell, the other from Enter.
  expect(onRowClick).toHaveBeenCalledTimes(2);
});

// Values outside 0 to 1 are clamped. 0 / 0 is NaN, which reads as unknown just like null.
test.each([
  [0.456, '46%'],
  [1.7, '100%'],
  [-0.2, '0%'],
  [null, '—'],
  [0 / 0, '—'],
])('a progress of %s reads %s', async (value, text) => {
  const { container } = await render(<ProgressBar value={value} />);
  expect(container.textContent).toBe(text);
});

test('an empty date and time field completes whichever half is picked first', async () => {
  // Without fake timers being switched on, this replaces only the date; real timers keep running,
  // so waiting for elements still works.
  vi.setSystemTime('2026-03-15T12:00:00Z');
  onTestFinished(() => void vi.useRealTimers());
  const onChange = vi.fn();
  await render(<DateTimeSelect label="Due" value="" onChange={onChange} />);
  await page.getByLabelText('Due · day').selectOptions('5');
  // `exact` is needed because the labels of the date parts, such as "Due · day", contain "Due" as
  // well.
  await page.getByRole('combobox', { name: 'Due', exact: true }).selectOptions('14:30');
  // The value stays empty, so each pick is completed on its own: day 5 takes month and year from
  // today and 09:00 as its time, while 14:30 takes today's date.
  expect(onChange.mock.calls).toEqual([['2026-03-05T09:00'], ['2026-03-15T14:30']]);
});

test('what is not chosen yet begins within the bounds, so that each choice counts', async () => {
  function Due() {
    const [due, setDue] = useState('');
    return (
      <>
        <DateSelect label="Due" value={due} onChange={setDue} min="2027-01-15" />
        <output>{due}</output>
      </>
    );
  }
  // Today lies in December 2026, before `min`. The missing parts must therefore come from the
  // bounds, or the year would end up as 2026.
  vi.setSystemTime('2026-12-28T12:00:00Z');
  onTestFinished(() => void vi.useRealTimers());
  await render(<Due />);
  // Day 10 is too early for January 2027, where the bounds begin, but must survive until February
  // makes it valid.
  await page.getByLabelText('Due · day').selectOptions('10');
  await page.getByLabelText('Due · month').selectOptions('February');
  await expect.element(page.getByRole('status')).toHaveTextContent('2027-02-10');
});

test('keys that pass over a short month, or over no day, change only what they end on', async () => {
  function Due() {
    const [due, setDue] = useState('2027-01-31');
    return (
      <>
        <DateSelect label="Due" value={due} onChange={setDue} />
        <button type="button">Save</button>
      </>
    );
  }
  await render(<Due />);
  const shown = () =>
    ['day', 'month', 'year'].map(
      (part) =>
        page.getByLabelText(`Due · ${part}`).element().querySelector('option:checked')?.textContent,
    );
  // Two Tabs pass the day and reach the month, so the arrow moves from January to February, which
  // shows 31 as 28.
  await userEvent.keyboard('{Tab}{Tab}{ArrowDown}');
  expect(shown()).toEqual(['28', 'February', '2027']);
  await userEvent.keyboard('{ArrowDown}');
  // The 31 comes back, because February was only passed over.
  expect(shown()).toEqual(['31', 'March', '2027']);
  // Back in February, the two Tabs go through the year to the Save button and leave the field,
  // which settles the 28. Shift and Tab then return to the year.
  await userEvent.keyboard('{ArrowUp}{Tab}{Tab}{Shift>}{Tab}{/Shift}{ArrowDown}');
  expect(shown()).toEqual(['28', 'February', '2028']);
  await userEvent.keyboard('{Home}');
  expect(shown()).toEqual(['—', '—', '—']);
  // From the empty option the arrow reaches a year again, and day and month return with it. Which
  // year comes first in the list is not checked.
  await userEvent.keyboard('{ArrowDown}');
  expect(shown().slice(0, 2)).toEqual(['28', 'February']);
});

test("a tip follows the keyboard, and leaves a target's own description alone", async () => {
  // Installing returns the function that removes the tooltips again.
  onTestFinished(installTooltips());
  await render(
    <>
      <button type="button" data-tip="First tip">
        1
      </button>
      <button type="button" data-tip="Second tip" aria-describedby="own">
        2
      </button>
    </>,
  );
  const descriptions = () =>
    page
      .getByRole('button')
      .elements()
      .map((each) => each.getAttribute('aria-describedby'));
  await page.getByText('1').hover();
  // Polled, as the tip need not appear at once. The second button keeps "own" throughout.
  await expect.poll(descriptions).toEqual(['vk-tooltip', 'own']);
  await page.getByText('1').click();
  await userEvent.tab();
  await expect.element(page.getByRole('tooltip')).toHaveTextContent('Second tip');
  await userEvent.keyboard('{Escape}');
  expect([page.getByRole('tooltip').query(), descriptions()]).toEqual([null, [null, 'own']]);
});
