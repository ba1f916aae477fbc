/*
 * Follows one new customer from a public booking to a deal, a project and a support message. The
 * manager, the booker and an employee each have their own page, and the steps must run in this
 * order because each uses what the one before created. The booker's email address is the thread:
 * the later support message carries it and is expected under the same customer.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { deskOf } from '#tests/support/areas/support-desk.ts';
import { button } from '#tests/support/controls.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, service, newVisitor } = prepareVisits();

const MARA = { name: 'Mara Lindgren', email: 'mara@lindgren.example' };

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });

async function openNews(page: Page, title: string) {
  // The pattern accepts anything after the word, so the button is found whatever its label adds.
  await button(page, /^Notifications/).click();
  await dialog(page, 'Notifications').getByRole('button', { name: title }).click();
}

async function bookWith(host: string, visitor: Page) {
  await visitor.goto(url('/local/book/sample/design-consultation'));
  await visitor.getByLabel('With').selectOption(host);
  // Takes the last time on offer, so no particular date or hour is assumed.
  await visitor.getByRole('radio').last().check();
  await visitor.getByLabel('Name').fill(MARA.name);
  await visitor.getByLabel('Email').fill(MARA.email);
  await visitor.getByLabel('Phone').fill('+46 8 555 0100');
  await visitor.getByLabel('Company').fill('Lindgren Books');
  await button(visitor, 'Book').click();
  await visitor.getByRole('heading', { name: 'Waiting for confirmation' }).waitFor();
}

test('who books is known from then on: in the deal, its project and the support desk', async () => {
  const sarah = await newVisitor({ as: 'manager' });
  await sarah.goto(url('/app/sample'));
  await bookWith('Sarah Mitchell', await newVisitor());
  await openNews(sarah, MARA.name);
  await button(sarah, 'Open customer').click();

  const customer = sarah.getByRole('complementary', { name: 'Customer' });
  // More than one button may match here, and Playwright refuses to click an ambiguous locator,
  // hence the first.
  await button(customer, 'New deal').first().click();
  const deal = dialog(sarah, 'New deal');
  await deal.getByLabel('Deal name').fill('Reading room');
  await deal.getByRole('combobox', { name: 'Contact' }).selectOption(MARA.name);
  await button(deal, 'Save').click();
  await button(customer, 'Create project').click();
  // It bears the deal's name already.
  await button(dialog(sarah, 'New project'), 'Create project').click();
  await button(sarah, 'Add member').first().click();
  await sarah.getByRole('combobox', { name: 'Member' }).selectOption({ label: 'Yusuf Karim' });
  await button(sarah, 'Add').click();
  // The button to remove him appears once he is a member. Waiting for it ensures that his
  // notification is looked for after the addition went through.
  await button(sarah, 'Remove: Yusuf Karim').waitFor();

  const yusuf = await newVisitor({ as: 'employee' });
  await yusuf.goto(url('/app/sample'));
  await openNews(yusuf, 'Reading room');
  await yusuf.getByText('Lindgren Books').waitFor();

  // The message is handed straight to the service in a transaction, as no mail server takes part.
  // Its sender has the address given when booking.
  await service().store.transaction(() =>
    receiveMessage(deskOf(service()), {
      channelId: supportId('channel email'),
      from: { handle: MARA.email, displayName: MARA.name },
      subject: 'Missing brackets',
      body: 'One shelf came without its brackets.',
    }),
  );
  await button(sarah, 'Open customer').click();
  await customer.getByRole('button', { name: 'Missing brackets' }).click();
  await sarah.getByRole('log').getByText('One shelf came').waitFor();
});
