/*
 * Drives the finance pages through real browser pages, mostly against figures worked out by hand.
 * The longest test takes one euro invoice from draft to full payment, and its steps build on each
 * other: the figures on the panel, the customer's page and the reports all follow from the same
 * €9.68. Along the way it drops answers on purpose and repeats the press, so a total or a count
 * that doubled would show. The shorter tests cover two people acting on one invoice, a direct link
 * opened by sales, and the same screens inside the office.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { sampleId } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button, chooseRecord } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { mailedLink } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service } = prepareVisits({ strictness: 'specified' });

const FINANCE = '/app/sample/finance';

/**
 * The exact name matters because Playwright otherwise matches part of a name without regard to
 * case, so "Invoice" would also find "New invoice".
 */
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
const panelOf = (page: Page) => page.getByRole('complementary', { name: 'Invoice' });
/**
 * Finds the tile by its label and leaves the amount to the caller. An exact label keeps "Received"
 * apart from "Received this month", and "Invoiced" apart from "Tax invoiced".
 */
const figure = (page: Page, label: string) =>
  page.locator('.app-stat', { has: page.getByText(label, { exact: true }) });

/** The first press is carried out and never answered. */
async function confirmTwice(page: Page, path: string, form: Locator, name: string) {
  // The loss has to be arranged before the press, or the answer could arrive first. Waiting for
  // the alert between the presses makes the second one a true retry, made after the form has
  // reported the failure.
  await loseNextAnswer(page, `**/${path}`);
  await button(form, name).click();
  await form.getByRole('alert').getByText('could not be reached').waitFor();
  await button(form, name).click();
}

test('an invoice is written, sent, read and paid in two parts, each once despite lost answers', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(FINANCE));
  await button(page, 'More actions').click();
  await page.getByRole('menuitem', { name: 'Company currencies' }).click();
  // The euro joins the company's currencies first because the invoice editor chooses it further
  // down. Waiting for the list item lets the addition finish before the page is left.
  await page.getByRole('combobox', { name: 'Add currency' }).selectOption('EUR');
  await button(page, 'Add currency').click();
  await page.getByRole('listitem').getByText('EUR').waitFor();

  await page.goto(url(`${FINANCE}?new=invoice`));
  const editor = dialog(page, 'New invoice');
  await chooseRecord(editor.getByRole('combobox', { name: 'Customer' }), 'Saffron Café');
  await editor.getByRole('combobox', { name: 'Currency' }).selectOption('EUR');
  await editor.getByText('The newest invoice is INV-0012.').waitFor();
  await editor.getByLabel('Description').fill('<b>Terrace');
  // A quantity with a fraction is refused with a message, then replaced by a whole one, so the
  // sums below rest on 4.
  await editor.getByLabel('Quantity').fill('4.5');
  await editor.getByText('A whole number').waitFor();
  await editor.getByLabel('Quantity').fill('4');
  // The price is 2.5 in Arabic digits with the Arabic decimal sign. 4 × 2.50 gives 10.00, less the
  // discount of 1 leaves 9.00, and 7.5% tax on that is 0.675, rounded to 0.68, so the total is
  // 9.68.
  await editor.getByLabel('Unit price').fill('٢٫٥');
  await editor.getByLabel(/^Discount/).fill('1');
  await editor.getByLabel('Tax rate').fill('7.5');
  await editor.getByText('€9.68').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await confirmTwice(page, 'company/invoices', editor, 'Save draft');

  const panel = panelOf(page);
  await panel.getByText('INV-0013', { exact: true }).waitFor();
  // The parameter that opened the editor must have left the address once the draft is saved.
  expect(page.url()).not.toContain('new=');
  await loseNextAnswer(page, '**/send');
  const sending = dialog(page, 'Send');
  await button(panel, 'Send').click();
  await button(sending, 'Send').click();
  // Here the loss is worded as a send that may have happened. The dialog is cancelled and the
  // panel still comes to show the sent state, so that state does not depend on the lost answer.
  await sending.getByRole('alert').getByText('may have been done').waitFor();
  await button(sending, 'Cancel').click();
  await panel.getByText(/^Sent .*20/).waitFor();
  await button(panel, 'Send').click();
  await button(sending, 'Send').click();
  await page.getByText('Sent to hello@saffron.example').waitFor();
  // Send was confirmed twice, yet the outbox may hold just one message with an invoice number in
  // its subject.
  expect(outboxIn(service()).filter(({ subject }) => subject.includes('INV-'))).toHaveLength(1);
  await page.keyboard.press('Escape');

  const customer = await newVisitor();
  // Aborts the customer's first request for the invoice and lets later ones through, so the page
  // has to offer "Try again" and recover with it.
  await customer.route('**/invoices/public/*', (route) => route.abort(), { times: 1 });
  await customer.goto(await mailedLink(url(), 'hello@saffron.example'));
  await button(customer, 'Try again').click();
  // The description was typed with a tag in it. Finding "<b>" as text shows that it was displayed
  // as written and not turned into bold type.
  await customer.getByRole('article', { name: 'Invoice INV-0013' }).getByText('<b>Terr').waitFor();
  await expectAddress(customer, '/invoice');
  expect(await customer.locator('.fn-totals dd').allTextContents()).toEqual([
    '€10.00',
    '−€1.00',
    '€0.68',
    '€9.68',
    '€9.68',
  ]);
  expect(await accessibilityFaults(customer)).toEqual([]);
  await customer.evaluate(() => {
    // A browser's own print dialog cannot be handled from the page, so printing is replaced by a
    // mark on the body. The locator below matches only once that mark is set, which proves that
    // the button asked to print.
    window.print = () => document.body.setAttribute('data-printed', '');
  });
  await button(customer, 'Print or save as PDF').click();
  await customer.emulateMedia({ media: 'print' });
  // innerText leaves out what the style sheet hides, so it must be read after switching to print
  // media. That is how the button and the "Viewed" note can be absent from paper while still in
  // the document.
  const onPaper = await customer.locator('body[data-printed]').innerText();
  expect(onPaper).toContain('How to pay');
  expect(onPaper).not.toMatch(/Print or save|Viewed/);
  // The address bar holds just "/invoice" by now, which is not enough to load the invoice again,
  // so a reload asks for the emailed link.
  await customer.reload();
  await customer.getByText('open the link in your email again').waitFor();

  const payment = dialog(page, 'Record payment');
  await button(panel, 'Record payment').click();
  // One cent above the €9.68 owed, the smallest amount that must be refused.
  await payment.getByLabel('Amount received').fill('9.69');
  await payment.getByText('more than the invoice still owes').waitFor();
  await payment.getByLabel('Amount received').fill('4');
  await payment.getByLabel('Payment reference').fill('TT-1');
  await confirmTwice(page, 'company/payments', payment, 'Record payment');
  // 9.68 − 4.00 leaves 5.68. Had both presses been booked, 1.68 would be left.
  await figure(page, 'Outstanding receivables').getByText('€5.68').waitFor();
  await panel.getByText('Partially paid').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await button(panel, 'Record payment').click();
  // No amount is typed this time: the form must offer the remaining 5.68 itself, as the later
  // total of 9.68 shows.
  await payment.getByLabel('Payment reference').fill('TT-2');
  await loseNextAnswer(page, '**/company/payments');
  await page.keyboard.press('Enter');
  await payment.getByText('could not be reached').waitFor();
  // Changing the reference after the lost answer makes the second attempt differ from the first.
  // It is met with a hint that the first may have been booked, and 4.00 + 5.68 = 9.68 received
  // confirms a single booking.
  await payment.getByLabel('Payment reference').fill('TT-02');
  await page.keyboard.press('Enter');
  await payment.getByText('perhaps your first attempt').waitFor();
  await button(payment, 'Cancel').click();
  await figure(page, 'Received this month').getByText('€9.68').waitFor();
  await button(panel, 'Send').waitFor({ state: 'detached' });

  await page.goto(url('/app/sample/reports'));
  await page.locator('.wk-reports').waitFor();
  await page.goto(url('/app/sample/reports?tab=finance'));
  await figure(page, 'Invoiced').getByText('€9.68').waitFor();
  await figure(page, 'Received').getByText('€9.68').waitFor();
  await figure(page, 'Tax invoiced').getByText('€0.68').waitFor();
});

test('a colleague’s change refuses a stale action, keeps the reason and then shows', async () => {
  const address = url(`${FINANCE}?invoice=${sampleId('invoice saffron terrace')}`);
  const [layla, omar] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'admin' })];
  // Both pages must show the draft before either person acts. Layla's form is then open on a state
  // that Omar's issuing makes out of date.
  await Promise.all([layla.goto(address), omar.goto(address)]);
  await button(layla, 'Cancel draft').click();
  await layla.getByLabel('Reason').fill('Not ordered');

  await button(omar, 'Issue invoice').click();
  await button(omar, 'Issue').click();
  await button(omar, 'Void invoice').waitFor();

  await button(layla, 'Confirm').click();
  await layla.getByText('Someone changed this invoice').waitFor();
  // The refusal must not cost her the typed reason. Once she backs out, her page offers "Void
  // invoice", the action for an issued invoice, in place of cancelling a draft.
  expect(await layla.getByLabel('Reason').inputValue()).toBe('Not ordered');
  await button(layla, 'Keep it').click();
  await button(layla, 'Void invoice').waitFor();
});

test('a link to an invoice opens it for sales, whom the navigation keeps from Finance', async () => {
  const page = await newVisitor({ as: 'sales' });
  const invoice = `?tab=invoices&invoice=${sampleId('invoice marina design')}`;
  await page.goto(url(FINANCE + invoice));
  await panelOf(page).getByText('Lighting plan and fixture schedule').waitFor();
  await openInSheet(page, url(), `finance${invoice}`);
  // Inside the office the invoice is looked for on the whole page, since it need not open within
  // the sheet.
  await page.getByText('Lighting plan and fixture schedule').waitFor();
});

test('in the office, finance finds a partly paid invoice as overdue and changes the bank', async () => {
  const page = await newVisitor({ as: 'finance' });
  const sheet = await openInSheet(page, url(), 'finance?tab=invoices');
  await sheet.getByRole('searchbox').fill('northlight');
  await sheet.getByRole('combobox', { name: 'Status' }).selectOption('Overdue');
  // Polls because the list narrows some time after the filters are set, and compares the whole
  // list so that a second match would fail too.
  await expect.poll(() => sheet.locator('.app-td-title b').allTextContents()).toEqual(['INV-0003']);
  await sheet.getByText('INV-0003').click();

  const panel = dialog(page, 'Invoice');
  await button(panel, 'Set bank details').click();
  expect(await button(panel, 'Send').count()).toBe(0);
  await page.getByLabel('IBAN').fill('AE00-1');
  // A malformed IBAN blocks saving. Emptying it and giving an account number is enough to save,
  // and the panel then shows no IBAN line at all.
  expect(await button(page, 'Save').isDisabled()).toBe(true);
  await page.getByLabel('IBAN').fill('');
  await page.getByLabel('Account number').fill('0099-12');
  await button(page, 'Save').click();
  await panel.getByText('0099-12').waitFor();
  expect(await panel.getByText('IBAN').count()).toBe(0);
});
