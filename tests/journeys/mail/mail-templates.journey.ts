/*
 * Journeys through the template gallery and list, the brand and media settings, and what ties a
 * template to the campaigns that send it. They work the pages as the owner for the most part, and
 * in places read or change the service's records directly, to see what would be sent or to play a
 * colleague who saves at an awkward moment. Where an answer is lost on purpose, the same button is
 * pressed again and the result must exist once.
 */
import { expect, test } from 'vitest';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { sampleCampaignId } from '#service/areas/mail/campaigns/sample/sample-campaigns.ts';
import { designFor } from '#service/areas/mail/templates/fixed-designs.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { sampleId } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits();

const MAIL = '/app/sample/mail';
/**
 * Relative to the working directory, so the tests have to be started from the folder that holds
 * `apps`.
 */
const PICTURE = 'apps/web/public/mail/jacaranda.jpg';

test('a design of the gallery becomes a template, which Ailune changes and a click restores', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/templates?tab=gallery`));
  // The page is in English, yet an Arabic word must find its design.
  await page.getByRole('searchbox', { name: 'Search templates' }).fill('طقوس');
  // Without `exact`, "11 designs" would match as well, since it contains "1 design".
  await page.getByText('1 design', { exact: true }).waitFor();
  await button(page, 'Add to favourites').click();
  await button(page, 'Clear filters').click();
  // The search was cleared before, so the single result now comes from the favourite alone.
  await page.getByRole('checkbox', { name: 'Favourites only' }).click();
  await page.getByText('1 design', { exact: true }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Preview').click();
  // The name is matched as a part, so the dialog is found whatever the design is called.
  const preview = page.getByRole('dialog', { name: 'Preview: ' });
  await preview.frameLocator('iframe').locator('img').first().waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(preview, 'Arabic').click();
  await button(preview, 'Use in Arabic').click();

  const canvas = page.locator('.mail-editor');
  await canvas.waitFor();
  await button(page, 'Ask AI').click();
  const panel = page.getByRole('region', { name: 'Ailune designer' });
  await panel.getByLabel('Ask Ailune').fill('Change the heading to "Slow evenings"');
  await panel.getByLabel('Ask Ailune').press('Control+Enter');
  await panel.getByText('Rewrite the text of a heading block').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  // The proposal is applied twice from the reader's side, as the first answer never comes. One
  // undo afterwards must still remove the new heading.
  await loseNextAnswer(page, '**/apply');
  await button(panel, 'Apply').click();
  await panel.getByRole('alert').waitFor();
  await button(panel, 'Apply').click();
  await panel.getByText('Applied. Undo reverts it in one step.').waitFor();
  const heading = canvas.locator('.mail-heading', { hasText: 'Slow evenings' });
  await heading.waitFor();
  await button(page, 'Undo').click();
  await heading.waitFor({ state: 'detached' });
});

test('a template whose dialog was closed while it was made is in the list', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/templates`));
  await button(page, 'New template').click();
  const dialog = page.getByRole('dialog', { name: 'New template' });
  await dialog.getByLabel('Name').fill('Made meanwhile');
  // Holds the request back until the dialog has closed, so the answer has no dialog to return to.
  // The list must show the template all the same.
  await page.route('**/mail/templates', async (route) => {
    await dialog.waitFor({ state: 'detached' });
    await route.continue();
  });
  await button(dialog, 'Create').click();
  await button(dialog, 'Cancel').click();
  await page.getByText('Made meanwhile').waitFor();
});

test('a home page suggestion leads through a new template to Ailune; archiving asks first', async () => {
  const page = await newVisitor({ as: 'owner' });
  // The address carries the wish for Ailune along: once the template is made, the designer has to
  // be open.
  await page.goto(url(`${MAIL}/templates?create=blank&ai=1`));
  const dialog = page.getByRole('dialog', { name: 'New template' });
  await dialog.getByLabel('Name').fill('Pasted letter');
  await dialog.getByRole('radio', { name: 'Paste HTML (code mode)' }).check();
  await dialog.getByRole('textbox', { name: 'HTML' }).fill('<p>Hello</p>');
  expect(await accessibilityFaults(page)).toEqual([]);
  await loseNextAnswer(page, '**/mail/templates');
  await button(dialog, 'Create').click();
  await dialog.getByRole('alert').waitFor();
  await button(dialog, 'Create').click();
  await page.getByRole('region', { name: 'Ailune designer' }).waitFor();

  await page.goto(url(`${MAIL}/templates`));
  const card = page.getByRole('listitem').filter({ hasText: 'Pasted letter' });
  await card.getByText('Marketing · Code · Blank').waitFor();
  // One card only, although "Create" was pressed twice. The wait before it ensures that the list
  // has loaded.
  expect(await card.count()).toBe(1);
  await button(card, 'Archive').click();
  await button(page.getByRole('dialog'), 'Archive').click();
  await card.waitFor({ state: 'detached' });
});

test.skipIf(STRICTNESS)(
  'a design that is to be sent is not archived, and its change asks whether it goes along',
  async () => {
    const page = await newVisitor({ as: 'owner' });
    const campaign = campaignsOf(company()).get(sampleCampaignId('Open house invitation'));
    const template = templatesOf(company()).get(campaign.templateId ?? '');
    await page.goto(url(`${MAIL}/templates`));
    const card = page.getByRole('listitem').filter({ hasText: template.name });
    await button(card, 'Archive').click();
    await button(page.getByRole('dialog'), 'Archive').click();
    // The refusal names the campaign that uses the design, as a link that leads there.
    const user = page.getByRole('alert').getByRole('link', { name: campaign.name });
    await user.waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
    await user.click();
    await page.waitForURL(`**/campaigns/${campaign.id}`);

    await page.goto(url(`${MAIL}/templates/${template.id}/edit`));
    await page.locator('.mail-heading').first().dblclick();
    await page.keyboard.type('Newer words');
    await page.keyboard.press('Escape');
    // Beside "Saved", for whoever leaves without a question.
    const sentNow = () =>
      JSON.stringify(designFor(company(), `campaign ${campaign.id}`, template.id));
    // `sentNow` looks up the design for this campaign in the service's records and does not wait.
    // The button's disappearance is therefore awaited first.
    await button(page.getByRole('status'), 'Send the new design').click();
    await button(page, 'Send the new design').waitFor({ state: 'detached' });
    expect(sentNow()).toContain('Newer words');

    await page.locator('.mail-heading').first().dblclick();
    await page.keyboard.type('Newest words');
    await button(page, 'Save & quit').click();
    // On the way out the same choice is put as a question, and the page changes only after it has
    // been answered.
    const question = page.getByRole('dialog', { name: 'Send the new design there too?' });
    await question.getByRole('link', { name: campaign.name }).waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
    await button(question, 'Send the new design').click();
    await page.waitForURL(/mail\/templates$/);
    expect(sentNow()).toContain('Newest words');
  },
);

test('a picture becomes the logo, and the form keeps what the service refuses', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'mail/settings?tab=brand');
  // The file is made up in memory. Its kind is refused, and the same field must then accept a real
  // picture.
  await sheet.getByLabel('Logo', { exact: true }).setInputFiles({
    name: 'logo.bmp',
    mimeType: 'image/bmp',
    buffer: Buffer.from('x'),
  });
  await sheet.getByText('Choose a PNG, JPEG, GIF, WebP or SVG image.').waitFor();
  await sheet.getByLabel('Logo', { exact: true }).setInputFiles(PICTURE);
  await sheet.getByLabel('Button corner radius (px)').fill('70');
  // Where a service counts no versions, the form loads its record before it saves.
  await loseNextAnswer(page, '**/mail/brand');
  await button(sheet, 'Save').click();
  await sheet.getByRole('alert').waitFor();
  await button(sheet, 'Save').click();
  await sheet.getByRole('status').getByText('Saved').waitFor();
  // 70 was typed and 64 is what remains after saving, so the field has to show the value that
  // counts.
  expect(await sheet.getByLabel('Button corner radius (px)').inputValue()).toBe('64');
  expect(await accessibilityFaults(page)).toEqual([]);

  // The logo chosen in the brand form is also found among the media, where it can be deleted.
  await page.goto(url(`${MAIL}/settings?tab=media`));
  const row = page.getByRole('listitem').filter({ hasText: 'jacaranda.jpg' });
  await row.waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(row, 'Delete').click();
  await button(page.getByRole('dialog'), 'Delete').click();
  await row.waitFor({ state: 'detached' });

  const reader = await newVisitor({ as: 'sales' });
  await reader.goto(url(`${MAIL}/settings`));
  await reader.getByText('You can view these settings').waitFor();
  expect(await reader.getByLabel('Reply-to address').isDisabled()).toBe(true);
});

test.skipIf(STRICTNESS)(
  'a campaign leaves with the design that was on the screen, or not at all',
  async () => {
    const page = await newVisitor({ as: 'owner' });
    await page.goto(url(`${MAIL}/campaigns/${sampleCampaignId('دليل الإضاءة')}`));
    await button(page, 'Edit: Design').click();
    await page.getByRole('link', { name: 'Edit design' }).click();
    // Nothing was edited; quitting must lead back to the campaign, with its design in the preview
    // frame.
    await button(page, 'Save & quit').click();
    const design = page.frameLocator('.mail-preview-frame');
    await design.getByRole('link').first().waitFor();

    await button(page, 'Send now').click();
    const html = '<p>TODO ask Omar</p><a href="{{ unsubscribe_url }}">Leave</a>';
    // Plays a colleague who saves while the question is open. It writes straight to the store, so
    // the version is raised by hand, which marks the design as changed.
    await company().store.transaction(() => {
      const template = templatesOf(company()).get(sampleId('mail template lantern-nights'));
      templatesOf(company()).save({
        ...template,
        mode: 'code',
        html,
        version: template.version + 1,
      });
    });
    // The confirmation belongs to the design that was on the screen. It must be refused, and the
    // preview must show the new one before sending is tried again.
    await button(page.getByRole('dialog'), 'Send now').click();
    await page.getByText('The campaign has changed in the meantime').waitFor();
    await design.getByText('TODO ask Omar').waitFor();

    await button(page, 'Send now').click();
    await button(page.getByRole('dialog'), 'Send now').click();
    // Now that the screen and the stored design agree, the second attempt goes through, and
    // "Pause" shows that the campaign is under way.
    await button(page, 'Pause').waitFor();
  },
);
