/*
 * Takes the website widget from an empty company to a published version, and tries the editor, its
 * preview frame, the routing rules and the help articles. Most steps act in the editor and look
 * for the effect inside the preview, which is a frame with a document of its own. Lost and held
 * answers test that a repeated or overlapping save neither doubles a record nor drops typed text.
 */
import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { signUpTigris } from '#tests/support/areas/welcome.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/**
 * Names can occur more than once, so texts and text boxes take the first match and choice boxes
 * the last, which is the one just added. The preview is looked up anew at each use, so it still
 * works after the frame has loaded another document.
 */
const handsOn = (page: Page) => ({
  press: (name: string) => page.getByRole('button', { name, exact: true }).click(),
  field: (name: string) => page.getByRole('textbox', { name }).first(),
  choose: (name: string, label: string) =>
    page.getByRole('combobox', { name }).last().selectOption({ label }),
  see: (text: string) => page.getByText(text).first().waitFor(),
  preview: page.frameLocator('.supw-stage iframe'),
});

test('a new company gets from nothing to a published widget by the readiness page', async () => {
  const page = await newVisitor();
  const { press, field, see, preview } = handsOn(page);
  await signUpTigris(page, url);
  await page.goto(url('/app/tigris/support/settings'));
  await see('Not ready yet.');

  const toOverview = () => page.locator('a[href$="/settings/overview"]:visible').first().click();
  // Follows the link in the entry with this text, so each step also proves that the readiness page
  // lists what is missing.
  const follow = (text: string) =>
    page.getByRole('listitem').filter({ hasText: text }).getByRole('link').click();
  for (const [step, button] of [
    ['Create an inbox', 'New inbox'],
    ['Create a queue', 'New queue'],
  ] as const) {
    await follow(step);
    await press(button);
    await field('Name').fill('Care');
    await press('Save');
    await page.getByRole('row', { name: /Care/ }).waitFor();
    await toOverview();
  }
  // This entry depends on the queue made in the loop, which has nobody assigned yet.
  await follow('Nobody can answer in the queue “Care”.');
  await press('Edit: Care');
  await page.getByRole('checkbox', { name: 'Rana Aziz' }).click();
  await press('Save');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await toOverview();

  await follow('Add website chat');
  await press('New widget');
  await press('Create');
  await see('This field is required.');
  await field('Name').fill('Shop');
  // Tags in the brand must reach the preview as plain text, which the next line looks for
  // literally.
  await field('Brand shown to visitors').fill('<b>Tigris</b>');
  await preview.getByText('<b>Tigris</b>').waitFor();
  await field('Allowed websites').fill('tigris');
  await press('Create');
  await see('Enter a website’s name');
  // A bare “tigris” was refused, but a full address with capitals and a path is accepted.
  await field('Allowed websites').fill('https://Tigris.example/home');
  await loseNextAnswer(page, '**/support/widgets');
  await press('Create');
  await page.locator('.supw-outcome .app-inline-error').waitFor();
  // Repeats a creation whose answer was lost. “Edit: Shop” is pressed below and would be ambiguous
  // if there were now two widgets.
  await press('Create');
  await see('No visitor has used “Shop” yet.');

  await press('Edit: Shop');
  await field('Welcome message').fill('Ask us anything');
  await press('Save draft');
  await see('The draft was saved.');
  await press('Cancel');
  await toOverview();
  await see('Ready, with a few notes.');
  await follow('has changes that are not published');
  await preview.getByText('Ask us anything').waitFor();
  // The answer is lost but the publishing is not: the editor shows an error while the mark for an
  // unpublished draft disappears.
  await loseNextAnswer(page, '**/publish');
  await press('Publish');
  await page.locator('.supw-outcome .app-inline-error').waitFor();
  await page.getByText('Unpublished draft').first().waitFor({ state: 'detached' });
  await press('Cancel');
  await press('Edit: Shop');
  // Restoring adds a version and does not go back to an old number: creation gave 1, publishing 2,
  // and the restored text becomes 3.
  await press('Restore: Version 1');
  await see('Version 3');
  await preview.getByText('How can we help?').waitFor();
  expect(new URL(page.url()).search).toBe('');
});

test('the preview hears only its own frame, and a colleague’s change costs nothing typed', async () => {
  const page = await newVisitor({ as: 'owner' });
  const { press, field, see, preview } = handsOn(page);
  // Puts a page in place of the preview that holds a further frame, and it is this inner frame
  // that reports ready to the top window. Only the document is replaced; other requests to the
  // address go on as usual.
  await page.route('**/widget-preview', (route) =>
    route.request().resourceType() === 'document'
      ? route.fulfill({
          contentType: 'text/html',
          body: `<iframe srcdoc="<script>top.postMessage({ type: 'vk:preview-ready' }, '*'); top.postMessage('sent', '*')</script>"></iframe>`,
        })
      : route.continue(),
  );
  await page.goto(url('/app/sample/support/settings/widgets'));
  // “sent” is posted after the ready message by the same frame, so once the class is set the ready
  // message has been delivered too.
  await page.evaluate(() =>
    addEventListener(
      'message',
      ({ data }) => data === 'sent' && document.body.classList.add('heard'),
    ),
  );
  await press('Edit: Website');
  await page.locator('body.heard').waitFor();
  await press('Add page rule');
  // The message came from the inner frame and not from the stage's own, so the stage must not
  // count as ready.
  expect(await page.locator('.supw-stage').getAttribute('data-ready')).toBe('false');

  await page.unroute('**/widget-preview');
  // Setting the same address again makes the frame load, this time with the real preview.
  await page
    .locator('.supw-stage iframe')
    .evaluate((frame) => frame.setAttribute('src', frame.getAttribute('src') ?? ''));
  await field('Path').fill('/pricing');
  await field('Greeting in English').fill('Comparing prices?');
  await page.locator('.supw-preview select').last().selectOption({ index: 1 });
  await preview.getByText('Comparing prices?').waitFor();

  await field('Button text in English').fill('Talk to us');
  await preview.getByText('Talk to us').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const other = await newVisitor({ as: 'admin' });
  const colleague = handsOn(other);
  await other.goto(url('/app/sample/support/settings/widgets'));
  await colleague.press('Edit: Website');
  await colleague.field('Welcome message').fill('Hello');
  await colleague.press('Save draft');
  await colleague.see('The draft was saved.');
  // The colleague's draft is newer than the one this editor started from, so publishing is
  // refused. Saving then joins both: the path typed here and the welcome message written there.
  await press('Publish');
  await see('What you typed is still here');
  await press('Save draft');
  await see('The draft was saved.');
  expect(await field('Path').inputValue()).toBe('/pricing');
  expect(await field('Welcome message').inputValue()).toBe('Hello');

  await field('Welcome message').fill('Hello there');
  const elsewhere = page.locator('a[href$="/settings/help"]').first();
  // Clicks from within the page, since the open dialog may cover the link and an ordinary click
  // would wait for it to be free.
  await elsewhere.evaluate((link: HTMLElement) => link.click());
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.goBack();
  await press('Edit: Website');
  // The text was never saved, yet it is there again after leaving the page and coming back.
  expect(await field('Welcome message').inputValue()).toBe('Hello there');
  const held = new Promise<Route>((hold) => {
    void page.route('**/publish', hold, { times: 1 });
  });
  await press('Publish');
  const route = await held;
  // Typed while the first publishing is still held, so that request cannot contain it. The second
  // press has to send it, and the route no longer catches that one.
  await field('Welcome message').fill('Hello again');
  await route.continue();
  await press('Publish');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press('Edit: Website');
  expect(await field('Welcome message').inputValue()).toBe('Hello again');
});

test('in the office, a rule is written, moved and tried, and a gap gets its article', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'support/settings/routing');
  const { press, field, choose, see } = handsOn(page);
  await press('New rule');
  await field('Name').fill('Showroom');
  await press('Add condition');
  await choose('Field', 'Message');
  await press('Save');
  await see('Give every condition a value.');
  await field('Value').fill('showroom');
  // One tag in two spellings, separated by an Arabic comma.
  await field('Add tags').fill('Visit، visit');
  await press('Save');
  // A new rule starts at the end, and one move brings it to place 3.
  await press('Move up: Showroom');
  await page.getByRole('row', { name: /^Order 3 Showroom/ }).waitFor();
  await field('Test message').fill('A leak in the showroom');
  await press('Run test');
  // Both rules apply to the message and are named in the order in which they run.
  await see('Matched: Water damage comes first → Showroom');

  await sheet.locator('a[href$="/settings/help"]').first().click();
  await press('Write article: Can I pay in instalments?');
  await field('Answer').fill('Yes, in up to four.');
  await press('Save');
  await see('Recently closed');
  await field('Question').fill('instalments');
  await press('Try');
  await see('100% match');
});
