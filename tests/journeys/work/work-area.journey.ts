/*
 * Checks the work area's shared paths: the "New" menu, addresses that open dialogs, and the
 * report's export. The tests drive a signed-in browser page and compare the address it ends on
 * with the ids found in the service's task records. The same records show whether a repeated
 * request made a second task.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits();

const WORK = '/app/sample/work';

const tasksNamed = (name: string) => tasksOf(company()).where({ name });

test('"New" makes one task although an answer is lost, and a project', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url('/app/sample'));
  await button(page, 'New').click();
  await page.getByRole('menuitem', { name: 'New task' }).click();
  await page.getByLabel('Task name').fill('Measure the annex');
  await page.getByRole('combobox', { name: 'Assignee' }).selectOption({ label: 'Yusuf Karim' });
  await button(page, 'More options').click();
  expect(await accessibilityFaults(page)).toEqual([]);
  // The request reaches the service and is carried out; only its answer is withheld. With times
  // set to 1, the second press goes through untouched.
  await page.route('**/company/tasks', (route) => route.fetch().then(() => route.abort()), {
    times: 1,
  });
  await button(page, 'Create task').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Create task').click();
  await expectAddress(page, `${WORK}/tasks/${tasksNamed('Measure the annex')[0]?.id}`);
  // Both presses reached the service, yet one task exists. A second one would make this length 2.
  expect(tasksNamed('Measure the annex')).toHaveLength(1);

  await button(page, 'New').click();
  await page.getByRole('menuitem', { name: 'New project' }).click();
  await page.getByLabel('Project name').fill('Annex');
  await page.keyboard.press('Enter');
  await page.waitForURL(/work\/projects\/[\w-]+$/);
  // The address may change before the dialog is gone, and a dialog still open could be in the way
  // of the next click.
  await button(page, 'Create project').waitFor({ state: 'detached' });

  // Polled, because the projects are fetched and the field changes when they arrive.
  const chosenProject = (name: string) =>
    expect.poll(() => page.getByRole('combobox', { name: 'Project' }).inputValue()).toBe(name);
  const openNewTask = async () => {
    await button(page, 'New').click();
    await page.getByRole('menuitem', { name: 'New task' }).click();
  };
  // Without a network the projects cannot be fetched, so the field must show "…" rather than an
  // empty or wrong choice. Once online, the dialog is closed and opened again, and proposes the
  // project whose page is open.
  await page.context().setOffline(true);
  await openNewTask();
  await chosenProject('…');
  await page.context().setOffline(false);
  await page.keyboard.press('Escape');
  await openNewTask();
  await chosenProject('Annex');
  await page.getByLabel('Task name').fill('Paint the annex');
  await button(page, 'Create task').click();
  await page.waitForURL(/work\/tasks\/[\w-]+$/);
  // The project was proposed, not picked by hand, so this shows that the proposal is really sent
  // with the task.
  expect(tasksNamed('Paint the annex')).toMatchObject([{ project_id: expect.any(String) }]);
});

test('the address opens dialogs and tabs, but only with the right', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${WORK}/team`));
  // An employee has no right to the team's page and is led to the start of the work area instead.
  await expectAddress(page, WORK);
  await page.goto(url(`${WORK}/reports?new=task`));
  await page.getByLabel('Task name').fill('Ask about the lift?');
  await page.keyboard.press('Enter');
  await page.waitForURL(/reports\?task=/);
  await button(page, 'Create task').waitFor({ state: 'detached' });
  // The new task takes the place of "new=task" in the address, so a reload would not open the
  // dialog again.
  await expectAddress(page, `${WORK}/reports?task=${tasksNamed('Ask about the lift?')[0]?.id}`);

  const reader = await newVisitor({ as: 'restricted' });
  await reader.goto(url(`${WORK}/reports?new=task`));
  await reader.locator('[data-state="not-permitted"]').waitFor();
  await reader.keyboard.press('?');
  // Reading the heading fails if two match, so this also shows that no dialog for a new task is
  // open beside the shortcuts.
  expect(await reader.getByRole('dialog').getByRole('heading').textContent()).toBe(
    'Keyboard shortcuts',
  );
});

test('the report is exported from the office’s sheet, and leads on to the tasks', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'work/reports');
  await sheet.getByRole('combobox', { name: 'Period' }).selectOption('30');
  const saving = page.waitForEvent('download');
  await button(page, 'Export').click();
  const file = await saving;
  // The name carries two dates, one after the other, as in work-report-2030-01-01-2030-01-30.csv.
  expect(file.suggestedFilename()).toMatch(/^work-report(-\d{4}-\d\d-\d\d){2}\.csv$/);
  // The last cell agrees with the second and third: 3 of 11 is 27.27 percent, written as 27%.
  expect(await readFile(await file.path(), 'utf8')).toContain(
    '"Marina Bay lobby redesign","11","3","1","1","27%"',
  );
  expect(await accessibilityFaults(page)).toEqual([]);

  await sheet.getByRole('button', { name: 'Blocked tasks' }).click();
  await sheet.getByText('Order marble samples').waitFor();
  // The tasks open inside the sheet, so the address is still the office's.
  await expectAddress(page, '/sample/studio');
});
