/*
 * Follows one contract from a deal in the sales pipeline, through signing by the customer's
 * contact, to the customer's own record. The title, the contact's email and the customer's name
 * are read from the pages as the test goes, so it depends on no particular deal in the sample
 * data. The title then serves to find the request again in the panel, the store and the customer's
 * list.
 */
import { expect, test } from 'vitest';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { lastLinkTo } from '#service/areas/sign/testing/sent-request.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

test('a deal’s contract is signed by its contact, and then stands with the customer', async () => {
  const page = await newVisitor({ as: 'sales', viewport: { width: 1440, height: 900 } });
  await page.goto(url('/app/sample/customers?tab=pipeline'));
  await page.getByRole('region', { name: 'Proposal' }).locator('.cu-deal-face').first().click();
  await button(page, 'Send contract').click();
  const dialog = page.getByRole('dialog', { name: 'New request' });
  const title = await dialog.getByRole('textbox', { name: 'Title' }).inputValue();
  // The option reads as a name and an address with " · " between them; the second part is the
  // address that the link goes to.
  const email = (await dialog.locator('option:checked').innerText()).split(' · ')[1] ?? '';
  const buffer = Buffer.from(samplePdf('Contract'));
  await dialog
    .locator('[type=file]')
    .setInputFiles({ name: 'Contract.pdf', mimeType: 'application/pdf', buffer });
  await button(dialog, 'Next').click();

  await button(page.locator('.sign-steps'), 'Fields').click();
  // The field is placed by keyboard alone. Both :focus selectors below fail unless the focus moves
  // from the palette to the spot, and then to the new field.
  await button(page.locator('.sign-palette'), 'Signature').press('Enter');
  await page.locator('.sign-placing:focus').press('Enter');
  await page.locator('.sign-field-box:focus').waitFor();
  await button(page, 'Next').click();
  await button(page, 'Send').click();
  const panel = page.getByRole('complementary', { name: title });
  await button(panel, 'Files').click();
  const records = panel.locator('.sign-item');
  await records.getByText('Deal', { exact: true }).waitFor();
  // The customer is taken from the last record in the panel, to find the right row at the end.
  const customer = await records.last().locator('bdi').first().innerText();

  const contact = await newVisitor();
  await contact.goto(lastLinkTo(service(), email));
  await contact.getByRole('checkbox', { name: /^I consent/ }).click();
  for (const name of ['Continue', 'Next field', 'Type', 'Adopt and sign', 'Finish'])
    await button(contact, name).click();
  await contact.getByText('You are done').waitFor();
  // Completion comes some time after the signer is done. Waiting for it in the store lets the page
  // opened next show the final status at once.
  await expect.poll(() => envelopesOf(company()).where({ title })[0]?.status).toBe('completed');

  await page.goto(url('/app/sample/customers'));
  await page.getByRole('row', { name: customer }).click();
  const listed = page.getByRole('complementary').getByRole('listitem').filter({ hasText: title });
  await listed.getByText('Completed', { exact: true }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
});
