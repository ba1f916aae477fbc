/*
 * Follows customers, contacts and deals through the list, the board and the invoices made from
 * them. Some tests use two visitors to let one act on what the other has already changed, and
 * others hold back, alter or lose network answers to bring about a moment that is hard to meet by
 * chance. Large amounts of data are written straight through the service's own functions in one
 * transaction, before the page is opened. Locators are looked up afresh on use, so one kept in a
 * variable still finds its card or dialog after a move or a navigation.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { openDeal } from '#service/areas/customers/deals.ts';
import { draftInvoice } from '#service/areas/finance/invoices/drafting.ts';
import { issue } from '#service/areas/finance/invoices/invoice-life.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, service, newVisitor, company } = prepareVisits({ strictness: 'specified' });

const CUSTOMERS = '/app/sample/customers';

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
/**
 * Naming the column makes this a check of place as well: waiting for a card here fails if it
 * stands in another stage.
 */
const cardIn = (page: Page, stage: string, name: string) =>
  page.getByRole('region', { name: stage }).getByRole('listitem').filter({ hasText: name });

/** The first press is carried out and never answered. */
async function saveTwice(page: Page, path: string, form: Locator) {
  await loseNextAnswer(page, `**/${path}`);
  await button(form, 'Save').click();
  // Nothing is filled in again after the error, so the form has to keep what was typed for the
  // second press to succeed.
  await form.getByRole('alert').getByText('could not be reached').waitFor();
  await button(form, 'Save').click();
  await form.waitFor({ state: 'detached' });
}

test('a new customer gets a contact and a deal, which is moved, won and invoiced', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${CUSTOMERS}?new=1`));
  // The tag in the name must come out as plain text; the row is looked up below by the very same
  // characters.
  await dialog(page, 'New customer').getByLabel('Name').fill('Dune <b>Books');
  await saveTwice(page, 'company/customers', dialog(page, 'New customer'));
  // A customer made twice would give two rows of this name, and the click would fail for finding
  // more than one.
  await page.getByRole('row', { name: 'Dune <b>Books' }).click();

  const panel = page.getByRole('complementary', { name: 'Customer' });
  await button(panel, 'Add contact').click();
  await dialog(page, 'Add contact').getByLabel('Name').fill('Mira Sand');
  await dialog(page, 'Add contact')
    .getByRole('textbox', { name: 'Email' })
    .fill('mira@dune.example');
  await saveTwice(page, 'contacts', dialog(page, 'Add contact'));
  await panel.getByText('Primary', { exact: true }).waitFor();

  await button(panel, 'New deal').first().click();
  const newDeal = dialog(page, 'New deal');
  await newDeal.getByLabel('Deal name').fill('Reading room');
  // Arabic-Indic digits with the Arabic decimal sign, read as 1250.125. The Kuwaiti dinar has
  // three decimals, so the invoice and the report must show 1,250.125 with nothing rounded away.
  await newDeal.getByLabel('Value').fill('١٢٥٠٫١٢٥');
  await newDeal.getByRole('combobox', { name: 'Currency' }).selectOption('KWD');
  await newDeal.getByRole('combobox', { name: 'Contact' }).selectOption('Mira Sand');
  await saveTwice(page, 'crm/deals', newDeal);
  await panel.getByText('Deal opened').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`${CUSTOMERS}?tab=pipeline`));
  await cardIn(page, 'Lead', 'Reading room').dragTo(
    page.getByRole('region', { name: 'Qualified' }),
  );
  await button(cardIn(page, 'Qualified', 'Reading room'), 'Deal actions · Reading room').press(
    'Enter',
  );
  // The menu has to be open before the typing starts, or the letters would go to the page. Typing
  // "Prop" picks Proposal by its first letters.
  await page.getByRole('menuitem', { name: 'Proposal' }).waitFor();
  await page.keyboard.type('Prop');
  await page.keyboard.press('Enter');
  // The focus must follow the card into its new column. The next keys depend on it: Tab and
  // Shift+Tab go away and come back, and Enter then opens the deal.
  await cardIn(page, 'Proposal', 'Reading room').locator('.cu-deal-face:focus').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  // An Enter right after the menu's own would count as its second press.
  for (const key of ['Tab', 'Shift+Tab', 'Enter']) await page.keyboard.press(key);

  const deal = dialog(page, 'Reading room');
  await button(deal, 'Send contract').click();
  // Waits for attached rather than visible, as options inside a closed select do not count as
  // visible.
  await page.getByRole('option', { name: 'Mira Sand' }).waitFor({ state: 'attached' });
  // Closes the contract's form and must leave the deal's dialog open beneath it, where Won is
  // pressed next.
  await page.keyboard.press('Escape');
  await button(deal, 'Won').click();
  await page.locator('.cu-list-card').getByRole('button', { name: 'Reading room' }).click();
  await button(deal, 'Create invoice').click();
  await button(dialog(page, 'New invoice'), 'Save draft').click();
  const invoice = dialog(page, 'INV-0013');
  await invoice.getByText('1,250.125').first().waitFor();
  await button(invoice, 'Send').click();
  await button(dialog(page, 'Send'), 'Send').click();
  await page.getByText('Sent to mira@dune.example').waitFor();

  await page.goto(url(`${CUSTOMERS}?tab=pipeline`));
  await page.locator('.cu-list-card').getByRole('button', { name: 'Reading room' }).click();
  await button(deal, 'Create invoice').click();
  // The deal remembers its invoice: a second attempt names the first one instead of making
  // another.
  await page.getByText(/already has an invoice: .INV-0013/).waitFor();

  await page.goto(url('/app/sample/reports?tab=finance'));
  await page
    .locator('.app-stat', { hasText: 'Value of won deals' })
    .getByText('1,250.125')
    .waitFor();
});

test('the customers’ sums hold all open deals, however many pages those fill', async () => {
  const page = await newVisitor({ as: 'sales' });
  const sums = page.locator('tbody td:nth-child(3)');
  await page.goto(url(CUSTOMERS));
  // The sums are read once just below, so they must have arrived first.
  await page.getByRole('row').getByText('$').first().waitFor();
  const whole = await sums.allInnerTexts();

  // Cuts the pages of deals to three records, which forces the page to fetch several of them. It
  // takes effect with the reload, and the sums must come out as they did with the normal limit.
  await page.route('**/records/deals?*', (route) =>
    route.continue({
      url: route
        .request()
        .url()
        .replace(/limit=\d+/, 'limit=3'),
    }),
  );
  await page.reload();
  // Polled, because the sums may be incomplete while further pages are still coming in.
  await expect.poll(() => sums.allInnerTexts()).toEqual(whole);
});

test('a colleague’s change to a profile loses nothing typed, and is kept', async () => {
  const [layla, omar] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'admin' })];
  // Both forms are opened before either is saved, so Layla's still holds the old city when Omar
  // changes it.
  for (const page of [layla, omar]) {
    await page.goto(url(`${CUSTOMERS}?customer=${sampleId('customer saffron')}`));
    await button(page, 'Edit customer').click();
  }
  await layla.getByLabel('Legal name').fill('Saffron LLC');
  await omar.getByLabel('City').fill('Sharjah');
  await button(omar, 'Save').click();
  await omar.getByText('Sharjah').waitFor();

  await button(layla, 'Save').click();
  await layla.getByText('Saffron LLC').waitFor();
  // Layla saved a form with the old city in it. Sharjah stays because a field that she did not
  // touch must not overwrite Omar's change.
  await layla.getByText('Sharjah').waitFor();
});

test('in the office’s sheet, a deal that is dropped on lost is closed only with a reason', async () => {
  const page = await newVisitor({ as: 'sales' });
  await openInSheet(page, url(), 'customers?tab=pipeline');
  const card = cardIn(page, 'Proposal', 'Airport kiosk');
  // Moves the mouse by hand instead of using dragTo, so that the card crosses another column on
  // its way and enters the lost target in two moves.
  await card.hover();
  await page.mouse.down();
  await page.getByRole('region', { name: 'Qualified' }).hover();
  // The first move into a target only enters it.
  await page.getByText('Drop here: lost').hover({ position: { x: 20, y: 20 } });
  await page.getByText('Drop here: lost').hover();
  await page.mouse.up();

  // The drop alone does not close the deal. It leads to the deal's dialog, where Lost asks for a
  // reason and stays disabled until there is one.
  await button(dialog(page, 'Airport kiosk'), 'Lost').click();
  const why = dialog(page, 'Why was it lost?');
  expect(await button(why, 'Lost').isDisabled()).toBe(true);
  await why.getByLabel('Reason').fill('Price');
  await button(why, 'Lost').click();
  await page.locator('.cu-list-card').getByText('Price').waitFor();
});

test('a deal that the search finds opens on the board', async () => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(CUSTOMERS));
  // A drawn row shows that the page is running, so that it can hear the shortcut.
  await page.locator('tbody tr').first().waitFor();
  await page.keyboard.press('Control+k');
  await page.getByRole('combobox').fill('Airport kiosk');
  await page.getByRole('option', { name: /^Airport kiosk/ }).click();
  await dialog(page, 'Airport kiosk').waitFor();

  await page.keyboard.press('Escape');
  await page.keyboard.press('Control+k');
  // Typed in lower case, although the deal's name begins with capitals.
  await page.getByRole('combobox').fill('lobby redesign');
  await page.getByRole('option', { name: 'Marina Bay lobby redesign Deal' }).click();
  // It was closed before this month, so the board does not hold it.
  await button(dialog(page, 'Marina Bay lobby redesign'), 'Marina Bay Hotels').waitFor();
});

test('a deal is won at the value just typed, and leaves a colleague’s stale board', async () => {
  const [layla, omar] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'admin' })];
  const name = 'Rooftop restaurant';
  const closed = (page: Page) => page.locator('.cu-list-card li', { hasText: name });
  for (const page of [layla, omar]) await page.goto(url(`${CUSTOMERS}?tab=pipeline`));
  // Omar's menu is opened before Layla wins the deal, so his later choice of Lead comes from a
  // board that is out of date.
  await button(omar, `Deal actions · ${name}`).click();

  await layla.getByText(name).click();
  // Not saved on its own: Won has to send this value along. It must also survive the lost answer,
  // since it is not typed again before the second press.
  await layla.getByLabel('Value (USD)').fill('118000');
  await loseNextAnswer(layla, '**/crm/deals/*');
  await button(layla, 'Won').click();
  await dialog(layla, name).getByText('could not be reached').waitFor();
  await button(layla, 'Won').click();
  await closed(layla).getByText('$118,000.00').waitFor();

  await omar.getByRole('menuitem', { name: 'Lead' }).click();
  await omar.getByText('A closed deal keeps its stage and value.').waitFor();
  // The refusal also has to bring Omar's board up to date, with the deal among the closed ones.
  await closed(omar).waitFor();
});

test('a deal is moved on before the board has caught up, and no colleague is blamed', async () => {
  const page = await newVisitor({ as: 'sales' });
  const name = 'Apartment in Creek Harbour';
  await page.goto(url(`${CUSTOMERS}?tab=pipeline`));
  await cardIn(page, 'Lead', name).waitFor();
  const moved = page.waitForRequest((request) => !!request.postData()?.includes('negotiation'));
  // Holds back the board's answers until the move to Negotiation has been sent, so the second move
  // starts from a board that has not caught up with the first. Set after the first card is shown,
  // as the board could not load otherwise. A page that waited for the board between the moves
  // would be stuck here until the test times out.
  await page.route('**/crm/deals/board', (route) => moved.then(() => route.continue()));
  for (const stage of ['Qualified', 'Negotiation']) {
    await button(page, `Deal actions · ${name}`).click();
    await page.getByRole('menuitem', { name: stage }).click();
  }
  await cardIn(page, 'Negotiation', name).waitFor();
});

test('a long board draws the cards far below by name only, and whole once they come near', async () => {
  const owner = sampleActor(company(), 'owner', { daysAgo: 1 });
  const customer_id = sampleId('customer saffron');
  await service().store.transaction(() => {
    for (let number = 1; number <= 60; number++) {
      // The amount is in cents: 90000 is the $900.00 that is counted below.
      openDeal(owner, { name: `Kiosk ${number}`, customer_id, amount: '90000', currency: 'USD' });
    }
  });
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(`${CUSTOMERS}?tab=pipeline`));
  const last = page.locator('.cu-deal').filter({ hasText: 'Saffron' }).getByText('Kiosk 60');
  await last.waitFor();
  // Sixty cards have this amount, so fewer than 40 on the page means that many are drawn without
  // it, though the name of the last is already there.
  expect(await page.getByText('$900.00').count()).toBeLessThan(40);

  await last.scrollIntoViewIfNeeded();
  // The actions button belongs to the whole card, so reaching it shows that scrolling near has
  // filled the card in.
  await button(page, 'Deal actions · Kiosk 60').click();
  await page.getByRole('menuitem', { name: 'Qualified' }).click();
  await cardIn(page, 'Qualified', 'Kiosk 60').waitFor();
});

test('a customer’s panel has what they owe, however many others owe the company', async () => {
  const owner = sampleActor(company(), 'owner', { daysAgo: 1 });
  const bill = (customer: string, number: string, dueOn: string) => {
    const items = [{ description: 'Work', quantity: 1, unitAmount: '48000' }];
    const customerId = sampleId(`customer ${customer}`);
    issue(owner, draftInvoice(owner, { customerId, number, currency: 'USD', dueOn, items }));
  };
  await service().store.transaction(() => {
    // These 500 debts fall due long before Marina's single one. A panel that looked for it among a
    // first page of the company's invoices by due date would miss LATE-1.
    for (let count = 1; count <= 500; count++) bill('saffron', `SAF-${count}`, '2020-01-01');
    bill('marina', 'LATE-1', '2099-01-01');
  });
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(`${CUSTOMERS}?customer=${sampleId('customer marina')}`));
  await page.getByRole('button', { name: 'LATE-1' }).waitFor();
});
