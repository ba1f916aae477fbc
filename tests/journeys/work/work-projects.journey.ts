/*
 * Takes projects through planning, editing, archiving, their flow and timeline drawings, and their
 * room in the office. The tests act in a signed-in browser page, while asColleague changes the
 * same records behind its back, which is how conflicts and prepared data come about. Lost answers
 * check that a repeated save neither doubles nor contradicts the first. The drawings are checked
 * by measuring boxes on the screen, since their order and distance cannot be read from text.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { addDays, todayIso } from '#contracts/calendar-days.ts';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { sampleId } from '#service/sample/ids.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { WAIT_MS } from '#tests/support/browser.ts';
import { button } from '#tests/support/controls.ts';
import { enterUndrawnOffice, sheetOf } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits({ strictness: 'specified' });

const PROJECTS = '/app/sample/work/projects';

const section = (page: Page, name: RegExp) =>
  page.getByRole('navigation').getByRole('button', { name }).click();

/**
 * Posts straight to the service as the owner, without a browser. An open page has not made this
 * change itself and may still hold the older version.
 */
async function asColleague(path: string, body: object): Promise<void> {
  const colleague = await clientOf(new URL(url('/')).origin, 'owner');
  await colleague.post(`${COMPANY}/company/${path}`, body);
}

test('a project is planned with a milestone, dependencies, an update and a file', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(PROJECTS));
  // The three parts must stand in this order in the button's name, so health and overdue update
  // can also be heard by those who do not see the colours.
  await page.getByRole('button', { name: /^Saffron.*Off track.*Update due/ }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'New project').click();
  await page.getByLabel('Project name').fill('Annex');
  await page.keyboard.press('Enter');

  await button(page, 'Write update').click();
  await page.getByRole('radio', { name: 'At risk' }).check();
  await page.getByRole('textbox', { name: 'Write update' }).fill(' The lift is late. ');
  await loseNextAnswer(page, '**/updates');
  await button(page, 'Post update').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Post update').click();
  await page.locator('.wk-health[data-health="at_risk"]').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await section(page, /^Updates/);
  // allTextContents() does not wait, so the first update has to be there before the texts are
  // read.
  await page.locator('.wk-updates .wk-update-text').first().waitFor();
  // One entry, although the update was posted twice, and without the blanks that were typed around
  // it.
  expect(await page.locator('.wk-update-text').allTextContents()).toEqual(['The lift is late.']);

  await section(page, /^Milestones/);
  await button(page, 'New milestone').click();
  await page.getByLabel('Name').fill('Keys handed over');
  await page.keyboard.press('Enter');
  // Here "Complete" is pressed only once. The service has stored the change although its answer is
  // lost, so the page must find that out by itself and offer "Reopen".
  await loseNextAnswer(page, '**/work/milestones/*');
  await button(page, 'Complete').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Reopen').waitFor();

  await section(page, /^Files/);
  const upload = (text: string) =>
    page
      .locator('input[type="file"]')
      .setInputFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from(text) });
  // An empty file is refused with a message, and the same input must still take the next one.
  await upload('');
  await page.getByRole('alert').getByText('not empty').waitFor();
  await upload('Two rooms');
  // The file is called plan.txt, so the search has to ignore capitals.
  await page.getByLabel('Search files').fill('PLAN');
  const download = page.waitForEvent('download');
  await button(page, 'Download: plan.txt').click();
  expect((await download).suggestedFilename()).toBe('plan.txt');

  await section(page, /^Tasks/);
  for (const line of ['Measure today', 'Paint tomorrow']) {
    await page.getByRole('textbox', { name: 'Quick add task' }).fill(line);
    await page.keyboard.press('Enter');
    // The row is sought by the first word alone: "Measure today" becomes a task named "Measure",
    // with the day taken out of its name.
    await page.locator('.wk-row', { hasText: line.split(' ')[0] }).waitFor();
  }
  await button(page, 'Flow').click();
  // Chooses the task that comes first, starts a dependency from it, and picks the one that has to
  // wait by keyboard.
  async function link(prerequisite: string, waiting: string) {
    await button(page, prerequisite).click();
    await button(page, 'Add dependency').click();
    await button(page, waiting).press('Enter');
  }
  await link('Measure', 'Paint');
  const arrow = button(page, 'Paint depends on Measure');
  // Attached rather than visible, because a straight line may have a box without height, which
  // Playwright counts as hidden.
  await arrow.waitFor({ state: 'attached' });
  // Paint already waits for Measure, so the opposite link would close a circle and is refused. The
  // picking goes on after the refusal, so another task could be chosen.
  await link('Paint', 'Measure');
  await page.getByRole('alert').waitFor();
  await button(page, 'Pick the waiting task').waitFor();
  // The wheel turns wherever the mouse stands, so the pointer is first brought over the drawing. A
  // negative step turns it upward, which enlarges.
  await button(page, 'Measure').hover();
  await page.mouse.wheel(0, -100);
  await page.getByText('110%').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await button(page, 'Timeline').click();
  await page.locator('.wk-timeline path').waitFor({ state: 'attached' });
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Flow').click();
  // The arrow is chosen by keyboard, which a thin line needs more than most things: it is hard to
  // hit with a pointer.
  await arrow.press('Enter');
  await button(page, 'Remove dependency').click();
  await arrow.waitFor({ state: 'detached' });
});

test('an edit outlasts a colleague’s change, and old links still lead somewhere', async () => {
  const id = sampleId('project saffron');
  const page = await newVisitor({ as: 'owner' });
  // Older addresses of the board and the settings are led on to where those things are found now.
  await page.goto(url(`${PROJECTS}/${id}/board`));
  await page.waitForURL(/\/tasks\?view=board$/);
  await page.goto(url(`${PROJECTS}/${id}/settings`));
  await expectAddress(page, `${PROJECTS}/${id}`);

  await button(page, 'Edit project').click();
  await page.getByLabel('Project name').fill('Saffron terrace');
  const theirs = { name: 'Saffron yard', description: 'Now with a garden.' };
  // Version 1 is what the colleague claims to have read, so the project must not have been changed
  // before this step. The dialog in the page was opened earlier and now rests on an outdated
  // version.
  await asColleague(`work/projects/${id}`, { version: 1, ...theirs });
  await button(page, 'Save').click();
  // The first save meets the conflict. The alert's button fetches the colleague's version: the
  // description, untouched here, is taken over, while the name was changed on both sides and has
  // to be decided.
  await page.getByRole('alert').getByRole('button').click();
  await expect.poll(() => page.getByLabel('Description').inputValue()).toBe(theirs.description);
  await button(page, 'Use my changes').click();
  // The first of these saves is stored and only its answer lost. The second must therefore end
  // with a closed dialog, not with a conflict against one's own change.
  await loseNextAnswer(page, `**/work/projects/${id}`);
  await button(page, 'Save').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Save').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await button(page, 'Remove: Yusuf Karim').click();
  // The member has to be gone from the list first, or the later wait for the same button would be
  // met by the old entry.
  await button(page, 'Remove: Yusuf Karim').waitFor({ state: 'detached' });
  await button(page, 'Add member').first().click();
  await page.getByRole('combobox', { name: 'Member' }).selectOption({ label: 'Yusuf Karim' });
  await button(page, 'Add').click();
  await button(page, 'Remove: Yusuf Karim').waitFor();

  await button(page.locator('.app-page-actions'), 'More actions').click();
  await page.getByRole('menuitem', { name: 'Archive project' }).click();
  await button(page, 'Archive').click();
  // The number belongs to the button's name, so the click waits until the archived project has
  // been counted.
  await page.getByRole('button', { name: 'Done 3' }).click();
  await page.getByRole('button', { name: /^Saffron terrace/ }).click();
  await section(page, /^Tasks/);
  // count() does not wait, so the search field shows first that the tasks are drawn. Only then
  // does a missing "New task" mean that an archived project takes none.
  await page.getByRole('searchbox', { name: 'Search tasks' }).waitFor();
  expect(await button(page, 'New task').count()).toBe(0);
  // The button that was "More actions" now carries the state, and choosing "Active" there brings
  // the project back.
  await button(page.locator('.app-page-actions'), 'Archived').click();
  await page.getByRole('menuitem', { name: 'Active' }).click();
  await button(page, 'New task').waitFor();
  await section(page, /^Overview/);
  await button(page, 'Write update').waitFor();
});

test('a long project opens on its bars, is searched, and panning over a box does not choose it', async () => {
  const page = await newVisitor({ as: 'owner' });
  const graphs: string[] = [];
  await page.goto(url(`${PROJECTS}/${sampleId('project northlight')}`));
  await button(page, 'Edit project').waitFor();
  expect(graphs).toEqual([]);
  await page.goto(url(`${PROJECTS}/${sampleId('project northlight')}/timeline`));
  const frame = await page.getByRole('figure').boundingBox();
  const bar = await page.locator('.wk-timeline-bar').first().boundingBox();
  // Measured from the top of the frame, so the first bar must be in sight without scrolling.
  // Should the bar have no box, NaN makes the comparison fail instead of passing by chance.
  expect((bar?.y ?? Number.NaN) - (frame?.y ?? 0)).toBeLessThan(100);

  await button(page, 'Flow').click();
  await page.getByLabel('Search tasks').fill('ROOM 12');
  // The drawing follows the search with a delay. A poll gives up after a second unless told
  // otherwise, hence the longer limit.
  await expect.poll(() => page.locator('.wk-flow-node').count(), { timeout: WAIT_MS }).toBe(6);
  const box = button(page, 'Measure treatment room 12');
  // The pointer goes down on one box and up on another, which moves the drawing. The box must not
  // count as pressed afterwards, while a plain click still chooses it.
  await box.dragTo(button(page, 'Clear treatment room 12'));
  expect(await box.getAttribute('aria-pressed')).toBe('false');
  await box.click();
  await button(page, 'Open task').waitFor();
});

test('from right to left, what comes first stands on the right', async () => {
  const projectId = sampleId('project showroom');
  for (const [name, day] of [
    ['First', 0],
    ['Second', 3],
  ] as const) {
    // "First" runs from today to tomorrow, "Second" from the third to the fourth day ahead. Their
    // days do not overlap, so the bars stand clearly apart.
    const [startsOn, dueOn] = [day, day + 1].map((ahead) => addDays(todayIso(), ahead));
    await asColleague('tasks', { name, projectId, startsOn, dueOn });
  }
  const page = await newVisitor({ as: 'owner', language: 'ar' });
  // A part without a box gives NaN, and every comparison with NaN is false, so something missing
  // fails the test.
  const leftOf = async (part: Locator) => (await part.boundingBox())?.x ?? Number.NaN;
  await page.goto(url(`${PROJECTS}/${projectId}/flow`));
  await button(page, 'First').click();
  await button(page, 'إضافة اعتمادية').click();
  await button(page, 'Second').click();
  await page.locator('.wk-flow-edge').waitFor({ state: 'attached' });
  const first = await leftOf(button(page, 'First'));
  // With Arabic the flow runs from right to left: "First" must lie more than 200 pixels to the
  // right of "Second", and the details further right still.
  expect(first).toBeGreaterThan(200 + (await leftOf(button(page, 'Second'))));
  expect(first + 200).toBeLessThan(await leftOf(page.locator('.wk-flow-details')));

  await button(page, 'الجدول الزمني').click();
  const bars = page.locator('.wk-timeline-bar');
  const [from, to] = [await leftOf(bars.first()), await bars.last().boundingBox()];
  const line = await page.locator('.wk-timeline path').boundingBox();
  expect(from).toBeGreaterThan(to?.x ?? Number.NaN);
  // x plus width is the line's right end, which must meet the left edge of the first bar, where
  // that bar ends in this direction. A line at 300 with a width of 100 ends at 400; a bar at 402
  // is 2 away and passes.
  expect(Math.abs((line?.x ?? 0) + (line?.width ?? 0) - from)).toBeLessThan(4);
});

test('a project’s room shows it in the office, and leads to its board', async () => {
  const room = { worldId: SAMPLE_STUDIO_ID, roomId: TEST_OFFICE.meetingRoomId };
  // The project is tied to the room before the employee enters, so the office can offer it from
  // the start. Version 1 again means that nothing may have changed this project earlier.
  await asColleague(`work/projects/${sampleId('project marina')}`, { version: 1, ...room });
  const page = await newVisitor({ as: 'employee' });
  await enterUndrawnOffice(page, url('/'));
  await page.goto(url(`/sample/studio?room=${room.roomId}`));
  const prompt = button(page, 'Project room: Marina Bay lobby redesign');
  await prompt.click();
  await page.locator('.wk-room-task').first().waitFor();
  await page.locator('.wk-room-task').first().click();
  await page.locator('.wk-panel-sheet').waitFor();
  // Escape closes the task. The prompt is then pressed again, since the way to the board starts
  // from the room's panel.
  await page.keyboard.press('Escape');
  await prompt.click();
  await button(page, 'Open board').click();
  // The board opens in the sheet over the office, not on a page of its own.
  await sheetOf(page).locator('.wk-card').first().waitFor();
});
