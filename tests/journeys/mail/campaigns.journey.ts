/*
 * Follows mail campaigns from an empty draft to their report, with colleagues, lost answers and
 * schedules getting in the way. The page is driven as an owner would use it, while the helpers
 * read and change campaigns, mails and the outbox directly in the service behind it.
 * prepareCampaign brings a draft to the point of sending, and most journeys start from there. Time
 * passes through the shared clock, so hours and days of sending take no real waiting. Direct reads
 * show only the present state, which is why they follow a visible sign on the page, a move of the
 * clock or a poll.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { recordMailEvent } from '#service/areas/mail/delivery/mail-events.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS, HOUR_MS, SECOND_MS } from '#service/frame/clock.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock, company } = prepareVisits({ strictness: 'specified' });

/**
 * Looks once and does not wait. Test mails carry the same subject and are counted as well.
 */
const lettersAbout = (wanted: string) =>
  outboxIn(service()).filter(({ subject }) => subject === wanted);

/**
 * Goes by the present name, so a campaign that was renamed is no longer found under its old one.
 */
const campaignsNamed = (wanted: string) =>
  campaignsOf(company())
    .all()
    .filter(({ name }) => name === wanted);

/**
 * Writes past the page and raises the version by one. A page that loaded version 1 then faces
 * version 2 in the store, so its next save is based on outdated data. A name that matches nothing
 * changes nothing.
 */
function changeAsColleague(name: string, changes: Partial<Campaign>) {
  return company().store.transaction(() => {
    for (const campaign of campaignsNamed(name)) {
      campaignsOf(company()).save({ ...campaign, ...changes, version: campaign.version + 1 });
    }
  });
}

/** Up to the point where nothing is missing any more. */
async function prepareCampaign(page: Page, name: string, subject: string): Promise<void> {
  await page.goto(url('/app/sample/mail/campaigns/new'));
  await page.getByLabel('Campaign name').fill(name);
  await button(page, 'Create').click();
  // The three gaps named here are closed one after the other below. The sender is not among them,
  // and is changed only to use another address.
  await page.getByText('Missing before sending: Recipients, Subject, Design').waitFor();

  // The check stands below the rows, and leads up to the one that it is about.
  const check = page.getByRole('listitem').filter({ hasText: 'At least one eligible recipient' });
  await button(check, 'Fix this').click();
  // It is not enough that the heading is visible: the focus must have moved to it, so that people
  // on a keyboard arrive there too.
  await page.getByRole('heading', { name: 'Recipients' }).and(page.locator(':focus')).waitFor();
  const lists = page.getByRole('group', { name: /^Include lists/ });
  await lists.getByRole('checkbox', { name: /Newsletter/ }).click();
  await button(page, 'Preview audience').click();
  // Both texts may be on the page at once, and a wait that finds two elements is refused, hence
  // the first of them.
  await page.getByText('Duplicates removed').or(page.getByText('Selected')).first().waitFor();
  await button(page, 'Save').click();

  // The company's default sender is there already.
  await button(page, 'Edit: Sender').click();
  await page.getByLabel('Email address').selectOption('studio@sample.example');
  await button(page, 'Save').click();
  await button(page, 'Add: Subject').click();
  await page.getByRole('textbox', { name: 'Subject' }).fill(subject);
  await button(page, 'Save').click();
  await button(page, 'Add: Design').click();
  await button(page, 'Existing template').click();
  await page.getByLabel('Choose a template').selectOption('Autumn arrivals');
  // Before it is saved, the editor opens what was chosen, and leaves the choice alone.
  await page.getByRole('link', { name: 'Edit design' }).click();
  const template = page.getByRole('textbox', { name: 'Template name' });
  // The field can be there before the template has been loaded into it, so its value is polled
  // instead of read once.
  await expect.poll(() => template.inputValue()).toBe('Autumn arrivals');
  await page.goBack();
  // This can only save the right design if the choice outlasted the trip to the editor and back.
  await button(page, 'Save').click();
  await page.getByText('Everything is ready to send.').waitFor();
}

test('a campaign is checked, tried, sent, held up and followed to its report', async () => {
  const page = await newVisitor({ as: 'owner' });
  await prepareCampaign(page, 'Quiet corners', 'A chair by the window');
  // Nothing holds it back, and yet the buttons of the ready-made design lead nowhere.
  await page.getByText('A link still points to an example address').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await button(page, 'Send test').click();
  const dialog = page.getByRole('dialog');
  // The second address has no top-level domain. One bad entry must stop the whole test, including
  // the mail to the valid address beside it.
  await dialog.getByLabel('Recipients').fill('me@reader.test; you@reader');
  await dialog.getByRole('button', { name: 'Send test' }).click();
  await dialog.getByText('each line must be one valid email').waitFor();
  await dialog.getByLabel('Recipients').fill('me@reader.test');
  await dialog.getByRole('button', { name: 'Send test' }).click();
  await dialog
    .getByRole('region', { name: 'Test results' })
    .or(dialog.getByText('sent'))
    .first()
    .waitFor();
  // Exactly one letter proves two things: the refused attempt sent nothing, and the corrected one
  // was sent once.
  expect(lettersAbout('A chair by the window').map(({ to }) => to)).toEqual(['me@reader.test']);
  await dialog.getByRole('button', { name: 'Close' }).click();

  // The answer is lost, and the page shows what came of it. Meanwhile the last mail must not leave.
  const goOn = clock().hold();
  await loseNextAnswer(page, '**/send');
  const confirmation = page.getByRole('dialog');
  await button(page, 'Send now').click();
  await confirmation.getByText(/^Recipients: \d+/).waitFor();
  await confirmation.getByText(/^To: .*Newsletter/).waitFor();
  await confirmation.getByRole('button', { name: 'Send now' }).click();
  await page.getByRole('alert').getByText('may have been done').waitFor();

  await button(page, 'Pause').click();
  await button(page, 'Resume').waitFor();
  // Resume on the page shows that the pause has arrived. If the clock went on earlier, the sending
  // could be over before there was anything to pause.
  goOn();
  await clock().advance(HOUR_MS);
  // Counted after an hour in the paused state, and including the test letter. The later total must
  // exceed it, which shows that Resume sent the rest.
  const heldUp = lettersAbout('A chair by the window').length;
  await button(page, 'Resume').click();
  await button(page, 'Pause').waitFor();
  await clock().advance(2 * HOUR_MS);
  // The page asks by itself how the sending goes.
  await page.getByRole('heading', { name: /Quiet corners Sent/ }).waitFor();
  await page.getByText(/^Sent: /).waitFor();
  const letters = lettersAbout('A chair by the window').map(({ to }) => to);
  expect(letters.length).toBeGreaterThan(heldUp);
  // A set drops repeated addresses, so equal sizes mean that nobody was written to twice, in spite
  // of the lost answer and the pause. Three letters to two people would give 2 against 3.
  expect(new Set(letters).size).toBe(letters.length);

  await page.getByRole('tab', { name: /^Opened/ }).click();
  await page.locator('.mail-recipient').first().waitFor();
  await page.getByText('All figures').click();
  await page.getByText('Submitted').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  const saved = page.waitForEvent('download');
  await button(page, 'Export').click();
  await page.getByRole('menuitem', { name: 'Export report CSV' }).click();
  expect((await saved).suggestedFilename()).toBe('Quiet corners-report.csv');
});

test('a colleague’s changes and one’s own meet in the wizard, and neither is lost', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/mail/campaigns/new'));
  await page.getByLabel('Campaign name').fill('Shared work');
  await button(page, 'Create').click();
  await button(page, 'Add: Subject').click();
  await page.getByRole('textbox', { name: 'Subject' }).fill('My subject');

  // The subject has been typed but not saved at this point, so the save below meets a campaign
  // that was renamed underneath it. Both changes must come through.
  await changeAsColleague('Shared work', { name: 'Shared work, renamed' });
  await button(page, 'Save').click();
  await page.getByRole('heading', { name: 'Shared work, renamed' }).waitFor();
  await button(page, 'Edit: Subject').click();
  await page.getByRole('textbox', { name: 'Subject' }).fill('My better subject');

  // Then the network is gone, and comes back.
  await page.route('**/mail/campaigns/*', (route) => route.abort(), { times: 1 });
  await button(page, 'Save').click();
  await page.getByRole('alert').waitFor();
  const lost = page.waitForEvent('requestfailed');
  await loseNextAnswer(page, '**/mail/campaigns/*');
  await button(page, 'Save').click();
  // The alert from the first failure may still be showing. Waiting for the failed request first
  // ties the next look at the alert to the second attempt.
  await lost;
  await page.getByRole('alert').waitFor();
  await button(page, 'Save').click();
  await button(page, 'Edit: Subject').waitFor();
  expect(campaignsNamed('Shared work, renamed')).toMatchObject([{ subject: 'My better subject' }]);
});

test('a campaign leaves only as it was shown when somebody sent it', async () => {
  const page = await newVisitor({ as: 'owner' });
  await prepareCampaign(page, 'Seen by two', 'A first thought');
  await button(page, 'Edit: Subject').click();
  const subject = page.getByRole('textbox', { name: 'Subject' });
  const hasChanged = page.getByText('The campaign has changed in the meantime');
  // Sends with the subject still open for editing, so whatever was typed has to be saved before
  // the campaign may leave.
  async function send() {
    await button(page, 'Send now').click();
    await page.getByRole('dialog').getByRole('button', { name: 'Send now' }).click();
  }

  await subject.fill('A second thought');
  await changeAsColleague('Seen by two', { preheader: 'From a colleague' });
  await send();
  await hasChanged.waitFor();
  // The colleague's preheader is now in the form, so whoever sends next has had the chance to see
  // it.
  expect(await page.getByLabel('Preheader').inputValue()).toBe('From a colleague');

  await subject.fill('A third thought');
  // Changes the form while its own save is on the way. What is stored is then the third thought,
  // while the page already shows the last one, so the sending must stop.
  await page.route('**/mail/campaigns/*', async (route) => {
    if (route.request().method() === 'PUT') await subject.fill('A last thought');
    await route.continue();
  });
  await send();
  // The message from the first attempt has to disappear before it is awaited again, or the old one
  // would pass for the new.
  await hasChanged.waitFor({ state: 'detached' });
  await hasChanged.waitFor();
  expect(campaignsNamed('Seen by two')).toMatchObject([
    { status: 'ready', subject: 'A third thought' },
  ]);

  // Who has confirmed it may go elsewhere while it is still being saved.
  await page.route('**/mail/campaigns/*', async (route) => {
    if (route.request().method() === 'PUT') {
      await page.getByRole('link', { name: 'Contacts', exact: true }).first().click();
      await button(page, 'Add contact').waitFor();
    }
    await route.continue();
  });
  await send();
  // The page has moved on to the contacts, so the store is polled instead. The last thought, typed
  // during the previous save, must be what leaves now.
  await expect
    .poll(() => campaignsNamed('Seen by two'))
    .toMatchObject([
      { status: 'sending', preheader: 'From a colleague', subject: 'A last thought' },
    ]);
});

test('a scheduled campaign leaves at the time that was saved last, and its page notices', async () => {
  const page = await newVisitor({ as: 'owner' });
  await prepareCampaign(page, 'Monday offer', 'This week only');
  await button(page, 'Edit: Send time and options').click();
  await page.getByRole('radio', { name: /^Schedule/ }).click();
  // Counts from the service's clock and not from the real date. The parts are chosen as year,
  // month and day, so the month is set before its day. From 30 January, 3 days lead to month 2,
  // day 2; the 1 is added because getMonth() starts at 0.
  const chooseDay = async (days: number) => {
    const day = new Date(clock().now() + days * DAY_MS);
    const parts = { year: day.getFullYear(), month: day.getMonth() + 1, day: day.getDate() };
    for (const [part, value] of Object.entries(parts))
      await page.getByLabel(`Date · ${part}`, { exact: true }).selectOption(String(value));
  };
  await chooseDay(3);
  await page.getByLabel('Time', { exact: true }).selectOption('09:00');
  await button(page, 'Save').click();
  await page.getByText('Not scheduled yet.').waitFor();
  // Saving a time only keeps it as a plan: the campaign stays ready without a date until Schedule
  // is pressed.
  await expect
    .poll(() => campaignsNamed('Monday offer'))
    .toMatchObject([{ status: 'ready', scheduledAt: null }]);
  await button(page, 'Schedule').click();
  await page.getByText(/^Scheduled: /).waitFor();

  await page.getByRole('link', { name: 'Edit', exact: true }).click();
  // It comes last, and moves the rows below it.
  await page.getByText('A link still points to an example address').waitFor();
  await button(page, 'Edit: Send time and options').click();
  await chooseDay(5);
  // A double click must count as one save, which the absence of alerts below confirms.
  await button(page, 'Save').dblclick();
  await page.getByText(/^Will send on /).waitFor();
  await button(page, 'Edit: Send time and options').waitFor();
  expect(await page.getByRole('alert').count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);

  // A time that was given up stays so, whoever gave it up and whatever else is saved.
  const rename = async (name: string) => {
    await button(page, 'Edit: Send time and options').click();
    await page.getByLabel('Campaign name').fill(name);
    await button(page, 'Save').click();
    await page.getByRole('heading', { name, exact: true }).waitFor();
    await button(page, 'Edit: Send time and options').waitFor();
  };
  const [first] = campaignsNamed('Monday offer');
  const fifthDay = first?.scheduledAt ?? null;
  // Looks the campaign up by its id, because the name changes twice further down.
  const stored = () => campaignsOf(company()).get(first?.id ?? '');
  await button(page, 'Edit: Send time and options').click();
  await chooseDay(3);
  await button(page, 'Save').click();
  await expect.poll(() => stored().scheduledAt).not.toBe(fifthDay);
  await button(page, 'Edit: Send time and options').waitFor();
  const colleague = (await clientOf(url(), 'owner')).calls<CampaignCalls>();
  const { id, version } = stored();
  const moved = { version, scheduledAt: fifthDay, sendTiming: 'scheduled' } as const;
  // Goes past the open page with the current version, so it is accepted while the page last saved
  // the third day. The two renames that follow must not bring that day back.
  await colleague('POST mail/campaigns/:id/schedule')(id, moved, { seen: {} });
  await rename('Tuesday offer');
  await rename('Monday offer');
  expect(stored().scheduledAt).toBe(fifthDay);

  // Four days pass the abandoned third day but not the fifth. If it is noon now, 09:00 on those
  // days lies 2 days 21 hours and 4 days 21 hours ahead; two more days then pass the second as
  // well.
  await clock().advance(4 * DAY_MS);
  expect(lettersAbout('This week only')).toEqual([]);
  await clock().advance(2 * DAY_MS);
  expect(lettersAbout('This week only').length).toBeGreaterThan(0);
  await page.getByRole('heading', { name: /Monday offer Sent/ }).waitFor();
});

test('an A/B test sends the subject that more people follow to everybody else', async () => {
  const page = await newVisitor({ as: 'owner' });
  await prepareCampaign(page, 'Two voices', 'Our new chairs');
  await button(page, 'Edit: Send time and options').click();
  await page.getByRole('radio', { name: 'A/B test' }).click();
  await page.getByLabel('Subject for variant B').fill('Sit down for a moment');
  await page.getByLabel('Minimum sample per variant').fill('5');
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Save').click();
  await page.getByText('A/B test').first().waitFor();
  await button(page, 'Send now').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Send now' }).click();
  await page.getByText('The winner is not decided yet.').waitFor();

  // A few seconds let the samples leave while the winner is still open, so the mails found next
  // are variant B's share alone.
  await clock().advance(5 * SECOND_MS);
  const readers = mailsOf(company())
    .all()
    .filter(({ subject }) => subject === 'Sit down for a moment');
  await company().store.transaction(() => {
    // Every reader of B clicks and nobody is recorded for A, which leaves no doubt about the
    // winner.
    for (const { id } of readers) recordMailEvent(company(), id, { type: 'clicked' });
  });
  await clock().advance(5 * HOUR_MS);
  await page.getByRole('heading', { name: /Two voices Sent/ }).waitFor();
  await page.getByText('Decided by the chosen metric.').waitFor();
  const winner = page.getByRole('row').filter({ hasText: 'Yes' });
  await winner.getByRole('cell', { name: 'B', exact: true }).waitFor();
  // More letters than B had in its sample means that the remaining recipients got the winning
  // subject.
  expect(lettersAbout('Sit down for a moment').length).toBeGreaterThan(readers.length);
});
