/*
 * Walks an administrator, and a colleague who may only read, through the visitor pages in a real
 * browser. Each test signs a person in with newVisitor, acts through roles and labels as a user
 * would, and checks what the screen shows. Where the screen proves too little, it reads the
 * service's own records through company(). Several saves go through pressDespiteLoss, so they also
 * prove that a repeated request does no harm.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { membersOf } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

const VISITORS = '/app/sample/admin/visitors';

/**
 * Playwright matches a name given as a string anywhere in the row's accessible name, so one cell's
 * text is enough to find the row.
 */
const row = (within: Page | Locator, name: string) => within.getByRole('row', { name });

/** Presses twice: the first answer is lost. */
async function pressDespiteLoss(page: Page, path: string, pressed: Locator) {
  // The loss is arranged before the press, so that it is in place when the request leaves.
  await loseNextAnswer(page, path);
  await pressed.click();
  // The message shows that the first attempt has ended. Without this wait the second press could
  // fall into the first, still running request.
  await page.getByText('could not be reached').waitFor();
  await pressed.click();
}

test('an event is planned once, shows its link once, and takes invitations', async () => {
  const page = await newVisitor({ as: 'owner' });
  // Next year by the service's clock, not the machine's, so the event lies ahead whatever time the
  // service is set to.
  const year = String(new Date(service().clock.now()).getUTCFullYear() + 1);
  await page.goto(url(`${VISITORS}/events/new`));
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('Spring launch');
  for (const [label, time] of [
    ['Starts', '10:00'],
    ['Ends', '12:00'],
  ] as const) {
    await page.getByLabel(`${label} · Year`).selectOption(year);
    // Exact, because "Starts" alone would also match the "Starts · Year" box.
    await page.getByRole('combobox', { name: label, exact: true }).selectOption(time);
  }
  await page.getByLabel('Time zone').fill('Asia/Dubai');
  await page.getByLabel('Visibility').selectOption('public');
  await page.getByRole('checkbox', { name: 'Training forum' }).click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await pressDespiteLoss(page, '**/visitors/events', button(page, 'Create event'));
  await page.getByAltText('QR code of the event link').waitFor();
  // Dubai is four hours ahead of UTC all year, so 10:00 there is stored as T06:00. The list must
  // also match in length: a second event from the repeated press would fail here.
  expect(officeEventsOf(company()).where({ name: 'Spring launch' })).toMatchObject([
    { startsAt: expect.stringContaining('T06:00'), roomIds: ['forum'] },
  ]);

  await page.getByLabel('Email addresses').fill('ana@guest.example');
  await pressDespiteLoss(page, '**/invitations', button(page, 'Send invitations'));
  await page.getByRole('listitem').getByText('ana@guest.example').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.reload();
  // After a reload the link cannot be shown again, and this sentence stands in its place.
  await page.getByText('The public link is shown only when it is issued.').waitFor();

  await page.getByRole('link', { name: 'Edit', exact: true }).click();
  await page.getByLabel('Admission limit').fill('30');
  await button(page, 'Save changes').click();
  await page.locator('.app-kv').getByText('30').waitFor();
  // The order matters, since an event is started before it is ended, and each step asks for its
  // own confirmation.
  for (const step of ['Start event', 'End event']) {
    await button(page, step).click();
    await button(page, 'Confirm').click();
  }
  await page.getByText('No-show').waitFor();
  // The wait starts before the click, or a quick download could pass unnoticed.
  const saving = page.waitForEvent('download');
  await page.getByRole('link', { name: 'Export attendees' }).click();
  expect((await saving).suggestedFilename()).toBe('attendees.csv');
});

test('the public office keeps what was typed while desks and visitors are seen to', async () => {
  const page = await newVisitor({ as: 'owner' });
  const openTab = (name: string) => page.getByRole('tab', { name }).click();
  await page.goto(url(`${VISITORS}/office`));
  // The title stays unsaved while the other tabs are used, and is saved only at the end. The
  // blanks around it must be gone by then: the stored title is "Come in".
  await page.getByLabel('Welcome title').fill(' Come in ');
  await button(page, 'Add a link').click();

  await openTab('Visible staff');
  await button(row(page, 'Yusuf Karim'), 'Edit').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Desk seat' }).selectOption('customer-team-seat-2');
  expect(await accessibilityFaults(page)).toEqual([]);
  await pressDespiteLoss(page, '**/office/staff', button(dialog, 'Save'));
  // The dialog closes only after the repeated save, so its going shows that the save came through.
  await dialog.waitFor({ state: 'detached' });
  await row(page, 'Yusuf Karim').getByText('customer-team-seat-2').waitFor();

  await openTab('Visitors now');
  await button(page, 'Mute').click();
  await button(page, 'Unmute').waitFor();
  // count() does not wait, so it is asked after "Unmute" has appeared and the list is surely
  // drawn.
  expect(await button(page, 'Ban').count()).toBe(0);
  await page.getByRole('textbox', { name: 'Reason' }).fill('Noise');
  await button(page, 'Pause visitor voice').click();
  await button(page, 'Resume visitor voice').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(row(page, 'Victor Hale'), 'Lift').click();
  await page.getByText('Nobody is banned.').waitFor();

  await openTab('Public office');
  await pressDespiteLoss(page, '**/office/settings', button(page, 'Save'));
  await page.getByText('The office follows the new settings now.').waitFor();
  // The length of one shows that the link added before the tabs were changed was kept as well.
  expect(officeSettingsOf(company())).toMatchObject({
    welcomeTitle: 'Come in',
    links: { length: 1 },
  });
});

test('who may only read changes nothing, and asks for no bans', async () => {
  // The role is stored and given to the member before that person signs in, so the page is opened
  // with the reduced rights from the start.
  await service().store.transaction(() => {
    const permissions = ['company.admin.read', 'visitors.read'] as const;
    const role = { id: 'reader', key: 'reader', name: 'Reader', description: '', custom: true };
    customRolesOf(company()).save({ ...role, permissions });
    membersOf(company()).update(samplePerson('sales').memberId, { role: role.id });
  });
  const page = await newVisitor({ as: 'sales' });
  const asked: string[] = [];
  // Listening starts before the first page is opened, so that no early request is missed.
  page.on('request', (request) => asked.push(request.url()));
  await page.goto(url(`${VISITORS}/office`));
  expect(await page.getByLabel('Welcome title').isDisabled()).toBe(true);
  await page.getByRole('tab', { name: 'Visitors now' }).click();
  await button(page, 'Ask to leave').waitFor();
  // Checked once the visitors are on the screen. A request for bans would be refused to this role,
  // so the page must not send one.
  expect(asked.filter((address) => address.endsWith('/bans'))).toEqual([]);
  await page.goto(url(`${VISITORS}/events`));
  await page.getByRole('link', { name: 'Design showcase' }).click();
  await page.getByRole('link', { name: 'Export attendees' }).waitFor();
  // Export is a link and does not count here. Any button for changing the event, its link or its
  // invitations would.
  expect(await page.getByRole('button', { name: /event|Rotate|invitations/ }).count()).toBe(0);
});

test("in the office's sheet an area is added and disabled, and an event gets its link", async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url('/'), 'admin/visitors/zones');
  await button(sheet, 'Add visitor area').click();
  await page.getByRole('combobox', { name: 'Area', exact: true }).selectOption('cafe');
  await button(page, 'Save').click();
  await button(row(sheet, 'cafe'), 'Disable').click();
  await button(page, 'Confirm').click();
  await row(sheet, 'cafe').getByText('Disabled').waitFor();
  await button(sheet, 'Add visitor area').click();
  const areas = page.getByRole('combobox', { name: 'Area', exact: true });
  // Options of a closed list are not visible, so the wait is for attachment. It also makes sure
  // that the list has loaded; otherwise the missing "cafe" below would prove nothing.
  await areas.locator('option[value="lobby"]').waitFor({ state: 'attached' });
  expect(await areas.locator('option[value="cafe"]').count()).toBe(0);
  await button(page, 'Cancel').click();

  // The sheet found earlier can be used on, because a locator searches the page anew at each use.
  await openInSheet(page, url('/'), 'admin/visitors/events');
  await sheet.getByRole('link', { name: 'Open house for graduates' }).click();
  await sheet.getByRole('link', { name: 'Edit', exact: true }).click();
  // Nothing is changed in the form; saving alone brings up the event's link.
  await button(sheet, 'Save changes').click();
  await sheet.getByAltText('QR code of the event link').waitFor();
});
