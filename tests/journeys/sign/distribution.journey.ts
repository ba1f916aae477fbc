/*
 * Covers two ways to reach many signers from the office: a list sent in bulk, and a public link
 * that strangers fill in. The bulk test takes a list through checking, sending and cancelling, and
 * counts the mails in the service's outbox. The link test switches between the owner's page and a
 * visitor's page, because what one does has to show on the other. In both, an answer is lost on
 * the way, and the work must neither stop nor be done twice.
 */
import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { lastCodeTo } from '#service/areas/sign/testing/sent-request.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock } = prepareVisits();

/**
 * The rows are, in order: valid, without a name, without an @, a repeat of the first address in
 * capitals, and valid but bouncing. Three are refused and two remain, hence "Send 2 agreements"
 * and later one sent and one failed.
 */
const LIST = `name,email
Rana Aziz,rana@out.example
,nameless@out.example
Ben Cole,ben.out.example
Rana again,RANA@out.example
Ida Berg,bounce@out.example`;

test('a list with faulty rows is checked, sent once and followed to its end', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/sign/bulk'));
  await button(page, 'New bulk send').click();
  const dialog = page.getByRole('dialog', { name: 'New bulk send' });
  await dialog.getByLabel('Template').selectOption('Design agreement');
  await dialog.getByRole('combobox', { name: 'Cedar & Palm' }).last().selectOption({ index: 1 });
  // Without the column no row can be judged, so the complaint is about the list as a whole and the
  // dialog stays open.
  await dialog.getByLabel('Or paste the list').fill('name\nRana Aziz');
  await button(dialog, 'Check the list').click();
  await dialog.getByText('The list needs an "email" column.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  const file = { name: 'list.csv', mimeType: 'text/csv', buffer: Buffer.from(LIST) };
  await dialog.locator('input[type="file"]').setInputFiles(file);
  // The file's text lands in the paste box, replacing the faulty list. Reading it takes a moment,
  // and checking too early would check the old text.
  await expect.poll(() => dialog.getByLabel('Or paste the list').inputValue()).toBe(LIST);
  await button(dialog, 'Check the list').click();

  const drawer = page.getByRole('dialog', { name: 'Design agreement' });
  for (const problem of ['The name is missing.', 'is not valid.', 'appears earlier in the list.'])
    await drawer.getByText(problem).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  // A handle points to this one element, whereas a locator would also find a successor. It is used
  // below to show that the table was updated in place and not built anew.
  const table = await drawer.getByRole('table').elementHandle();
  // The sending goes through but its answer is lost. The drawer shows an alert, then has to learn
  // the true state without a second press.
  await loseNextAnswer(page, '**/bulk/*/send');
  await button(drawer, 'Send 2 agreements').click();
  await drawer.getByRole('alert').waitFor();
  await button(drawer, 'Remind everyone waiting').waitFor();
  await clock().advance(5000);
  await drawer.getByText('Sent with problems').waitFor();
  expect(await table?.evaluate(({ isConnected }) => isConnected)).toBe(true);
  // A single mail shows that the lost answer did not lead to a second sending.
  expect(outboxIn(service()).filter(({ to }) => to === 'rana@out.example')).toHaveLength(1);
  await page.getByText('1 sent · 1 failed · 0 completed').waitFor();

  await button(drawer, 'Cancel all open agreements').click();
  const question = page.getByRole('dialog', { name: /^Cancel every/ });
  await question.getByLabel('Reason').fill('Wrong season');
  // The drawer has a button of the same name, so this one is taken from the question.
  await button(question, 'Cancel all open agreements').click();
  // The bounced agreement counts as open too, which makes two. The second number is for
  // cancellations that failed.
  await drawer.getByText('Cancelled: 2, failed 0').waitFor();
  await drawer.getByText('Rana Aziz').click();
  await page.getByRole('complementary', { name: /Rana Aziz/ }).waitFor();
});

test('a public link is made in the office, signed until it is full, paused and removed', async () => {
  const page = await newVisitor({ as: 'owner' });
  await openInSheet(page, url(), 'sign/links');
  await button(page, 'New public link').click();
  const dialog = page.getByRole('dialog', { name: 'New public link' });
  await dialog.getByLabel('Template').selectOption('Confidentiality agreement');
  await dialog.getByLabel('Title that visitors see').fill('Open day');
  // A lenient parser would read this as 1. It must be refused, not cut short.
  await dialog.getByLabel('Maximum number of agreements').fill('1x');
  await button(dialog, 'Save').click();
  await dialog.getByText('Enter a whole number, such as 12.').waitFor();
  await dialog.getByLabel('Maximum number of agreements').fill('1');
  // The first "Save" may already have made the link when its answer is lost, so pressing again
  // must not make another. With two entries the lookup of "0 of 1 used" would be ambiguous and
  // fail.
  await loseNextAnswer(page, '**/public-links');
  await button(dialog, 'Save').click();
  await dialog.getByRole('alert').waitFor();
  await button(dialog, 'Save').click();
  const entry = page.getByRole('listitem').filter({ hasText: 'Open day' });
  await entry.getByText('0 of 1 used').waitFor();
  const address = await entry.locator('code').innerText();
  await button(entry, 'QR code').click();
  const saving = page.waitForEvent('download');
  await page.getByRole('link', { name: 'Download QR code' }).click();
  // The file takes its name from the last 22 characters of the address, so files of different
  // links can be told apart.
  expect((await saving).suggestedFilename()).toBe(`velkari-sign-${address.slice(-22)}.png`);
  await page.keyboard.press('Escape');

  const visitor = await newVisitor();
  await visitor.goto(address);
  await visitor.getByRole('heading', { name: 'Open day' }).waitFor();
  await visitor.getByRole('textbox', { name: 'Name' }).fill('Dana Karim');
  await visitor.getByRole('textbox', { name: 'Email' }).fill('dana@out.example');
  await visitor.getByRole('checkbox').click();
  await button(visitor, 'Continue').click();
  await visitor.getByText('Check your email').waitFor();
  await visitor.getByRole('textbox').fill(lastCodeTo(service(), 'dana@out.example'));
  await visitor.keyboard.press('Enter');
  await visitor.getByRole('checkbox', { name: /^I consent/ }).click();
  // Each click waits for its button to appear, so the order here is the order of the ceremony.
  for (const name of ['Continue', 'Next field', 'Type', 'Adopt and sign', 'Finish'])
    await button(visitor, name).click();
  await visitor.getByText('You are done').waitFor();
  await visitor.goto(address);
  await visitor.getByText('This signing link has reached its limit.').waitFor();

  // The menu hangs on the entry, but its items are searched for on the whole page.
  async function choose(item: string) {
    await button(entry, 'Open day').click();
    await page.getByRole('menuitem', { name: item }).click();
  }
  await choose('Pause');
  await entry.getByText('Paused').waitFor();
  // Opening again does not reset the count: the link goes from paused straight to full.
  await choose('Open again');
  await entry.getByText('Limit reached').waitFor();
  await entry.getByText('1 of 1 used · 1 completed').waitFor();
  await choose('Remove link');
  // The menu item only asks; this button confirms.
  await button(page, 'Remove link').click();
  await entry.waitFor({ state: 'detached' });
  // The same visitor was told before that the link is full. Once it is removed, the message has to
  // change.
  await visitor.reload();
  await visitor.getByText('This signing link is not available.').waitFor();
});
