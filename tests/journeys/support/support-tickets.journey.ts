/*
 * Follows tickets and website visitors through the desk, with the browser on one side and the
 * service on the other. Tests write to the store in transactions, or call the service as a
 * colleague, and then wait for the open page to show it. The service's clock is moved by hand, so
 * response targets run out without any real waiting. Expected figures are worked out from the same
 * records that the pages are drawn from.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { visitorArrives, visitorLeaves } from '#service/areas/support/customer/customer-visits.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { businessHoursOf } from '#service/areas/support/setup-records.ts';
import { openTicket } from '#service/areas/support/tickets.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { customerWrites, deskOf } from '#tests/support/areas/support-desk.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, clock, service } = prepareVisits({ strictness: 'specified' });

/**
 * Buttons and fields take the last match, as a name can occur both in the page and in the dialog
 * or drawer over it, and Playwright refuses to act on two. Rows are not narrowed, so acting on a
 * row also shows that there is just one.
 */
const controlsOf = (page: Page) => ({
  press: (name: string) => page.getByRole('button', { name, exact: true }).last().click(),
  field: (name: string) => page.getByRole('textbox', { name }).last(),
  row: (name: string) => page.getByRole('row', { name }),
});

async function open(path: string) {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`/app/sample/support/${path}`));
  return { page, ...controlsOf(page) };
}

test('a ticket is made once despite a lost answer, edited, merged, and refuses a bulk change', async () => {
  const { page, press, field, row } = await open('tickets?status=all&new=1');
  await field('Subject').fill('Loose handle');
  await loseNextAnswer(page, '**/support/tickets');
  await press('Create ticket');
  await page.locator('.app-dialog .app-inline-error').waitFor();
  // The first press may have made the ticket already. A duplicate would show up below, where
  // ticking the row “Loose handle” fails if two rows match.
  await press('Create ticket');
  await press('Loose handle');
  // Escape must leave the ticket itself open, because its tag field is used next.
  await page.keyboard.press('Escape');
  await field('Add a tag').fill('#VIP');
  await press('Add');
  // The tag is stored without its hash sign and in lower case: “#VIP” becomes “vip”. The page
  // wraps it in direction marks, so the expected text has to be wrapped the same way.
  await page.getByText(`Tags: ${isolateText('vip')}`).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await press('Merge into another ticket');
  await field('Ticket number').fill('#1000');
  await press('Find');
  await press('Merge');
  await page.getByText('merged into this ticket:').waitFor();
  await page.keyboard.press('Escape');
  await row('Loose handle').getByRole('checkbox').check();
  // Closing the ticket leaves the filter in the address, but `new=1` is gone, so the form for a
  // new ticket is not asked for again.
  expect(new URL(page.url()).search).toBe('?status=all');
  await row('cracked mirror').getByRole('checkbox').check();
  // Two tickets are selected. The merged one refuses the change and stays selected, while the
  // other is resolved all the same: one refusal does not undo the rest.
  await press('Resolve');
  await page.getByText('This status change is not possible').waitFor();
  await page.getByText('1 selected').waitFor();
  await row('cracked mirror').getByText('Resolved').waitFor();

  // Listening starts before the click, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('link', { name: 'Export CSV' }).click();
  expect((await download).suggestedFilename()).toMatch(/^tickets-.*\.csv$/);
});

test('a colleague’s newer subject is not replaced unseen', async () => {
  // The version is kept because the colleague's change below has to name the one it builds on.
  const { id, version } = await service().store.transaction(() =>
    openTicket(deskOf(service()), { subject: 'Squeaking door', channelType: 'manual' }),
  );
  const { page, press, field } = await open(`tickets/${id}`);
  await press('Squeaking door');
  await field('Subject').fill('Door');
  const colleague = (await clientOf(url(), 'manager')).calls<TicketCalls>();
  await colleague('PATCH support/tickets/:id')(id, { version, subject: 'Door and window' });
  // The row lies under the open ticket and may be hidden from assistive technology, hence
  // `includeHidden`. Waiting for it means that the page has the newer subject before Save is
  // pressed, and must still not overwrite it silently.
  await page.getByRole('row', { name: 'Door and window', includeHidden: true }).waitFor();
  await press('Save');
  await page.getByText(/Someone changed this ticket meanwhile.*Door and window/).waitFor();
  // Pressed again after the newer subject was shown, Save does replace it. The anchored pattern
  // tells “Door” from “Door and window”, and focus has to return to the subject.
  await press('Save');
  await page.locator('.sup-subject-button:focus', { hasText: /^Door$/ }).waitFor();
});

test('a long list keeps its loaded pages through a live change', async () => {
  const add = (count: number) =>
    service().store.transaction(() => {
      for (let made = 0; made < count; made++)
        openTicket(deskOf(service()), { subject: 'Hinge', channelType: 'manual' });
    });
  // More than the first page holds, so “Load more” is needed to reach 60.
  await add(60);
  const { page, press } = await open('tickets?q=hinge');
  await press('Load more');
  await page.getByText('60 shown').waitFor();
  // If the live change made the list start over, it would fall back to its first page instead of
  // showing 61.
  await add(1);
  await page.getByText('61 shown').waitFor();
});

test('a visitor raises the banner, is written to, and leaves', async () => {
  const { page, field } = await open('visitors');
  await page.getByRole('combobox', { name: 'Alert me' }).selectOption('new');
  // Leaves the page only once the choice is in place and the box enabled. An option in a closed
  // list does not count as visible, so `attached` is awaited.
  await page.locator('select:enabled option[value=new]:checked').waitFor({ state: 'attached' });
  await page.locator('a[href$="/support/analytics"]:visible').click();
  await page.getByText('Who answered').waitFor();
  // An arrival is not repeated for a stream that is still opening, so they come until one is heard.
  const banner = page.getByText('New visitor from Oman');
  // Every call brings a different browser, thanks to the random handle, and reports at once
  // whether the banner is up. It does not wait, as the poll below repeats it each second.
  async function arrive(): Promise<boolean> {
    await service().store.transaction(() =>
      visitorArrives(deskOf(service()), {
        widgetId: supportId('widget website'),
        from: { handle: `browser-${crypto.randomUUID()}` },
        country: 'OM',
        page: { url: 'https://www.sample.example/prices', title: 'Prices' },
      }),
    );
    return banner.isVisible();
  }
  await expect.poll(arrive, { interval: 1000 }).toBe(true);
  await banner.click();
  await page.waitForURL(/support\/visitors\//);
  // Several visitors may have arrived by now, so the address tells which one the banner opened.
  const visitId = new URL(page.url()).pathname.split('/').at(-1) ?? '';
  await field('Write to this visitor').fill('May I help with the prices?');
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.keyboard.press('Control+Enter');
  await page.waitForURL(/support\/inbox\//);
  await page.goBack();
  await field('Write to this visitor').waitFor();
  await service().store.transaction(() => visitorLeaves(deskOf(service()), visitId));
  await page.getByText('so a message cannot reach them now').waitFor();
});

test('in the office, a ticket goes at risk and breaches by the clock', async () => {
  const page = await newVisitor({ as: 'owner' });
  await customerWrites(service(), 'Dana', 'My chair wobbles');
  await openInSheet(page, url(), 'support/tickets?q=wobbles');
  const row = controlsOf(page).row('wobbles');
  await row.getByText('On track').waitFor();
  await clock().advance(50 * MINUTE_MS);
  await row.getByText('At risk').waitFor();
  // 50 and 11 minutes make 61: the target is still open at the first stop and missed at the
  // second.
  await clock().advance(11 * MINUTE_MS);
  await row.getByText('Breached').click();
  await page.getByText('first response missed the SLA').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('.app-drawer').waitFor({ state: 'detached' });
  await row.waitFor();
});

test('a target in business hours waits for them, and the analytics agree with the tickets', async () => {
  const desk = deskOf(service());
  // Closed for some days, whichever day the journey runs on.
  const closedDates = [0, 1, 2, 3].map((days) => timestamp(clock(), days * DAY_MS).slice(0, 10));
  // Today and the next three dates are closed. They are set before the customer writes, so that
  // the ticket's due time already takes them into account.
  businessHoursOf(desk).update(supportId('hours studio'), { closedDates });
  const conversationId = await customerWrites(service(), 'Bilal', 'A refund, please');
  const { page, row } = await open('tickets?q=refund');
  await clock().advance(5 * HOUR_MS);
  await row('A refund').getByText('On track').waitFor();
  const [ticket] = ticketsOf(desk).where({ conversationId });
  // The due time depends on the day of the run, so the clock moves by exactly what is left until
  // then and not by a fixed amount.
  await clock().advance(Date.parse(ticket?.sla.firstResponseDueAt ?? '') - clock().now());
  await row('A refund').getByText('Breached').waitFor();

  await page.locator('a[href$="/support/analytics"]:visible').click();
  const tickets = ticketsOf(desk)
    .all()
    .filter((one) => !isFinished(one));
  // Skips a figure that is still loading, so the text read is the final one.
  const figure = (label: string) =>
    page.locator('.app-stat:not(.app-stat-loading)', { hasText: label }).first().innerText();
  // The word boundaries keep a count of 2 from being found within 12.
  expect(await figure('Open tickets')).toMatch(new RegExp(`\\b${tickets.length}\\b`));
  expect(await figure('Unassigned')).toMatch(
    new RegExp(`\\b${tickets.filter(({ assignee }) => !assignee).length}\\b`),
  );
});
