/*
 * Follows visitor access from the side of the company: admitting and ending visits, opening an
 * office, the emergency stop, promoting a guest and issuing links. The pages are used as a host
 * would use them, and where the screen cannot prove a result, such as that something was stored
 * just once, the company's records are read directly.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { invitationsOf } from '#service/areas/members/invitations.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { signUpTigris } from '#tests/support/areas/welcome.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits({ strictness: 'specified' });

const VISITORS = '/app/sample/admin/visitors';

/**
 * Searches a page or only the office's sheet. The name may be a part of the row's text, so a
 * person is found whatever the other columns say.
 */
const row = (within: Page | Locator, name: string) => within.getByRole('row', { name });

test('a host admits who waits, although the first answer is lost, and ends the visit', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(VISITORS));
  await page.getByRole('link', { name: 'Review' }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('link', { name: 'Review' }).click();

  // The approval reaches the service although its answer does not. The page says that it may have
  // been done, and then its list shows that nobody is waiting, so no second press is needed.
  await loseNextAnswer(page, '**/decide');
  await button(row(page, 'Amina Diallo'), 'Approve').click();
  await page.getByText('may have been done').waitFor();
  await page.getByText('Nobody is waiting.').waitFor();

  await page.goto(url(`${VISITORS}/active`));
  await button(row(page, 'Amina Diallo'), 'End visit').click();
  await page.getByText('Visit ended.').waitFor();

  await page.goto(url(`${VISITORS}/history`));
  await page.getByRole('combobox', { name: 'Status' }).selectOption('revoked');
  await row(page, 'Amina Diallo').getByText('Ended by host').waitFor();
  // `count` does not wait. It is read only after the filtered row has appeared, or it might still
  // count the unfiltered list.
  expect(await row(page, 'Jonas Weber').count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('a company that has just signed up opens its first office to the public', async () => {
  const founder = await newVisitor();
  await signUpTigris(founder, url);

  await founder.goto(url('/app/tigris/admin/visitors/links'));
  await button(founder, 'Add an office').click();
  // Confined to the dialog, so that nothing in the page behind it can be pressed instead.
  await button(founder.getByRole('dialog'), 'Create office').click();
  await button(founder, 'Allow guests').waitFor();
  await founder.goto(url('/app/tigris/admin/visitors/office'));
  await founder.getByRole('switch', { name: 'Receive walk-in visitors' }).click();
  await button(founder, 'Save').click();
  await button(founder, 'Allow guests').click();
  await founder.getByText('Visitors find nobody here yet.').waitFor();
  expect(await accessibilityFaults(founder)).toEqual([]);

  // A separate visitor who is not signed in, on a screen of phone size. The hint about larger
  // screens must not take away the way in.
  const stranger = await newVisitor({ viewport: { width: 390, height: 844 } });
  await stranger.goto(url('/visit/tigris'));
  await stranger.getByText('opens on a computer or tablet').waitFor();
  await button(stranger, 'Enter the office').waitFor();
});

test('the emergency stop moves to the top and costs the form beside it nothing', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${VISITORS}/settings`));
  // This change is left unsaved on purpose. It has to outlast the stop and is saved only further
  // down.
  await page.getByRole('checkbox', { name: 'Reception' }).click();
  // Four characters are typed, but only two remain without the spaces around them, which is too
  // short for a reason.
  await page.getByLabel('Reason').fill(' ab ');
  expect(await button(page, 'Stop all visitor access').isDisabled()).toBe(true);
  await page.getByLabel('Reason').fill('Fire drill');
  await button(page, 'Stop all visitor access').click();
  await button(page, 'Confirm').click();
  // Once access is stopped, the card has to be the first one in the settings; after resuming it is
  // looked for at the end again.
  const topCard = page.locator('.vs-settings > :first-child');
  await topCard.getByText('Stopped since').waitFor();
  await topCard.getByText('visits ended. Visitor access is stopped.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await loseNextAnswer(page, '**/visitors/settings');
  await button(page, 'Save').click();
  await page.getByText('could not be reached').waitFor();
  await button(page, 'Save').click();
  await page.getByText('Settings saved.').waitFor();
  // Read from the records: the choice made before the stop is what the repeated save stored.
  expect(visitorSettingsOf(company()).defaultZoneIds).toEqual(['zone-lobby']);

  await page.getByLabel('Reason').fill('All clear');
  await button(page, 'Resume visitor access').click();
  await button(page, 'Confirm').click();
  await page.locator('.vs-settings > :last-child').getByText('Visitor access resumed.').waitFor();
});

test('a guest is promoted once, although the first answer is lost', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/settings?section=workspace'));
  await row(page, 'Tomás Ferreira').first().locator('.ga-open').click();
  await button(page, 'Promote to employee').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Email').fill('tomas@timber.example');
  expect(await accessibilityFaults(page)).toEqual([]);
  await loseNextAnswer(page, '**/promote');
  await button(dialog, 'Confirm promotion').click();
  await dialog.getByText('could not be reached').waitFor();
  // The first attempt may already have created the invitation, so this press must find it and not
  // make another. The count at the end would be 2 otherwise.
  await button(dialog, 'Confirm promotion').click();
  await dialog.getByText('An invitation was created').waitFor();
  await page.keyboard.press('Escape');
  await row(page, 'Tomás Ferreira').getByText('Invitation sent').waitFor();
  expect(invitationsOf(company()).count({ email: 'tomas@timber.example' })).toBe(1);
});

test("in the office's sheet a visitor link is issued and revoked", async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url('/'), 'admin/visitors/overview');
  await sheet.getByRole('link', { name: 'Active now' }).click();
  await button(sheet, 'Refresh').waitFor();

  // Only moves the same sheet to another page. The locator from the first call stays in use, so
  // the result is not needed.
  await openInSheet(page, url('/'), 'admin/visitors/links');
  await sheet.getByRole('radio', { name: 'Workspace visitor' }).click();
  await sheet.getByLabel('Purpose of the visit').selectOption('investor');
  await sheet.locator('.pp-guest-form [type=submit]').click();
  // The row is found by the purpose chosen in the form, which is what tells this link from the
  // others.
  await button(row(sheet, 'Investor'), 'Revoke').click();
  await row(sheet, 'Investor').getByText('Revoked').waitFor();
});
