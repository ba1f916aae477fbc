/*
 * Covers single tasks wherever they can be handled: quick lines, list, board, side panel, office
 * sheet, calendar and goals. A test acts in a signed-in page and checks the screen, or storedTasks
 * where the service's record decides. Changes by others come through workOf, which uses the work
 * area's own client without a browser. Network trouble comes in two kinds: an aborted route never
 * reaches the service, while loseNextAnswer stands for a request that was carried out but seems to
 * have failed.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet, sheetOf } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf, pageApiIn } from '#tests/support/sign-in.ts';
import { refusalText, STRICTNESS } from '#tests/support/strict-answers.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';
import { workApi } from '#work/model/work-api.ts';

const { url, newVisitor, company } = prepareVisits();

const WORK = '/app/sample/work';
/**
 * Stands in for the service's refusal, for a change that this person would otherwise be allowed to
 * make.
 */
const FORBIDDEN = { error: { code: 'FORBIDDEN', message: 'Forbidden.', requestId: 'r' } };

const toast = (page: Page, text: string) => page.locator('.wk-toast', { hasText: text }).waitFor();
/**
 * A lane is found by its status, not its heading, so the tests in Arabic can use it too.
 */
const lane = (page: Page, status: string) => page.locator(`.wk-lane[data-status="${status}"]`);
const card = (within: Page | Locator, name: string) => within.getByRole('article', { name });
const storedTasks = (name: string) => tasksOf(company()).where({ name });
/**
 * Speaks to the service as the named person. A page that is already open did not make these
 * changes, so they serve to bring about conflicts.
 */
const workOf = async (person: string) =>
  workApi(SAMPLE_COMPANY_ID, pageApiIn(await clientOf(url(), person)));

/** Ends once the page has loaded its tasks anew, and so knows their new versions. */
async function andReload(page: Page, act: () => Promise<unknown>) {
  // Listening begins before the action, or a quick answer would be missed. The question mark in
  // the pattern limits it to the list; a request for a single task has a slash there.
  const answer = page.waitForResponse(/work\/tasks\?/);
  await act();
  // The response is known when its head arrives; finished() waits for the whole body.
  await (await answer).finished();
  // The timer is set inside a frame's callback and so runs after it, which gives the page time to
  // draw the new list.
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))));
}

test('one line becomes a task, in English and in Arabic, and the late ones move to today', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(WORK));
  const line = page.getByRole('textbox', { name: 'Quick add task' });
  // This request never reaches the service, so no task exists and the typed line has to come back
  // into the field.
  await page.route('**/tasks', (route) => route.abort(), { times: 1 });
  await line.fill('Sweep the yard');
  await page.keyboard.press('Enter');
  await expect.poll(() => line.inputValue()).toBe('Sweep the yard');
  await line.fill('Ring the mason tomorrow !high');
  await page.keyboard.press('Enter');
  const row = page.locator('#wk-week .wk-row', { hasText: 'Ring the mason' });
  // The words "tomorrow" and "!high" are read as day and priority. The pattern expects the
  // priority to stand before the day in the row.
  expect(await row.textContent()).toMatch(/High.*Tomorrow/);
  expect(await accessibilityFaults(page)).toEqual([]);

  // Only the request for this one task fails. The other late tasks are moved, it alone stays
  // overdue, and pressing again moves it as well.
  await page.route(`**/work/tasks/${sampleId('task marble')}`, (route) => route.abort(), {
    times: 1,
  });
  await button(page, 'Move all to today').click();
  await toast(page, '1 task was not changed');
  await expect.poll(() => page.locator('#wk-overdue .wk-row').count()).toBe(1);
  await button(page, 'Move all to today').click();
  await page.locator('#wk-today').getByText('Order marble samples').waitFor();

  const arabic = await newVisitor({ as: 'sales', language: 'ar' });
  await arabic.goto(url(WORK));
  await arabic.locator('.wk-quick-add input').fill('مراجعة العرض اليوم');
  await arabic.keyboard.press('Enter');
  // Exact, because the word for "today" at the end of the typed line must have become the day and
  // left the name.
  await arabic.locator('#wk-today').getByText('مراجعة العرض', { exact: true }).waitFor();
});

test('the list pages, searches by the address and changes several tasks at once', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${WORK}/tasks?scope=all`));
  await page.getByText(/^1–100 \//).waitFor();
  await button(page, 'Next').click();
  await page.getByText(/^101–/).waitFor();
  // The slash puts the cursor into the search field; the word typed next would go nowhere without
  // that.
  await page.keyboard.press('/');
  await page.keyboard.type('floor');
  await expectAddress(page, `${WORK}/tasks?scope=all&q=floor`);
  await button(page, 'Clear filters').click();
  await expectAddress(page, `${WORK}/tasks?scope=all`);

  await page.goto(
    url(`${WORK}/tasks?scope=all&group=status&project=${sampleId('project marina')}`),
  );
  await page.getByRole('checkbox', { name: 'Order marble samples' }).click();
  await page.getByRole('checkbox', { name: 'Find planters' }).click();
  // A window that gets the focus back loads its tasks anew. The two ticks must survive this, as
  // the next step moves the ticked tasks.
  await andReload(page, () => page.evaluate(() => window.dispatchEvent(new Event('focus'))));
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Move to').click();
  await page.getByRole('menuitem', { name: 'Completed' }).click();
  // The change is not all or nothing: one task is refused and named, the other is completed.
  await toast(page, '1 task was not changed: Order marble samples');
  await page.locator('.wk-row[data-done]', { hasText: 'Find planters' }).waitFor();
});

test('a card moves by drag, keyboard and menu; what is forbidden or refused says so', async () => {
  const name = 'Hang the mirrors';
  const page = await newVisitor({ as: 'finance' });
  await page.goto(url(`${WORK}/tasks`));
  await page.locator('.wk-row').first().waitFor();
  // Switches from the list to the board by keyboard.
  await page.keyboard.press('Control+b');
  await button(lane(page, 'open'), 'Add').click();
  // The field opened by "Add" already has the cursor, and the line break at the end counts as
  // Enter.
  await page.keyboard.type(`${name}\n`);
  await card(page, name).dragTo(lane(page, 'blocked'));
  // The rules do not let an open task become blocked in one step, so the card stays and the reason
  // is told.
  await toast(page, 'This task cannot move to Blocked directly.');
  expect(await accessibilityFaults(page)).toEqual([]);

  // The move never reaches the service, so the card must return. The next drag takes it from the
  // open lane, which would fail had it stayed in the other.
  await page.route('**/transition', (route) => route.abort(), { times: 1 });
  await card(page, name).dragTo(lane(page, 'completed'));
  await toast(page, 'could not be reached');
  // This time the move is stored and its answer lost. Without a second drag the page has to report
  // success.
  await loseNextAnswer(page, '**/transition');
  await card(lane(page, 'open'), name).dragTo(lane(page, 'completed'));
  await toast(page, `Moved “${name}” to Completed`);
  await button(page, 'Undo').click();

  await card(lane(page, 'open'), name).focus();
  // Space lifts the card. Open is the first lane, so the arrow to the left changes nothing, and
  // the one to the right leads to "In progress". Were the left step counted, the card would end
  // where it began.
  for (const key of ['Space', 'ArrowLeft', 'ArrowRight']) await page.keyboard.press(key);
  // The next move needs the task's new version, so the test goes on only when the page has loaded
  // it.
  await andReload(page, () => page.keyboard.press('Enter'));
  // The card is drawn anew in another lane, yet must keep the focus, or keyboard users would lose
  // their place.
  await card(lane(page, 'in_progress'), name).and(page.locator(':focus')).waitFor();
  expect(await button(page, 'Undo').count()).toBe(0);
  for (const key of ['Space', 'ArrowRight', 'ArrowRight', 'Enter']) await page.keyboard.press(key);
  await toast(page, 'to Completed');
  await button(page, 'Undo').click();
  // Undo leads back to the lane the card came from, here "In progress" and not "Open".
  await card(lane(page, 'in_progress'), name).waitFor();

  await button(card(page, name), 'More actions').click();
  await page.getByRole('menuitem', { name: 'Blocked' }).click();
  await toast(page, 'to Blocked');
  expect(storedTasks(name)).toMatchObject([{ status: 'blocked' }]);
  // Choosing the board and moving cards has left nothing behind in the address.
  await expectAddress(page, `${WORK}/tasks`);
});

test('a long lane shows all its cards when scrolled, and the focus follows one far down', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${WORK}/tasks?scope=all`));
  await button(page, 'Board').click();
  const cards = lane(page, 'open').getByRole('article');
  // A long lane draws more cards as it is scrolled, and focusing the last one scrolls to it. This
  // repeats until the drawn cards equal the number in the lane's label: with 40 of 60 drawn, "Open
  // (40)" is not found and the count stays 0.
  await expect
    .poll(async () => {
      await cards.last().focus();
      return lane(page, 'open')
        .and(page.getByLabel(`Open (${await cards.count()})`))
        .count();
    })
    .toBe(1);
  // Three steps lead from Open past "In progress" and "Blocked" to "Completed". The last card is
  // taken, so the focus has to follow from far down in the lane.
  for (const key of ['Space', 'ArrowRight', 'ArrowRight', 'ArrowRight', 'Enter']) {
    await page.keyboard.press(key);
  }
  await lane(page, 'completed').locator('.wk-card:focus').waitFor();
});

test('in Arabic the arrows follow the lanes, and a half-done add makes no second task', async () => {
  const name = 'تركيب المرايا';
  const page = await newVisitor({ as: 'hr', language: 'ar' });
  await page.goto(url(`${WORK}/tasks`));
  await button(page, 'لوحة').click();
  await button(lane(page, 'in_progress'), 'إضافة').click();
  // Adding to this lane takes two requests: one makes the task, the other moves it here. Only the
  // answer to the second is lost.
  await loseNextAnswer(page, '**/transition');
  await page.keyboard.type(`${name}\n`);
  await page.locator('.wk-toast').waitFor();
  // Enter again finishes what was left half done. It must go on with the task already made instead
  // of making another.
  await page.keyboard.press('Enter');
  await card(lane(page, 'in_progress'), name).focus();
  // The lanes run from right to left in Arabic, so the left arrow leads onward from "In progress"
  // to "Blocked". Space puts the card down just as Enter does.
  for (const key of ['Space', 'ArrowLeft', 'Space']) await page.keyboard.press(key);
  // The list has to hold exactly one task, which also shows that the repeated Enter made no
  // second.
  await expect.poll(() => storedTasks(name)).toMatchObject([{ status: 'blocked' }]);
});

test('a colleague’s change and a cycle each get their sentence, and nothing typed is lost', async () => {
  const id = sampleId('task floor');
  const colleague = await workOf('owner');
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${WORK}?task=${id}`));
  const panel = page.getByRole('complementary', { name: 'Task details' });
  const title = panel.getByRole('textbox', { name: 'Task name' });
  await title.fill('Not meant');
  // Escape gives up the typed name and puts the stored one back.
  await page.keyboard.press('Escape');
  expect(await title.inputValue()).toBe('Choose the floor with the hotel');

  await button(panel, 'Add more detail…').click();
  await page.keyboard.type('Oak or stone');
  const { version } = await colleague.task(id);
  // Changes the description while another is being typed in the page, and the priority, which the
  // page does not touch.
  await colleague.updateTask(id, { version, description: 'Tiles', priority: 'urgent' });
  // Adding a subtask in between must not throw away the unsaved description.
  await panel.getByRole('textbox', { name: 'Add a subtask…' }).fill('Fetch samples');
  await page.keyboard.press('Enter');
  await panel.getByRole('heading', { name: 'Subtasks 0/1' }).waitFor();
  await button(panel, 'Save').click();
  await panel.getByRole('alert').getByText('This was changed elsewhere').waitFor();
  // The alert's button fetches the colleague's version, so "Tiles" can be read beside one's own
  // text. The next save then goes through.
  await panel.getByRole('alert').getByRole('button').click();
  await panel.getByText('Tiles', { exact: true }).waitFor();
  await button(panel, 'Save').click();
  // nth counts from 0, so this waits for the second entry about an edit: one is the colleague's,
  // the other one's own.
  await panel.getByText('edited').nth(1).waitFor();
  await title.fill('Choose the floor');
  await page.keyboard.press('Enter');
  await page.locator('.wk-row').getByText('Choose the floor', { exact: true }).waitFor();
  // The typed description wins, and the colleague's priority is still there: a save must not write
  // back old values of fields nobody touched here.
  expect(await colleague.task(id)).toMatchObject({
    description: 'Oak or stone',
    priority: 'urgent',
  });

  await button(panel, 'Add').click();
  // The chosen task already waits for this one, directly or through others, so the link would
  // close a circle.
  await button(page, 'Add: Final walk-through').click();
  const sentence = refusalText('would end up waiting for each other');
  await page.getByRole('dialog').getByText(sentence).waitFor();
  // Closes the dialog only; the panel below it is used again at once.
  await page.keyboard.press('Escape');
  await button(panel, 'Add label').click();
  await page.keyboard.type('Stone\n');
  await button(panel, 'Remove: Stone').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  // Set immediately before the edit, because the first request to this address uses it up,
  // whatever its method.
  await page.route(
    `**/work/tasks/${id}`,
    (route) => route.fulfill({ status: 403, json: FORBIDDEN }),
    { times: 1 },
  );
  await title.fill('Choose the floor today');
  await page.keyboard.press('Enter');
  await panel
    .getByRole('alert')
    .getByText(/permission|allowed/)
    .waitFor();
  // The refused name stays in the field, so it can be copied or tried again.
  expect(await title.inputValue()).toBe('Choose the floor today');
});

// The last value counts rows from 0, so the tenth and the seventh row are opened. The longer list
// can make up for a shift by scrolling, the shorter one cannot, hence both cases.
test.each([
  ['a long list', 'all', 9],
  ['a list that fits the window', 'mine', 6],
])(
  'a task that is opened stays under the pointer, though %s becomes narrower',
  async (_, scope, index) => {
    const page = await newVisitor({ as: 'owner' });
    await page.setViewportSize({ width: 1360, height: 800 });
    await page.goto(url(`${WORK}/tasks?scope=${scope}`));
    const row = page.locator('.wk-row').nth(index);
    const place = async () => (await row.boundingBox())?.y ?? Number.NaN;
    // Measured once before anything opens; both later checks compare with this place, so small
    // shifts cannot add up unseen.
    const before = await place();
    const moved = async () => Math.abs((await place()) - before);
    await row.locator('.wk-row-title').click();
    await page.getByRole('complementary', { name: 'Task details' }).waitFor();
    // Less than 2 pixels are allowed for rounding. A row that moves from 420 to 421 passes, one
    // that moves to 423 does not.
    expect(await moved()).toBeLessThan(2);
    await page.keyboard.press('Escape');
    await page.getByRole('complementary', { name: 'Task details' }).waitFor({ state: 'detached' });
    expect(await moved()).toBeLessThan(2);
  },
);

test('who changes a task in the list edits it in the panel beside without a conflict', async () => {
  const { id } = await (await workOf('owner')).createTask({ name: 'Sand the doors' });
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${WORK}/tasks?scope=all&q=doors&task=${id}`));
  const panel = page.getByRole('complementary', { name: 'Task details' });
  await panel.getByRole('checkbox', { name: 'Mark complete' }).waitFor();
  // Ticking in the list raises the task's version while the panel shows the same task.
  await page.locator('.wk-row').getByRole('checkbox', { name: 'Mark complete' }).click();
  // The panel must have taken over the change first. The rename then rests on the new version;
  // with the old one it would be refused as a conflict.
  await panel.getByRole('checkbox', { name: 'Mark not done' }).waitFor();
  await panel.getByRole('textbox', { name: 'Task name' }).fill('Sand all doors');
  await page.keyboard.press('Enter');
  await page.locator('.wk-row', { hasText: 'Sand all doors' }).waitFor();
});

test('what is typed into a task outlasts its panel, and a refused name does not pass for saved', async () => {
  const colleague = await workOf('owner');
  const { id, version } = await colleague.createTask({ name: 'Wax the stairs' });
  await colleague.createTask({ name: 'Buy wax', parentId: id });
  const page = await newVisitor({ as: 'admin' });
  await page.goto(url(`${WORK}?task=${id}`));
  const panel = page.getByRole('complementary', { name: 'Task details' });
  const field = (name: string) => panel.getByRole('textbox', { name });
  await button(panel, 'Add more detail…').click();
  await field('Description').fill('Twice');
  await field('Write a comment').fill('Which wax?');
  await button(panel, 'Buy wax').click();
  await panel.getByRole('heading', { name: 'Buy wax' }).waitFor({ state: 'attached' });
  // Drafts belong to their task: the unsent comment must not appear under the subtask.
  expect(await field('Write a comment').inputValue()).toBe('');
  // Closes the panel altogether and comes back through the search, so the drafts have to live
  // longer than the panel.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Control+k');
  await page.keyboard.type('Wax the stairs');
  await page
    .getByRole('option', { name: /^Wax the stairs/ })
    .first()
    .click();
  expect(await field('Write a comment').inputValue()).toBe('Which wax?');
  expect(await field('Description').inputValue()).toBe('Twice');
  // Gives up the typed description, so that what follows concerns the name alone.
  await button(panel, 'Cancel').click();

  // The version from the creation still holds, because nothing typed so far was saved. This change
  // makes the page's version outdated.
  await colleague.updateTask(id, { version, name: 'Wax the steps', priority: 'low' });
  await field('Task name').fill('Oil the stairs');
  await page.keyboard.press('Enter');
  await button(panel, 'Reload').click();
  await panel.getByText('edited').waitFor();
  // The name is stored and the answer lost. "Save" has to vanish without a second press once the
  // page sees that its name has arrived.
  await loseNextAnswer(page, `**/work/tasks/${id}`);
  await button(panel, 'Save').click();
  await panel.getByRole('alert').getByText('could not be reached').waitFor();
  await panel.getByRole('heading', { name: 'Oil the stairs' }).waitFor({ state: 'attached' });
  await button(panel, 'Save').waitFor({ state: 'detached' });

  await button(panel, 'More').click();
  await page.getByRole('menuitem', { name: 'Archive task' }).click();
  await loseNextAnswer(page, '**/archive');
  await button(page, 'Archive').click();
  const question = page.getByRole('dialog', { name: 'Archive task' });
  // The question stays open with its message, so the same button can be pressed again. Archiving
  // what is already archived must then count as done.
  await question.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Archive').click();
  await panel.waitFor({ state: 'detached' });
});

// Only the local service lists archived tasks.
test.skipIf(STRICTNESS)('an archived task is found, read and restored', async () => {
  const colleague = await workOf('owner');
  const { id, version } = await colleague.createTask({ name: 'Oil the gate' });
  // Archiving needs the version too, and the one from the creation is still current.
  await colleague.archive('tasks', id, version);
  const page = await newVisitor({ as: 'admin' });
  await page.goto(url(`${WORK}/tasks?scope=all&archived=1`));
  await page.getByRole('button', { name: 'Oil the gate' }).click();
  const panel = page.getByRole('complementary', { name: 'Task details' });
  await panel.getByText('This task is archived').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(panel, 'Restore').click();
  await toast(page, 'Restored “Oil the gate”');
  // The field for comments is waited for only now, since an archived task can be read but not
  // written to.
  await panel.getByRole('textbox', { name: 'Write a comment' }).waitFor();
  // The list shows archived tasks only, so a restored one has to leave it.
  await page.getByRole('button', { name: 'Oil the gate' }).waitFor({ state: 'detached' });
});

test('in the office: a file and a mention from the sheet, whose notice opens the task', async () => {
  const page = await newVisitor({ as: 'manager' });
  const sheet = await openInSheet(page, url(), 'work');
  const row = sheet.locator('.wk-row', { hasText: 'Draw the reception desk' });
  await row.getByRole('checkbox').click();
  await toast(page, 'Completed');
  // The office listens for it, too.
  await page.keyboard.press('Control+Z');
  // Undo brings back the status the task had before, not simply "Open".
  await row.getByText('In progress').waitFor();
  await sheet.getByRole('button', { name: 'Draw the reception desk' }).click();
  const panel = page.getByRole('dialog', { name: 'Task details' });
  // The type is left empty, as browsers do for files they do not know; the upload must cope with
  // that.
  const file = (text: string) => ({ name: 'cut.txt', mimeType: '', buffer: Buffer.from(text) });
  await panel.locator('[type=file]').setInputFiles(file(''));
  await panel.getByRole('alert').getByText('not empty').waitFor();
  await panel.locator('[type=file]').setInputFiles(file('6 m'));
  const saving = page.waitForEvent('download');
  await button(panel, 'Download: cut.txt').click();
  // Reads the saved file itself, to show that the contents come back unchanged.
  expect(await readFile(await (await saving).path(), 'utf8')).toBe('6 m');

  await panel.getByRole('textbox', { name: 'Write a comment' }).fill('Can we pay for it, @dan');
  await page.keyboard.press('Enter');
  await loseNextAnswer(page, '**/comments');
  await page.keyboard.press('Control+Enter');
  await panel.getByRole('alert').getByText('could not be reached').waitFor();
  await button(panel, 'Send').click();
  await panel.locator('.wk-comment', { hasText: 'pay for it, @Daniel Okafor' }).waitFor();
  // A comment stored by both attempts would make this number one higher.
  await button(panel, 'Comments 3').waitFor();
  await page.close();

  const daniel = await newVisitor({ as: 'finance' });
  await openInSheet(daniel, url(), 'work');
  // Closes the sheet, so that the notice is opened from the office itself.
  await daniel.keyboard.press('Escape');
  await daniel.getByRole('button', { name: /^Notifications/ }).click();
  await daniel.getByRole('button', { name: /Draw the reception desk/ }).click();
  const modal = daniel.getByRole('dialog', { name: 'Task details' });
  await button(modal, 'Cable routes').click();
  await modal.getByRole('heading', { name: 'Cable routes' }).waitFor({ state: 'attached' });
  // The project opens in the sheet, and the task's dialog must make room for it. The address
  // remains the office's throughout.
  await button(modal, 'Marina Bay lobby redesign').click();
  await sheetOf(daniel).waitFor();
  await modal.waitFor({ state: 'detached' });
  await expectAddress(daniel, '/sample/studio');
});

// The two zones lie far from UTC on either side. Midnight on the 10th in Auckland is still the 9th
// in UTC, and late on the 10th in Honolulu is already the 11th, so a day led through UTC would be
// off by one in one of them.
test.each(['Pacific/Honolulu', 'Pacific/Auckland'])(
  'in %s a task is dragged to a day, and back by Undo',
  async (timezoneId) => {
    // The zone is part of the name, so the records of the two cases cannot be mistaken for each
    // other.
    const name = `Count the tiles for ${timezoneId}`;
    await (await workOf('owner')).createTask({ name });
    const page = await newVisitor({ as: 'owner', timezoneId });
    await page.goto(url(`${WORK}/calendar`));
    // Days of neighbouring months shown at the edges never reach a 10th, so just one day matches,
    // whatever the month.
    const tenth = page.locator('.wk-day[data-day$="-10"]');
    const undated = button(page.locator('.wk-unscheduled'), name);
    await undated.dragTo(tenth);
    await undated.waitFor({ state: 'detached' });
    // The stored day must be the very one the calendar's cell carries, without any shift by the
    // zone.
    expect(storedTasks(name)).toMatchObject([{ due_on: await tenth.getAttribute('data-day') }]);
    expect(await page.locator('.wk-toast > span').textContent()).toMatch(/ · \w+ 10$/);
    await button(page, 'Undo').click();
    await undated.waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
  },
);

test('a goal gets a key result, which is updated and archived; the team leads to its tasks', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${WORK}/goals`));
  const goal = page.locator('.wk-goal', { hasText: 'Grow the design team' });
  await button(goal, 'Add key result').click();
  await page.keyboard.type('Interns');
  // A word is no number. The field is marked as invalid and the dialog stays open for the
  // correction.
  await page.getByLabel('Target').fill('four');
  await button(page, 'Save').click();
  expect(await page.getByLabel('Target').getAttribute('aria-invalid')).toBe('true');
  await page.getByLabel('Target').fill('4');
  await page.keyboard.press('Enter');
  await button(goal, 'Update: Interns').click();
  await page.keyboard.type('1.6\n');
  // 1.6 of 4 is 40 percent. Together with a part that stands at 100 percent this gives a mean of
  // 70, and without the new one the goal is back at 100 below.
  await goal.locator('strong', { hasText: '70%' }).waitFor();
  await goal.getByText('1.6 / 4').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(goal, 'Update: Interns').click();
  // The first dialog asks for the archiving, the second, named "Archive", confirms it; each button
  // is sought in its own dialog, as both have the same name.
  await button(page.getByRole('dialog', { name: 'Interns' }), 'Archive').click();
  await button(page.getByRole('dialog', { name: 'Archive' }), 'Archive').click();
  await goal.locator('strong', { hasText: '100%' }).waitFor();

  await page.goto(url(`${WORK}/team`));
  await page.getByRole('row', { name: /Yusuf Karim/ }).click();
  await page.locator('.wk-row', { hasText: 'Cable routes' }).waitFor();
});
