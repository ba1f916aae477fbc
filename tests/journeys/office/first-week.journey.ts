/*
 * Plays a new company's first week with three people in separate browsers: the founder, a
 * colleague from sales and a customer. The customer ends up with two appointments, one under way
 * and one still ahead. Removing the colleague then has to deal with both, and the one ahead is
 * moved under the founder's name. Setting up goes partly through the store and the API, while the
 * steps under test are done in the pages.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import { addMember } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { samplePerson } from '#service/sample/people.ts';
import { button } from '#tests/support/controls.ts';
import { clientOf, mailedLink, pageApiIn } from '#tests/support/sign-in.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareOffice } from './stage.ts';
import { foundCompany } from './steps.ts';

const stage = prepareOffice();
const { app, url, computer } = stage;

const NOOR = samplePerson('sales');
const MARA = { name: 'Mara Lindgren', email: 'mara@lindgren.example' };
const TYPES = '/app/tigris/bookings/types';

/**
 * The exact name matters, because a looser match could find other fields whose label contains the
 * same word.
 */
const select = (page: Page, name: string) => page.getByRole('combobox', { name, exact: true });

/**
 * Creates the booking type with the sales colleague as host and returns its public link. The host
 * must be a member by then, or the name could not be selected.
 */
async function publishTasting(page: Page): Promise<string> {
  await page.goto(url(TYPES));
  await button(page, 'New booking type').click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Menu tasting');
  await select(page, 'Host').selectOption({ label: NOOR.name });
  await select(page, 'Where it takes place').selectOption({ label: 'Virtual office' });
  await select(page, 'Status').selectOption('published');
  await button(page, 'Create type').click();
  await button(page, 'Allow guests').click();
  await button(page, 'Allow guests').waitFor({ state: 'detached' });
  return page.getByRole('textbox', { name: 'Public link of Menu tasting' }).inputValue();
}

/**
 * Takes the last time on offer, which keeps the booking well ahead while the rest of the test
 * runs. The earlier slot picked when rescheduling is then a real change.
 */
async function book(page: Page, link: string): Promise<void> {
  await page.goto(link);
  await page.getByRole('radio').last().check();
  await page.getByLabel('Name').fill(MARA.name);
  await page.getByLabel('Email').fill(MARA.email);
  await button(page, 'Book').click();
  await page.getByText('Your booking is confirmed').waitFor();
}

test('a new company’s customer gets in, and a colleague takes over once her host has left', async () => {
  const [rana, noor, mara] = [await computer(), await computer('sales'), await computer()];
  const { company, office } = await foundCompany(rana, stage);
  // Adds the colleague directly and already onboarded, so neither an invitation nor a welcome
  // stands between the sign-in and the work page.
  await company.store.transaction(() =>
    addMember(company, { accountId: NOOR.accountId, role: 'sales', onboarded: true }),
  );
  // The inner call runs first: the type has to be published before there is a link to book with.
  await book(mara, await publishTasting(rana));

  const { origin, clock } = app();
  // This second appointment starts at the service's present time and lasts an hour, so the
  // customer can join at once. It is created with the colleague's own sign-in, which makes the
  // visit hers.
  await pageApiIn(await clientOf(origin, 'sales'))
    .bookings(company.organizationId)
    .create({
      kind: 'appointment',
      title: 'First visit',
      startsAt: timestamp(clock),
      endsAt: timestamp(clock, HOUR_MS),
      withWorld: true,
      worldId: office.id,
      guest: MARA,
    });
  await mara.goto(await mailedLink(origin, MARA.email));
  await button(mara, 'Join').click();
  // Either wording of the button will do here; the colleague's approval is needed before the visit
  // panel appears.
  await button(mara, /^(Enter|Request entry)$/).click();
  await noor.goto(url('/app/tigris/work'));
  await button(noor, 'Approve').click();
  await mara.getByRole('complementary', { name: 'Your visit' }).waitFor();

  await rana.goto(url(`/app/tigris/people?member=${NOOR.accountId}`));
  await button(rana, 'Remove from company').click();
  // The visit that is going on can be handed to nobody.
  const question = rana.getByRole('dialog').filter({ hasText: 'appointments ahead: 1' });
  // Searched for within the dialog, because the button that opened it has the same name.
  await button(question, 'Remove from company').click();
  await question.waitFor({ state: 'detached' });

  await rana.goto(url(TYPES));
  // The type stays listed after its host has left but takes no bookings. The notice has to go once
  // a new host is saved.
  await rana.getByText('takes no more bookings here').waitFor();
  await button(rana, 'Actions for Menu tasting').click();
  await rana.getByRole('menuitem', { name: 'Edit' }).click();
  await select(rana, 'Host').selectOption({ label: 'Rana Aziz' });
  await button(rana, 'Save').click();
  await rana.getByText('takes no more bookings here').waitFor({ state: 'detached' });
  // A new host for the type does not settle what was booked before, so the customer's booking is
  // opened and moved separately.
  await rana.goto(url('/app/tigris/bookings'));
  await rana.locator('tr', { hasText: 'Menu tasting' }).click();
  await button(rana, 'Reschedule').click();
  // Only the local service says by id whose it is, so that who is left is chosen already.
  const host = select(rana, 'Host').and(rana.locator('.bk-panel-form *'));
  // Under strict answers the new host has to be chosen by hand; otherwise the form has already
  // done it.
  if (STRICTNESS) await host.selectOption({ label: 'Rana Aziz' });
  await rana.locator('.bk-slots button').first().click();
  await button(rana, 'Move booking').click();
  await rana.getByText('The booking is moved.').waitFor();
});
