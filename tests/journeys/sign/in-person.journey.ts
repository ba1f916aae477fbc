import { readFile } from 'node:fs/promises';
import { degrees, PDFDocument } from '@cantoo/pdf-lib';
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { lastLinkTo } from '#service/areas/sign/testing/sent-request.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { signTextFor } from '#sign/texts/sign-texts.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { typeSignature } from '#tests/support/areas/signing.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { refusalText } from '#tests/support/strict-answers.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock, company } = prepareVisits();

/**
 * Reads the store anew on each call, which is what makes it fit for polling.
 */
const stored = () => envelopesOf(company()).where({ title: 'Lease' })[0];
/**
 * Works on a page or on a part of it, which must hold exactly one file input.
 */
const choose = (within: Page | Locator, name: string, buffer: Buffer) =>
  within.locator('[type=file]').setInputFiles({ name, mimeType: 'application/pdf', buffer });

/**
 * The visible part starts away from the page's origin and is turned by three quarters. A field
 * placed without regard to both would end up elsewhere in the ceremony than in the editor.
 */
async function turnedAndCropped(): Promise<Buffer> {
  const pdf = await PDFDocument.load(samplePdf('Floor plan'));
  pdf.getPage(0).setCropBox(40, 300, 700, 520);
  pdf.getPage(0).setRotation(degrees(270));
  return Buffer.from(await pdf.save());
}

/** As fractions of the picture that the renderer drew beneath it. */
async function placeOf(field: Locator): Promise<number[]> {
  // Both boxes are measured after scrolling and against the same window, so the scroll position
  // cancels out.
  await field.scrollIntoViewIfNeeded();
  const picture = field.locator('..').locator('canvas[data-state=drawn]');
  const page = (await picture.boundingBox()) ?? expect.unreachable();
  const box = (await field.boundingBox()) ?? expect.unreachable();
  // With the picture at 100 and 800 wide, a field at 300 gives (300 - 100) / 800 = 0.25. This
  // holds at any zoom, so two views can be compared.
  return [(box.x - page.x) / page.width, (box.y - page.y) / page.height];
}

async function addPerson(page: Page, name: string, role: string) {
  await page.getByLabel('Name', { exact: true }).fill(name);
  await page.getByRole('textbox', { name: /^Email/ }).fill(`${name}@outside.example`);
  await page.getByRole('combobox', { name: 'Role' }).selectOption(role);
  await button(page, 'Add recipient').click();
  // Ends with the verification dialog open, and the caller has to save it. The row is found by
  // part of its text, so no name may be contained in another row.
  await button(page.locator('.sign-recipient', { hasText: name }), 'Verification').click();
}

async function placeSignature(page: Page, position: { x: number; y: number }) {
  // The palette only arms the placing; the field comes with the click, measured from the top left
  // corner of the area.
  await button(page.locator('.sign-palette'), 'Signature').click();
  await page.locator('.sign-placing').click({ position });
}

async function consent(page: Page) {
  await page.getByRole('checkbox').click();
  await button(page, 'Continue').click();
}

test('two documents are signed in person, with an upload, before a witness who stands in', async () => {
  const host = await newVisitor({ as: 'owner', viewport: { width: 1440, height: 900 } });
  await host.goto(url('/app/sample/sign?new=1'));
  await choose(host.getByRole('dialog'), 'Lease.pdf', samplePdf('Lease'));
  await button(host, 'Next').click();
  await host.getByRole('heading', { name: 'Lease' }).waitFor();
  await choose(host, 'Plan.pdf', await turnedAndCropped());
  // Appears once the second document has been taken in; going on earlier could leave it behind.
  await button(host, 'Remove: Plan.pdf').waitFor();
  await button(host, 'Next').click();
  await addPerson(host, 'ann', 'signer');
  await host.getByRole('checkbox', { name: /^Signs in person/ }).click();
  await button(host, 'Save').click();
  // The dialog must be gone before the form for the next person can be used.
  await host.getByRole('dialog').waitFor({ state: 'detached' });
  await addPerson(host, 'wes', 'witness');
  await host.getByRole('combobox', { name: 'Witness for' }).selectOption({ label: 'ann' });
  await button(host, 'Save').click();
  await button(host, 'Next').click();

  // Each person gets one field, each on a different document. placeOf measures a single element,
  // so it needs just one field in view.
  await host.getByLabel('Fields for').selectOption({ label: 'wes · Witness' });
  await placeSignature(host, { x: 200, y: 300 });
  await host.getByRole('combobox', { name: 'Documents' }).selectOption({ label: 'Plan.pdf' });
  await host.getByLabel('Fields for').selectOption({ label: 'ann · Signer' });
  // The zoom makes the editor's scale differ from the ceremony's, which gives the comparison of
  // fractions its point.
  await button(host, 'Zoom in').click();
  await placeSignature(host, { x: 300, y: 120 });
  const inEditor = await placeOf(host.locator('.sign-field-box'));
  await button(host, 'Next').click();
  await host.getByRole('checkbox', { name: /^Recipients may assign/ }).click();
  await host.getByLabel('What to upload').fill('Passport');
  await button(host, 'Request file').click();
  await button(host, 'Remove: Passport').waitFor();
  await button(host, 'Send').click();

  await button(host, 'Start in-person signing').click();
  await host.getByLabel('Your Velkari password').fill(SAMPLE_PASSWORD);
  await button(host, 'Confirm and start').click();
  await expectAddress(host, '/sign');
  await consent(host);
  const inCeremony = await placeOf(host.locator('.sign-fill'));
  // Two digits mean a difference below 0.005, or half a percent of the picture.
  expect(inCeremony).toEqual(inEditor.map((fraction) => expect.closeTo(fraction, 2)));
  await typeSignature(host);
  // The name and type say PDF, but the content is not one. It must be refused for its content, and
  // "Finish" stays disabled because the requested file is still missing.
  await choose(host, 'passport.pdf', Buffer.from('<html>'));
  await host.getByRole('alert').waitFor();
  expect(await button(host, 'Finish').isDisabled()).toBe(true);
  // Arabic systems put such marks into names.
  await choose(host, '\u202bpassport.pdf', samplePdf('Passport'));
  // "Replace" is offered once a file is in place, so this also waits for the upload to end.
  await button(host, 'Replace').scrollIntoViewIfNeeded();
  expect(await accessibilityFaults(host)).toEqual([]);
  await button(host, 'Finish').click();
  await button(host, 'Back').click();
  await button(host.locator('.app-segmented'), 'Files').click();
  const saving = host.waitForEvent('download');
  await button(host, 'Download: Passport').click();
  // The host gets back the bytes that were uploaded, unchanged.
  expect(await readFile(await (await saving).path())).toEqual(samplePdf('Passport'));

  const witness = await newVisitor({ viewport: { width: 390, height: 844 }, theme: 'dark' });
  // Kept, because it is opened again after the assignment, when it no longer leads to signing.
  const firstLink = lastLinkTo(service(), 'wes@outside.example');
  await witness.goto(firstLink);
  await consent(witness);
  await button(witness, 'Assign to someone else').click();
  await witness.getByLabel('Their name').fill('Wafa');
  await witness.getByLabel('Their email').fill('wafa@outside.example');
  await witness.getByLabel(/^Reason/).fill('I am away');
  await button(witness, 'Assign').click();
  await witness.getByText('You assigned this request').waitFor();
  for (const language of ['en', 'ar'] as const) {
    // The swap relies on the link carrying lang=en. The old link has to explain itself in both
    // languages.
    await witness.goto(firstLink.replace('lang=en', `lang=${language}`));
    const title = refusalText(signTextFor(language)('c_delegatedTitle'), language);
    await witness.getByRole('heading', { name: title }).waitFor();
    await expectAddress(witness, '/sign');
  }
  await witness.goto(lastLinkTo(service(), 'wafa@outside.example'));
  await consent(witness);
  await typeSignature(witness);
  await button(witness, 'Finish').click();
  await witness.getByText('You are done').waitFor();

  await clock().advance(0);
  await expect.poll(() => stored()?.status).toBe('completed');
  await witness.reload();
  // After completion, the second document is on offer next to the first.
  await witness.getByRole('button', { name: /· Plan\.pdf$/ }).waitFor();
});
