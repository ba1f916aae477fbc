/*
 * Walks through leave, schedules, attendance, job profiles and approvals, each seen by the people
 * whose work meets there. The service's clock is moved to a fixed Tuesday evening in June, and the
 * devices are put in a zone where the day differs from the schedule's. That way a page that counts
 * with the wrong zone shows a wrong day or time. The tests share one service and run in order, and
 * one of them moves the clock on by a day. Several answers are lost on purpose, to show that
 * pressing again does not do a thing twice.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from 'playwright';
import { beforeAll, expect, test } from 'vitest';
import { addDays, weekdayOf } from '#contracts/calendar-days.ts';
import { DAY_MS } from '#contracts/durations.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, clock } = prepareVisits();

// The company is in Dubai. When it is Tuesday 23:30 there, devices in Samoa show Tuesday 08:30, and
// on Kiritimati it is Wednesday 09:30. None of the three changes its clocks.
const DEVICE = { timezoneId: 'Pacific/Pago_Pago' };
const SCHEDULE_ZONE = 'Pacific/Kiritimati';
/**
 * Next year's date lies ahead of the real one, so the clock has to be moved forwards.
 */
const MID_JUNE = `${new Date().getFullYear() + 1}-06-10`;
/**
 * Moves on by 0 to 6 days to the first Tuesday from June 10 on. If June 10 is a Wednesday (3), 9 -
 * 3 gives 6 and the day is June 16. That is also the latest it can be, so even 14 days later it is
 * still June, at most the 30th.
 */
const TUESDAY = addDays(MID_JUNE, (9 - weekdayOf(MID_JUNE)) % 7);

// 19:30 UTC is 23:30 in Dubai. Advancing by the difference lands on that minute whatever the clock
// showed before.
beforeAll(() => clock().advance(Date.parse(`${TUESDAY}T19:30:00Z`) - clock().now()));

const select = (within: Page | Locator, name: string) =>
  within.getByRole('combobox', { name, exact: true });
const row = (within: Page | Locator, table: string, hasText: string) =>
  within.getByRole('table', { name: table }).getByRole('row').filter({ hasText });
/**
 * Narrows the place down text by text, so one and the same element has to hold them all. The wait
 * also fails if several elements do.
 */
const sees = (place: Locator, ...texts: string[]) =>
  texts.reduce((found, hasText) => found.filter({ hasText }), place).waitFor();

async function openPeople(as: string, query: string) {
  const page = await newVisitor({ as, ...DEVICE });
  // The browser gets the service's time before the page loads, or it would work out "today" from
  // the real date.
  await page.clock.install({ time: clock().now() });
  await page.goto(url(`/app/sample/people?${query}`));
  return page;
}

/**
 * Splits "2030-06-05" into 2030, 6 and 5. Turning the parts into numbers drops the leading zeros,
 * as the options' values have none.
 */
async function chooseDay(page: Page, label: string, day: string) {
  const [year, month, date] = day.split('-').map(Number);
  for (const [part, value] of Object.entries({ year, month, day: date })) {
    await select(page, `${label} · ${part}`).selectOption({ value: String(value) });
  }
}

test('leave across a holiday and a weekend is approved, and the balance follows', async () => {
  // The leave runs from a Thursday to the Tuesday after, which is six days. Two are the weekend
  // and the Monday is the holiday, which leaves three working days.
  const [first, holiday, last] = [addDays(TUESDAY, 9), addDays(TUESDAY, 13), addDays(TUESDAY, 14)];
  const dates = `${formatMediumDate(first, 'en')} – ${formatMediumDate(last, 'en')}`;
  const owner = await openPeople('owner', 'tab=schedules');
  await chooseDay(owner, 'Date', holiday);
  await owner.getByPlaceholder('Holiday').fill('<b>Midsummer');
  await button(owner, 'Add holiday').click();
  // The tag in the name comes back as plain text and is not taken for markup.
  await button(owner, 'Remove: <b>Midsummer').waitFor();

  const daniel = await openPeople('finance', 'tab=leave');
  const dialog = daniel.getByRole('dialog');
  const annual = daniel.getByRole('list', { name: 'Leave' }).getByRole('listitem').first();
  await button(daniel, 'Request leave').first().click();
  await chooseDay(daniel, 'First day', first);
  await chooseDay(daniel, 'Last day', last);
  // A service that names no holidays leaves the page to count that one too.
  const [count, left] = STRICTNESS ? [4, 17] : [3, 18];
  const preview = [`${count} working days`, `Left after this request: ${left}`];
  await sees(dialog.getByRole('status'), ...preview);
  expect(await accessibilityFaults(daniel)).toEqual([]);
  // The request reaches the service but its answer is lost, so the page cannot tell whether it was
  // done and has to say so.
  await loseNextAnswer(daniel, '**/hr/leave');
  await button(dialog, 'Request leave').click();
  await sees(dialog.getByRole('alert'), 'could not be reached. Check', 'may have been done');
  await button(dialog, 'Request leave').click();
  await sees(row(daniel, 'My requests', dates), 'Waiting for approval');
  // Three days wait, not six, so the second press has not asked for the leave twice. They are
  // already taken off what is left: 21 - 0 - 3 = 18.
  await sees(annual, '18 days left', '0 used of 21', '3 waiting for approval');
  await dialog.waitFor({ state: 'detached' });

  await button(daniel, 'Request leave').click();
  // Asks for just the last day, which the waiting request already covers. Leave that is not yet
  // decided blocks its days too.
  for (const label of ['First day', 'Last day']) await chooseDay(daniel, label, last);
  await button(dialog, 'Request leave').click();
  await sees(dialog.getByRole('alert'), 'You already have leave on some of these days.');
  const types = dialog.getByRole('combobox').first();
  await sees(types, 'Annual leave · 18 left');
  // The new first day lies in the next calendar year, for which no balance is shown.
  await chooseDay(daniel, 'First day', addDays(last, 364));
  await expect.poll(() => types.textContent()).not.toContain('left');

  // The page has stood open since before the request.
  await owner.getByRole('navigation').getByText('Approvals').first().click();
  const waiting = row(owner, 'Leave requests', dates);
  await waiting.waitFor();
  expect(await accessibilityFaults(owner)).toEqual([]);
  expect(await row(owner, 'Leave requests', 'Layla Haddad').count()).toBe(0);
  await button(waiting, 'Approve').click();
  await waiting.waitFor({ state: 'detached' });

  await daniel.keyboard.press('Escape');
  // The dialog still holds dates that were not sent, so closing it asks first.
  await button(daniel, 'Discard').click();
  // Imitates a return to the tab, as this page has stood open while the owner decided.
  await daniel.evaluate(() => dispatchEvent(new Event('focus')));
  await daniel.getByRole('button', { name: /^Notifications/ }).click();
  await sees(daniel.getByRole('dialog', { name: 'Notifications' }), ': approved');
  await daniel
    .getByText(/decided on your leave/)
    .first()
    .click();
  await sees(annual, '3 used of 21');
  await sees(row(daniel, 'My requests', dates), 'Decided by');
  await button(daniel, 'Cancel request').click();
  // The button that opens the dialog and the one that confirms have the same name, so the second
  // is looked for inside the dialog.
  await button(daniel.getByRole('dialog', { name: 'Cancel request' }), 'Cancel request').click();
  // Approved leave that is cancelled gives its three days back.
  await sees(annual, '21 days left');
});

test('the second press of a double click does not decide about the next person', async () => {
  const owner = await openPeople('owner', 'tab=approvals');
  const approve = button(owner.getByRole('table', { name: 'Leave requests' }), 'Approve');
  await approve.first().hover();
  const waiting = await approve.count();
  // With one request alone, the second press would have nobody to hit and the test would prove
  // nothing.
  expect(waiting).toBeGreaterThan(1);
  // Presses twice at the same spot without moving the mouse, as a real double click does. The
  // first decided row is gone before the second press, so the next person's button may have moved
  // under the pointer.
  for (const clickCount of [1, 2]) {
    await owner.mouse.down({ clickCount });
    await owner.mouse.up({ clickCount });
    await expect.poll(() => approve.count()).toBe(waiting - 1);
  }
  // The count on the page could be right just because it has not caught up yet. Loading anew asks
  // the service what was decided.
  await owner.reload();
  await approve.first().waitFor();
  expect(await approve.count()).toBe(waiting - 1);
});

test('a department gets its hours; the office clocks in; a correction reaches the export', async () => {
  const hr = await openPeople('hr', 'tab=schedules');
  await button(hr, 'New schedule').click();
  // Types without choosing a field, so the form has to put the focus in the name by itself.
  await hr.keyboard.type('Island hours');
  await select(hr, 'Time zone').selectOption(SCHEDULE_ZONE);
  // The slot starts at 09:00, so an end at 08:00 is refused while the form is still open.
  await select(hr, 'Mon Ended at 1').selectOption('08:00');
  await sees(hr.getByRole('alert'), 'Each slot must end after it starts');
  await select(hr, 'Mon Ended at 1').selectOption('16:00');
  await button(hr, 'Copy to every working day · Mon').click();
  expect(await accessibilityFaults(hr)).toEqual([]);
  await button(hr, 'Save').click();
  await sees(row(hr, 'Other schedules', 'Island hours'), '09:00–16:00');
  await select(hr, 'Follows: خدمة العملاء').selectOption({ label: 'Island hours' });
  // Priya has no schedule of her own and gets the island's through her department. Tom is given it
  // directly, so his shows without that addition.
  await sees(select(hr, 'Follows: Priya Nair'), 'Department’s schedule (Island hours)');
  await select(hr, 'Follows: Tom Becker').selectOption({ label: 'Island hours' });
  const followed = select(hr, 'Follows: Tom Becker').locator(':checked');
  await expect.poll(() => followed.textContent()).toBe('Island hours');
  // The island's Wednesday has begun, so that its new hours hold from Thursday on.
  await clock().advance(DAY_MS);

  const priya = await newVisitor({ as: 'support', ...DEVICE });
  const sheet = await openInSheet(priya, url(), 'people?tab=attendance');
  // She has not pressed anything: being in the office has started her day. The time is the
  // island's, 09:30 plus the minutes that the test itself has taken.
  await sheet.getByText(/Working since 09:[34]\d/).waitFor();
  // Today is Thursday by her schedule, although her device shows Wednesday. She is late because
  // the hours began at 09:00.
  await sees(sheet.locator('[aria-current=date]'), 'Thu', 'Late');
  await button(sheet, 'End my day').click();
  await button(sheet, 'Start my day').waitFor();
  await button(sheet, 'Ask to correct a day').click();
  await priya.getByText('Times are in the time zone of your schedule').waitFor();
  await select(priya, 'Ended at').selectOption('09:15');
  await priya.getByLabel('Reason').fill('The office would not load');
  await button(priya, 'Send').click();
  await sees(sheet.getByRole('listitem'), '09:00–09:15', 'Waiting');

  const omar = await openPeople('admin', 'tab=attendance');
  await button(omar, 'Open approvals').waitFor();
  expect(await accessibilityFaults(omar)).toEqual([]);
  await button(omar, 'Open approvals').click();
  // Thursday is the day of the schedule's zone, two days after the Tuesday on which the journeys
  // began.
  const thursday = addDays(TUESDAY, 2);
  const waiting = row(omar, 'Attendance corrections', 'Priya Nair');
  // As Priya gave them. A service that names no zone leaves the page to show the device's times.
  const times = STRICTNESS ? '08:00–08:15' : '09:00–09:15';
  await sees(waiting, `${formatMediumDate(thursday, 'en')} ${times}`);
  await button(waiting, 'Approve').click();
  await waiting.waitFor({ state: 'detached' });

  await omar.goto(url('/app/sample/people?tab=attendance'));
  // Waits for the download from before the click, since it may begin at once.
  const saving = omar.waitForEvent('download');
  await button(omar, 'Download CSV').click();
  const saved = await saving;
  expect(saved.suggestedFilename()).toBe(`attendance-${TUESDAY.slice(0, 7)}.csv`);
  // The quarter of an hour that was missing, and what the clock had recorded after it.
  expect(await readFile(await saved.path(), 'utf8')).toMatch(
    RegExp(`Priya Nair,خدمة العملاء,${thursday},present,09:00,09:[34]\\d,${SCHEDULE_ZONE},1\\d`),
  );
});

test('a reporting loop is refused, and a colleague’s change loses nothing typed', async () => {
  const member = `member=${samplePerson('manager').accountId}`;
  const [hr, owner] = [await openPeople('hr', member), await openPeople('owner', member)];
  // Both forms are open before either is saved, so the one of hr still holds the old values when
  // it is sent later.
  for (const page of [hr, owner]) await button(page, 'Edit job profile').click();
  await owner.getByLabel('Work location').fill('Abu Dhabi');
  await select(owner, 'Manager').selectOption({ label: 'Yusuf Karim' });
  await button(owner, 'Save').click();
  await sees(owner.getByRole('alert'), 'This would make a reporting loop.');
  await select(owner, 'Manager').selectOption({ label: 'Omar Farouk' });
  // The change is stored though its answer is lost. Saving the same values again has to succeed
  // and not count as somebody else's change.
  await loseNextAnswer(owner, '**/hr/people/*');
  await button(owner, 'Save').click();
  await sees(owner.getByRole('alert'), 'could not be reached');
  await button(owner, 'Save').click();
  await sees(owner.getByRole('definition'), 'Abu Dhabi');

  await hr.getByLabel('Job title').fill('Head of design');
  await button(hr, 'Save').click();
  await sees(hr.getByRole('definition'), 'Head of design');
  // The form of hr was opened before the move to Abu Dhabi, yet saving a new title does not put
  // the old location back.
  await sees(hr.getByRole('definition'), 'Abu Dhabi');
});

test('attendance is turned off and on again, and a task is declined with a reason', async () => {
  const owner = await openPeople('owner', 'tab=attendance');
  // The same three steps run twice. The first turn switches attendance off, after which the page
  // offers to turn it on, and the second turn goes in by that button.
  for (const opener of ['Attendance settings', 'Turn on attendance']) {
    await button(owner, opener).click();
    await owner.getByRole('switch', { name: 'Record attendance' }).click();
    await button(owner, 'Save').click();
  }
  // The second entry is the month before, so in June the table shows May.
  await select(owner, 'Month').selectOption({ index: 1 });
  await row(owner, 'This month', 'May').first().waitFor();
  await sees(owner.locator('[aria-current=date]'), 'Absent');

  await owner.goto(url('/app/sample/people?tab=approvals'));
  const task = row(owner, 'Other approvals', 'Task · Requested by');
  await button(task, 'Decline').click();
  const decline = button(owner.getByRole('dialog'), 'Decline');
  // The button is blocked until there is a reason, so the other person always learns one.
  expect(await decline.isDisabled()).toBe(true);
  await owner.getByLabel('Reason for declining').fill('Too dark');
  await decline.click();
  await task.waitFor({ state: 'detached' });
});
