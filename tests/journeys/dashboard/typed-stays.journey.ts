/*
 * Checks that typed text survives whatever interrupts it: an ended session, a withdrawn right, a
 * lost network, a call, another page, or a colleague's change. Each test types something, brings
 * the interruption about, and then reads the field again or looks for its text on the page.
 * Changes by other people go through service clients, outside the page under test. Where a page
 * does not learn of a change by itself, the tests send it the event of a returning visitor, which
 * makes it ask the service again.
 */
import type { Page } from 'playwright';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { workOf } from '#service/areas/work/testing/work-client.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { ring } from '#tests/support/areas/calls.ts';
import {
  chooseFor,
  composerOf,
  MESSAGES,
  messageOf,
  rowOf,
  say,
} from '#tests/support/areas/chat.ts';
import { button } from '#tests/support/controls.ts';
import { clientOf, signInOverNotice } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, test } = prepareVisits();

const PROJECT = `/app/sample/work/projects/${sampleId('project saffron')}`;

const notice = (page: Page) => page.locator('.app-interruption');

/** As when somebody comes back from another window. */
const refresh = (page: Page) => page.evaluate(() => window.dispatchEvent(new Event('focus')));

test('whose session ends signs in over the half-written form, and saves it', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'owner', viewport: { width: 390, height: 800 } });
  await page.goto(url(PROJECT));
  await button(page, 'Edit project').click();
  const name = page.getByLabel('Project name');
  await name.fill('Saffron terrace');
  // The page is not told that its cookies are gone. It finds out through the requests that the
  // refresh sets off.
  await page.context().clearCookies();
  await refresh(page);
  await page.getByText('Your session has ended.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await signInOverNotice(page);
  await notice(page).waitFor({ state: 'detached' });
  // The notice has gone and the page was not loaded again by the test, so the field must still
  // hold the new name.
  expect(await name.inputValue()).toBe('Saffron terrace');
  await button(page, 'Save').click();
  await page.locator('main').getByText('Saffron terrace').first().waitFor();
});

test('whose session ends in a chat signs in over it, and sends what was left', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/messages'));
  await rowOf(page, 'Saffron Café opening').click();
  await messageOf(page, 'door chime').waitFor();
  await page.context().clearCookies();
  // The message is sent without a session, so it fails and stays in the chat to be sent again.
  await say(page, 'Left behind');
  await page.getByRole('alert').getByText('Your session has ended.').waitFor();

  await signInOverNotice(page);
  await page.getByText('Your session has ended.').first().waitFor({ state: 'detached' });
  // Two quick clicks must still send one message, which the count at the end confirms.
  await messageOf(page, 'Left behind').getByText('Send again').dblclick();
  await messageOf(page, 'Left behind').locator('.app-chat-ticks').waitFor();
  expect(await messageOf(page, 'Left behind').count()).toBe(1);
});

test('a withdrawn right leaves what was loaded, and the page says it', async ({
  newVisitor,
  expect,
}) => {
  // Both visitors are the same member in separate browsers, so one change of role reaches the list
  // of people and the chat alike.
  const [page, chat] = [await newVisitor({ as: 'hr' }), await newVisitor({ as: 'hr' })];
  await Promise.all([page.goto(url('/app/sample/people')), chat.goto(url(MESSAGES))]);
  const member = page.getByRole('row', { name: /Yusuf Karim/ });
  await member.waitFor();
  await rowOf(chat, 'General').click();
  await composerOf(chat).fill('Half written');
  const owner = (await clientOf(url(), 'owner')).calls<MemberCalls>();
  const { members } = await owner('GET members')();
  // The role is changed by membership id, which has to be looked up from the account id that the
  // sample knows.
  const hr = members.find(({ userId }) => userId === samplePerson('hr').accountId);
  await owner('PUT members/:id/role')(hr?.membershipId ?? '', { role: 'restricted' });
  await refresh(page);
  // The chat is woken by the other sign of a return, a change of visibility instead of focus, so
  // both ways are covered.
  await chat.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  for (const shown of [page, chat])
    await shown.getByText('You no longer have access to all of this page.').waitFor();
  // The row that was loaded before the right was withdrawn stays readable.
  await member.waitFor();
  expect(await composerOf(chat).inputValue()).toBe('Half written');
});

test('a cut network is said once, and goes by itself', async ({ newVisitor, expect }) => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url('/app/sample'));
  // The page has to be ready before the network goes, or its own first load would fail.
  await page.locator('.ws-enter:enabled').waitFor();
  await page.context().setOffline(true);
  await refresh(page);
  await page.getByText('Velkari cannot be reached.').waitFor();
  // The one message has to suffice: no part of the page may add an alert of its own.
  expect(await page.getByRole('alert').count()).toBe(0);
  await page.context().setOffline(false);
  await page.getByText('Velkari cannot be reached.').waitFor({ state: 'detached' });
});

test('a call is answered on the page where one is typing', async ({ newVisitor, expect }) => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url('/app/sample/work/tasks'));
  const field = page.getByRole('textbox', { name: 'Quick add task' });
  await field.fill('Ring the printer');
  await ring(url(), 'admin', 'sales');
  await button(page, 'Answer').click();
  await button(page, 'Hang up').waitFor();
  // Answering must not lead away from the page, or the half-typed task would be lost with it.
  await expectAddress(page, '/app/sample/work/tasks');
  expect(await field.inputValue()).toBe('Ring the printer');
  await button(page, 'Hang up').click();
  await page.locator('.communications-shell').waitFor({ state: 'detached' });
});

test('a project update outlasts a look at the project’s other tabs', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(PROJECT));
  // The pattern fixes only the beginning of the name, so a button still matches if more text
  // follows its label.
  const section = (name: string) =>
    page.getByRole('navigation').getByRole('button', { name: new RegExp(`^${name}`) });
  await button(page, 'Write update').click();
  const update = page.getByRole('textbox', { name: 'Write update' });
  await update.fill('The chairs are here');
  await section('Milestones').click();
  // Waiting until the field has left the page proves that the text is later restored and was not
  // simply hidden.
  await update.waitFor({ state: 'detached' });
  await section('Overview').click();
  expect(await update.inputValue()).toBe('The chairs are here');
});

test('what is written for a task can be read on after a colleague has archived it', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'sales' });
  // The task is made and archived by the owner through the service, while the page belongs to
  // somebody else.
  const owner = workOf(await clientOf(url(), 'owner'));
  const task = await owner.createTask({ name: 'Ring the printer' });
  await page.goto(url(`/app/sample/work/tasks?task=${task.id}`));
  await button(page, 'Add more detail…').click();
  const description = page.getByLabel('Description');
  await description.fill('They open at nine');
  // The description has been typed but not saved, so the version from the task's creation is the
  // one to name.
  await owner.archiveTask(task.id, task.version);
  await refresh(page);
  await page.getByRole('alert').waitFor();
  expect(await description.inputValue()).toBe('They open at nine');
  const pages = page.getByRole('navigation');
  await pages.getByRole('button', { name: /^Projects/ }).click();
  await description.waitFor({ state: 'detached' });
  await page.goBack();
  // The task is archived by now, so the text comes back as something to read and copy, not in its
  // field.
  await page.getByText('Written here and not saved:').waitFor();
  await page.getByText('They open at nine').waitFor();
});

test('neither the browser’s Back nor a slow line takes a half-written dialog away', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url('/app/sample/work'));
  await button(page, 'New task').waitFor();
  // The promise below puts its resolver here at once, so calling this later lets the held code
  // through.
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  // Only the code of the tasks page is held, which leaves the visitor between two pages for as
  // long as the test wants.
  await page.route('**/tasks-view*.js', (route) => arrival.then(() => route.continue()));
  await page
    .getByRole('navigation')
    .getByRole('button', { name: /^Tasks/ })
    .click();
  // Nor does a page that comes late, since nothing can be opened on the one that was left.
  await button(page, 'New task').waitFor({ state: 'detached' });
  arrive();
  await button(page, 'New task').click();
  const name = page.getByLabel('Task name');
  await name.fill('Ring the printer');
  // It leads nowhere, so there is no end to wait for.
  void page.goBack().catch(() => {});
  // The browser's Back has raised a question instead of leaving, and this answer returns to the
  // dialog with its text.
  await button(page, 'Keep editing').click();
  expect(await name.inputValue()).toBe('Ring the printer');
  await button(page, 'Cancel').click();
  // With the dialog closed, the same step back is free to leave for the page before.
  await page.goBack();
  await page.waitForURL(/\/work$/);
});

test('half-changed working hours outlast another page, and a colleague’s save', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/admin/people/working-hours'));
  const friday = page.getByRole('checkbox', { name: 'Friday' });
  // The test does not assume how Friday starts out: if it was ticked, it must be unticked after
  // the return, and the other way round.
  const before = await friday.isChecked();
  await friday.click();
  const colleague = (await clientOf(url(), 'admin')).calls<HrCalls>();
  // The colleague saves other hours while Friday is changed here but not saved.
  await colleague('PUT admin/working-hours')({
    timezone: 'Asia/Dubai',
    days: [{ day: 'mon', start: '08:00', end: '16:00' }],
  });
  await page.getByRole('link', { name: 'Departments' }).click();
  await friday.waitFor({ state: 'detached' });
  await page.goBack();
  expect(await friday.isChecked()).toBe(!before);
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  // Monday shows the colleague's 08:00, so saving Friday did not put the older hours back.
  expect(await page.getByLabel('Monday From').inputValue()).toBe('08:00');
});

test('a message that is being changed waits while one looks at another chat', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(`/app/sample/messages/${sampleId('chat marina')}`));
  await say(page, 'The stone comes on Monday');
  await chooseFor(page, 'The stone comes', 'Edit');
  const field = page.getByRole('textbox', { name: 'Edit', exact: true });
  await field.fill('The stone comes on Tuesday');
  // Counting starts at zero, so this opens the second chat in the list.
  await page.locator('.app-chat-row').nth(1).click();
  // The field must really be gone, so that its text can only come from what was kept for this
  // chat.
  await field.waitFor({ state: 'detached' });
  await rowOf(page, 'Marina Bay lobby').click();
  expect(await field.inputValue()).toBe('The stone comes on Tuesday');
  await button(page, 'Save').click();
  await messageOf(page, 'comes on Tuesday').getByText('edited').waitFor();
});
