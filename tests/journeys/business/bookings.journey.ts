/*
 * Drives bookings through a real browser: a host's side and a visitor's side of one booking, an
 * appointment made from the calendar, and the widget embedded in another page. The tests act
 * through the page, while planOver writes straight to the service's store to create a conflict
 * that the open page has not heard of. Several steps drop the answer to a request and press again,
 * then rely on a single matching row to show that nothing was made twice. The steps of a test
 * build on one another, so their order matters.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { bookingsOf } from '#service/areas/bookings/booking-records.ts';
import { draftBooking } from '#service/areas/bookings/life/new-bookings.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits({ strictness: 'specified' });

const BOOKINGS = '/app/sample/bookings';

/**
 * The exact match keeps a short label such as "Host" from also finding a longer one that contains
 * it.
 */
const select = (within: Page | Locator, name: string) =>
  within.getByRole('combobox', { name, exact: true });

/** Something else that this visitor's host does at the same time. */
async function planOver(visitor: string) {
  const booking = bookingsOf(company())
    .all()
    .find(({ guest }) => guest.name === visitor);
  // Taking the host and both times from the booking makes the plan overlap it completely. If the
  // visitor has no booking, expect.unreachable throws, so the test stops here rather than at a
  // conflict that does not come.
  const { hostUserId, startsAt, endsAt } = booking ?? expect.unreachable();
  const plan = draftBooking(company(), { title: 'Site visit', hostUserId, startsAt, endsAt });
  await service().store.transaction(() => void bookingsOf(company()).save(plan));
}

test('a type and hours are set up, booked from Tokyo, confirmed, moved and cancelled', async () => {
  const page = await newVisitor({ as: 'admin', timezoneId: 'UTC' });
  await page.goto(url(`${BOOKINGS}/availability`));
  await select(page, 'Time zone').selectOption('UTC');
  // Ends with the switches on, whatever state they began in: uncheck does nothing to one that is
  // off already. With force, Playwright skips its checks that the input itself can be clicked.
  for (const day of await page.getByRole('switch').all()) {
    await day.uncheck({ force: true });
    await day.check({ force: true });
  }
  await button(page, 'Save hours').click();
  await page.getByText('The hours are saved.').waitFor();

  await page.goto(url(`${BOOKINGS}/types`));
  await button(page, 'New booking type').click();
  // Sent with the name still empty, to bring up the form's errors and check their accessibility
  // before filling it in.
  await button(page, 'Create type').click();
  await page.getByText('Some fields above need correcting.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('textbox', { name: /^Name/ }).fill('Studio tour');
  await select(page, 'Host').selectOption({ label: 'Omar Farouk' });
  // Manual confirmation is what makes the visitor wait below and gives the host a Confirm button.
  await select(page, 'Confirmation').selectOption('manual');
  await select(page, 'Status').selectOption('published');
  await button(page, 'Create type').click();
  const link = await page.getByRole('textbox', { name: 'Public link of Studio tour' }).inputValue();

  const visitor = await newVisitor({ timezoneId: 'Asia/Tokyo' });
  await visitor.goto(link);
  // Tokyo is nine hours ahead of UTC, so 6:00 PM here is the 09:00 AM that the host's page, set to
  // UTC, lists further down.
  await visitor.getByRole('radio', { name: '6:00 PM' }).last().check();
  await visitor.getByLabel('Name').fill('Aiko Mori');
  await visitor.getByLabel('Email').fill('aiko@mail.example');
  expect(await accessibilityFaults(visitor)).toEqual([]);
  // The first press ends in an error for the visitor. The second has to lead to the one booking:
  // two matching rows would make the host's click on the row fail, as Playwright refuses to click
  // when a locator finds several elements.
  await loseNextAnswer(visitor, `${link}?*`);
  await button(visitor, 'Book').click();
  await visitor.getByText('That did not work.').waitFor();
  await button(visitor, 'Book').click();
  await visitor.getByRole('heading', { name: 'Waiting for confirmation' }).waitFor();

  await page.goto(url(BOOKINGS));
  // The dot before AM accepts whichever space the time format puts there, including a narrow
  // no-break one.
  await page.getByRole('row', { name: /09:00.AM.*Aiko Mori/ }).click();
  // Has to come after the booking is opened and before Confirm, so that the page still shows a
  // time that has just been taken. The plan covers 09:00, which is why the move to 10:00 succeeds.
  await planOver('Aiko Mori');
  await button(page, 'Confirm').click();
  await page.getByText('That time is no longer free.').waitFor();
  await page.getByRole('button', { name: /^10:00.AM/ }).click();
  await button(page, 'Move booking').click();
  await page.getByText('The booking is moved.').waitFor();
  await button(page, 'Confirm').click();
  await page.getByText('The meeting is ready.').waitFor();
  await button(page, 'Reschedule').click();
  await page.getByRole('button', { name: /^11:00.AM/ }).click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Move booking').click();
  await page.getByText('The booking is moved.').waitFor();
  await visitor.reload();
  // 11:00 AM in UTC is 8:00 PM in Tokyo, and the meeting lasts half an hour. The reload shows that
  // the visitor's own link follows the host's move.
  await visitor.getByText(/8:00.*8:30.PM/).waitFor();

  await button(page, 'Cancel booking').click();
  await page.getByLabel('Reason').fill('The studio is closed.');
  await button(page, 'Yes, cancel it').click();
  await page.getByText('The booking is cancelled.').waitFor();
  await visitor.reload();
  await visitor.getByText('The studio is closed.').waitFor();
});

test('an appointment from the calendar is made once, though its answer is lost', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url('/app/sample/work/calendar'));
  await button(page, 'New appointment').click();
  await page.getByRole('textbox', { name: 'Title' }).fill('Tile samples');
  await loseNextAnswer(page, '**/api/**/bookings');
  await button(page, 'Save appointment').click();
  await page.getByRole('dialog').getByRole('alert').waitFor();
  await button(page, 'Save appointment').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page
    .getByRole('button', { name: /Tile samples/ })
    .first()
    .click();
  await page.getByRole('heading', { name: 'Tile samples' }).waitFor();
  // Counts the rows because the first save was answered with an error although it may have been
  // carried out; a second appointment would make this 2.
  await expect.poll(() => page.getByRole('row', { name: /Tile samples/ }).count()).toBe(1);

  // The time that it took is free no more, and stays chosen all the same.
  await button(page, 'New booking').click();
  await page.getByRole('group', { name: 'Free times' }).getByRole('button').first().click();
  await page.getByLabel('Visitor’s name').fill('Dana Rahimi');
  await page.getByLabel('Email').fill('dana@mail.example');
  await loseNextAnswer(page, '**/api/**/bookings');
  // Listens before the press, since the new free times could arrive before a later wait began. The
  // second press then happens with those times loaded, which is the case to be tested.
  const looked = page.waitForResponse('**/slots?*');
  await button(page, 'Book').click();
  await looked;
  await button(page, 'Book').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => page.getByRole('row', { name: /Dana Rahimi/ }).count()).toBe(1);
});

test('settings are saved twice in the sheet, and their snippet shows the booking page', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'bookings/widget');
  // The second round shows that the form can be saved again after its own reload. The success text
  // may still stand from the first round, so the awaited overview response is what tells the two
  // saves apart.
  for (const intro of ['Welcome', 'Welcome in']) {
    await sheet.getByLabel('Introduction').fill(intro);
    const reloaded = page.waitForResponse('**/bookings/overview');
    await button(sheet, 'Save').click();
    await reloaded;
    await sheet.getByText('The settings are saved.').waitFor();
  }
  const snippet = await sheet.getByRole('textbox', { name: 'Widget script' }).inputValue();

  const visitor = await newVisitor();
  const website = { contentType: 'text/html', body: `<main>${snippet}</main>` };
  // Plays the part of a website that has pasted the snippet. The browser gets this page without
  // the request reaching the server, while the widget's own frame is loaded from the service.
  await visitor.route('**/website', (route) => route.fulfill(website));
  await visitor.goto(url('/website'));
  const widget = visitor.frameLocator('iframe');
  // The first introduction, "Welcome", does not contain this text, so finding it proves that the
  // second save reached the widget.
  await widget.getByText('Welcome in').waitFor();
  await widget.getByRole('link', { name: /First call/ }).click();
  await widget.getByRole('radio').first().waitFor();
});
