/*
 * Journeys through sign-up forms, automations, segments and contact lists. The first follows one
 * reader from form to confirmation to an automated letter, reading the outbox straight from the
 * service and moving its clock by hand. The others deal with saving under trouble: answers that
 * get lost, and two signed-in people who open the same record before either saves. In those the
 * order matters, because the second save has to start from an outdated copy.
 */
import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock } = prepareVisits();

const MAIL = '/app/sample/mail';
const READER = 'amal@reader.test';

/**
 * Read anew on each call and limited to one address, so letters to others do not disturb the
 * checks. The newest letter comes first, as the comparison further down relies on.
 */
const letters = () => outboxIn(service()).filter(({ to }) => to === READER);

test('who signs up and confirms is taken along by an automation', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/forms/new`));
  await page.getByLabel('Name', { exact: true }).fill('Open house');
  await page.getByLabel('Status').selectOption('Active');
  await page.getByRole('checkbox', { name: /^Send a confirmation/ }).click();
  await page.getByLabel('Confirmation subject').fill('Are you coming?');
  await button(page, 'Create').click();
  // The public address is taken from the page that follows the creation, as the owner would copy
  // it.
  const hosted = page.getByRole('link', { name: /\/signup\// });
  const address = (await hosted.getAttribute('href')) ?? '';
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`${MAIL}/automations/new`));
  await page.getByLabel('Name', { exact: true }).fill('After the sign-up');
  await page.getByLabel('When').selectOption('Form is submitted');
  await page.getByLabel('Forms').selectOption('Open house');
  await page.getByRole('button', { name: 'Add step' }).click();
  await page.getByRole('menuitem', { name: 'Send email' }).click();
  const template = page.getByLabel('Template');
  // This template still holds an example link, which the page must point out on saving. With the
  // second template the same step has to go through.
  await template.selectOption({ label: 'Autumn arrivals — Marketing' });
  await button(page, 'Save').click();
  await page.getByText('A link still points to an example address').waitFor();
  await template.selectOption({ label: 'Welcome letter — Marketing' });
  await button(page, 'Save').click();
  await button(page, 'Activate').click();
  // The button changes once the automation is active. Signing up before that could miss it.
  await button(page, 'Pause').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  // No role is given: the reader signs up as a member of the public, on a page apart from the
  // owner's.
  const visitor = await newVisitor();
  await visitor.goto(address);
  await visitor.getByLabel('Email').fill(READER);
  await button(visitor, 'Subscribe').click();
  await visitor.getByText('We have sent you an email.').waitFor();
  // At this point the newest letter must be the question; the automation's letter is due only
  // after the confirmation.
  const [question] = letters();
  expect(question?.subject).toBe('Are you coming?');
  // Follows the first link in the letter's HTML, which has to be the one that confirms.
  await visitor.goto(question?.html?.match(/href="([^"]+)"/)?.[1] ?? '');
  await button(visitor, 'Confirm').click();
  await visitor.getByText('You are subscribed.').waitFor();

  // Moves the service's clock on by a minute instead of waiting for it, which gives the automation
  // time to run. Comparing the whole list also shows that no letter was sent twice.
  await clock().advance(MINUTE_MS);
  expect(letters().map(({ subject }) => subject)).toEqual(['Welcome, there', 'Are you coming?']);
  // The page was opened before the run existed, so it is loaded again to show it.
  await page.reload();
  const run = page.getByRole('row').filter({ hasText: READER });
  await run.getByText('Completed').waitFor();
  await run.getByRole('button', { name: 'Step log' }).click();
  await page
    .getByRole('listitem')
    .filter({ hasText: '1. Send email' })
    .getByText('Completed')
    .waitFor();
});

test('a segment is tried, saved once although its answer is lost, and counted', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/segments/new`));
  await page.getByLabel('Name', { exact: true }).fill('Readers of Arabic');
  await button(page, 'Add rule').click();
  await page.getByLabel('Field').selectOption('Language');
  // A field without a value is not yet a rule, so saving stays closed until the language is
  // chosen.
  expect(await button(page, 'Save').isDisabled()).toBe(true);
  await page.getByLabel('Value').selectOption('العربية');
  await button(page, 'Preview count').click();
  await page.locator('.app-stat').waitFor();

  await loseNextAnswer(page, '**/mail/segments');
  await button(page, 'Save').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  // The page cannot know whether the first attempt arrived. Repeating it must lead to the same
  // segment, which the count of one at the end checks.
  await button(page, 'Save').click();
  await page.getByText('at last count').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.getByLabel('Description').fill('For the Arabic letter');
  await loseNextAnswer(page, '**/mail/segments/*');
  await button(page, 'Save').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Save').click();
  await page.getByRole('alert').waitFor({ state: 'detached' });
  await page.getByRole('link', { name: 'Back' }).last().click();
  // Another segment's link shows that the list has loaded, because `count()` takes what is there
  // at once.
  await page.getByRole('link', { name: 'Likely to visit the showroom' }).waitFor();
  expect(await page.getByRole('link', { name: 'Readers of Arabic' }).count()).toBe(1);
});

test('a list that a colleague changed meanwhile is shown as it is now', async () => {
  const page = await newVisitor({ as: 'owner' });
  const colleague = await newVisitor({ as: 'admin' });
  // Both people open the dialog and type before either saves, so both start from the same state of
  // the list. `as const` keeps each pair a tuple of page and text.
  for (const [member, name] of [
    [page, 'Guests of honour'],
    [colleague, 'Workshop friends'],
  ] as const) {
    await member.goto(url(`${MAIL}/lists`));
    await member.getByRole('link', { name: 'Workshop guests' }).click();
    await button(member, 'Edit').click();
    await member.getByRole('dialog').getByLabel('Name').fill(name);
  }
  // The colleague has to be first, and the new heading confirms it, before the owner's outdated
  // save is tried.
  await button(colleague, 'Save').click();
  await colleague.getByRole('heading', { name: 'Workshop friends' }).waitFor();
  await button(page, 'Save').click();
  await page.getByRole('dialog').getByRole('alert').waitFor();
  // The page behind the dialog moves on to the colleague's name while the field in the dialog
  // keeps what was typed.
  await page.getByText('Workshop friends').first().waitFor();
  expect(await page.getByRole('dialog').getByLabel('Name').inputValue()).toBe('Guests of honour');
  await button(page.getByRole('dialog'), 'Reload').click();
  expect(await page.getByRole('dialog').getByLabel('Name').inputValue()).toBe('Workshop friends');
  // "Reload" put the colleague's name in the field; this brings back one's own, now on top of the
  // latest state, so the next save is accepted.
  await button(page, 'Use my changes').click();
  await button(page, 'Save').click();
  await page.getByRole('heading', { name: 'Guests of honour' }).waitFor();
});

test('a sign-up form says that it was saved, or that a colleague has changed it', async () => {
  const page = await newVisitor({ as: 'owner' });
  const colleague = await newVisitor({ as: 'admin' });
  // Same arrangement as for the list above, but on a page without a dialog: both messages are
  // typed before the first save.
  for (const [member, message] of [
    [page, 'Thank you!'],
    [colleague, 'See you soon.'],
  ] as const) {
    await member.goto(url(`${MAIL}/forms`));
    await member.getByRole('link', { name: 'Workshop waiting list' }).click();
    await member.getByLabel('Success message').fill(message);
  }
  await button(colleague, 'Save').click();
  await colleague.getByText('Saved', { exact: true }).waitFor();
  await button(page, 'Save').click();
  // A refused save must leave the typed message in place and say so.
  await page.getByRole('alert').getByText('Your changes are kept').waitFor();
  await button(page, 'Reload').click();
  expect(await page.getByLabel('Success message').inputValue()).toBe('See you soon.');
  await button(page, 'Use my changes').click();
  await button(page, 'Save').click();
  await page.getByText('Saved', { exact: true }).waitFor();
  expect(await page.getByLabel('Success message').inputValue()).toBe('Thank you!');
});

test('an automation keeps what two people change of it at once', async () => {
  const page = await newVisitor({ as: 'owner' });
  const colleague = await newVisitor({ as: 'admin' });
  // Both have the automation open before anything changes. They then edit different fields, the
  // owner the name and the colleague the description.
  for (const member of [page, colleague]) {
    await member.goto(url(`${MAIL}/automations`));
    await member.getByRole('link', { name: 'A year with us' }).click();
  }
  await page.getByLabel('Name', { exact: true }).fill('Anniversaries');
  await colleague.getByLabel('Description').fill('With thanks from all of us.');
  await button(colleague, 'Save').click();
  await colleague.getByText('Saved', { exact: true }).waitFor();

  // Though this copy is outdated, no question follows: the two changes do not touch each other.
  // The colleague's description must appear beside the new name.
  await button(page, 'Save').click();
  await page.getByRole('heading', { name: 'Anniversaries' }).waitFor();
  const description = () => page.getByLabel('Description').inputValue();
  await expect.poll(description).toBe('With thanks from all of us.');
});
