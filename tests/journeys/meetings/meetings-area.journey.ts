/*
 * Walks through the meetings pages as people of different roles, from following a link to
 * settings, recordings, support sessions and small chats. The tests act on the page, but also
 * reach behind it: they write to the store, call the service as another person and move its clock,
 * so that the page meets changes it did not make. Where the order of events matters, single
 * requests are held, answered or broken off on their way. Waits that look for a response, download
 * or failure are set up before the press that causes it.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { DAY_MS } from '#contracts/durations.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { meetingPolicyOf, saveMeetingPolicy } from '#service/areas/meetings/meeting-policy.ts';
import { STEP_MS } from '#service/areas/meetings/recordings/recordings.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock, company } = prepareVisits({ strictness: 'specified' });

const MEETINGS = '/app/sample/meetings';

const panelOf = (page: Page) => page.locator('.communications-shell');
/**
 * Read anew from the service at each call, so it shows what was really saved and not what the page
 * believes.
 */
const policy = () => meetingPolicyOf(company());

async function visit(as: string, path: string): Promise<Page> {
  const page = await newVisitor({ as });
  // Set before the page loads, so it holds from the first drawing.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto(url(path));
  return page;
}

test('a link opens its meeting, whose transcript a participant reads but cannot delete', async () => {
  const page = await visit('finance', `${MEETINGS}?meeting=${sampleId('meeting budget')}&a=1`);
  // The meeting is taken out of the address once it has been opened, while a parameter that has
  // nothing to do with it stays.
  await expectAddress(page, `${MEETINGS}?a=1`);
  await button(panelOf(page), 'Read').click();
  await page.getByText(/^2\.4 · .+: Let us start/).waitFor();
  // Counting does not wait, so the transcript has to be there first: an empty panel would have no
  // such buttons either.
  expect(
    await panelOf(page)
      .getByRole('button', { name: /Delete|recording/ })
      .count(),
  ).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`${MEETINGS}?meeting=nonsense`));
  await page
    .getByRole('region', { name: 'Upcoming meetings' })
    .getByText('Weekly studio')
    .waitFor();
  // A meeting that cannot be found leaves the list usable and the address as it was.
  await expectAddress(page, `${MEETINGS}?meeting=nonsense`);
  await page.goto(url(`${MEETINGS}/settings/recording`));
  await page.locator('[data-state="not-permitted"]').waitFor();
});

test('the policy saves change by change, keeps a colleague’s, and survives a cut line', async () => {
  const page = await visit('owner', `${MEETINGS}/settings/settings`);
  const most = page.getByLabel('Maximum number of participants');
  // Leaving the field is what saves it, so filling alone sends nothing.
  const enter = (text: string) => most.fill(text).then(() => most.blur());
  /** Until the page shows what its save has made. */
  const saved = () =>
    page.waitForResponse('**/policy').then(() => page.waitForResponse('**/status'));
  const posts: unknown[] = [];
  page.on(
    'request',
    (request) => request.url().endsWith('/policy') && posts.push(request.postDataJSON()),
  );
  // None of these four may be posted: `posts` is later compared whole and holds one entry, the one
  // for 30.
  for (const text of ['101', '1', '2.5', '25']) await enter(text);
  // A colleague's change, made after the page was loaded. The page's next save has to carry it
  // along and not put the old value back.
  service().store.transaction(() =>
    saveMeetingPolicy(company(), { ...policy(), guestUpload: true }),
  );
  await most.fill('30');
  // The Tab key moves on as a person would, and the next field must still have the focus after the
  // save.
  await page.keyboard.press('Tab');
  await page.getByText('Saved').waitFor();
  await page.getByLabel('Days to keep').and(page.locator(':focus')).waitFor();
  expect(posts).toMatchObject([{ maxParticipants: 30, guestUpload: true }]);
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.context().setOffline(true);
  await enter('40');
  await page.getByRole('alert').first().waitFor();
  await page.context().setOffline(false);
  // Called before the field is left, because it sees just the responses that come after the call:
  // first the one to the save, then the status the page reads again.
  const onlineAgain = saved();
  // The field still holds the 40 that could not be sent, so entering and leaving it without an
  // edit tries again.
  await most.focus();
  await most.blur();
  await onlineAgain;
  expect(policy().maxParticipants).toBe(40);
  // The page shows 40 while the store now has 50. Saving another setting must bring the 50 into
  // the field and not write the 40 back.
  await service().store.transaction(() =>
    saveMeetingPolicy(company(), { ...policy(), maxParticipants: 50 }),
  );
  const overFifty = saved();
  await page.getByLabel('Allow cameras').click();
  await overFifty;
  await expect.poll(() => most.inputValue()).toBe('50');
  // Now both sides change the same setting: the page goes from 50 to 55 while the store already
  // has 60. The 60 stands, and an alert says so.
  await service().store.transaction(() =>
    saveMeetingPolicy(company(), { ...policy(), maxParticipants: 60 }),
  );
  await enter('55');
  await page.getByRole('alert').getByText('What stands here now was saved there.').waitFor();
  await expect.poll(() => most.inputValue()).toBe('60');

  const twenty = saved();
  await enter('20');
  // Typed while the save of 20 may still be under way. Its answer must leave the unfinished 3
  // alone, so that the 5 typed next makes 35.
  await most.fill('3');
  await twenty;
  await most.pressSequentially('5');
  // The press leaves the field, whose own save must not swallow it.
  await page.getByLabel('Allow cameras').click();
  // Both changes have to arrive: the 35 from leaving the field, and the cameras, which the earlier
  // press had switched and this one switches back.
  await expect.poll(policy).toMatchObject({ maxParticipants: 35, video: true });

  // The count is answered here, so no old recordings are needed for the page to ask before it
  // shortens the days to 1. Cancelling has to bring the former number back.
  await page.route('**/policy/older?*', (route) => route.fulfill({ json: { count: 3 } }));
  const days = page.getByLabel('Days to keep');
  const kept = await days.inputValue();
  await days.fill('1');
  await days.blur();
  await button(page, 'Cancel').click();
  await expect.poll(() => days.inputValue()).toBe(kept);
});

test('a host allows recording, records a meeting, downloads it and deletes it', async () => {
  const page = await visit('owner', `${MEETINGS}/settings/recording`);
  await page.getByRole('combobox', { name: 'Recording meetings' }).selectOption('host_only');
  // Going to the next page before this shows could break off the save, and recording would not be
  // allowed there.
  await page.getByText('Saved').waitFor();
  await page.goto(url(MEETINGS));
  await button(page.getByRole('listitem').filter({ hasText: 'lighting review' }), 'Join').click();
  const panel = panelOf(page);
  await panel
    .getByRole('button', { name: /^(Join|Start)/ })
    .first()
    .click();
  await panel.getByRole('button', { name: /^Recordings/ }).click();
  await button(panel, 'Start recording').click();
  await button(panel, 'Stop recording').click();
  await panel.getByText('Processing').waitFor();
  // The recording stays in processing until the service's clock moves on by a step; waiting in
  // real time would not finish it.
  await clock().advance(STEP_MS);

  const download = page.waitForEvent('download');
  await panel.getByRole('link', { name: 'Download' }).click();
  expect((await download).suggestedFilename()).toMatch(/^Recording .+\.wav$/);
  expect(await button(panel, 'Transcribe').isDisabled()).toBe(true);
  await button(panel, 'Delete recording').click();
  // The dialog's button has the same name as the one that opened it, so it is looked for inside
  // the dialog.
  await button(page.getByRole('dialog'), 'Delete recording').click();
  await panel.getByRole('link', { name: 'Download' }).waitFor({ state: 'detached' });

  // A recording has to be running when the guest arrives, or there would be nothing to stop.
  await button(panel, 'Start recording').click();
  const call = (await clientOf(url(), 'owner')).calls<MeetingCalls>();
  const meetings = await call('GET communications/meetings')();
  const { id = '' } = meetings.find(({ title }) => title.includes('lighting review')) ?? {};
  const { token } = await call('POST communications/meetings/:id/guests')(id);
  const guest = new TestClient({ origin: url(), fetch });
  guest.headers.set('Authorization', `Bearer ${token}`);
  const join = () => guest.post('communications/guest/meeting/join', { name: 'Vera' });
  // The first join just asks to be let in, and the host is warned. After the host admits her she
  // has to join again, and that second call brings her in and stops the recording.
  await join();
  await panel.getByText('Letting in somebody from outside stops the recording.').waitFor();
  await button(panel, 'Admit').click();
  await panel.getByText('Vera').first().waitFor({ state: 'detached' });
  // With the panel minimised, the notice has to show on the page outside it, and then once more
  // inside after the return.
  await button(panel, 'Minimise').click();
  await join();
  const stopped = page.getByText('The recording has stopped, because');
  await stopped.waitFor();
  await button(page, 'Back to the meeting').click();
  await panel.getByText('The recording has stopped, because').waitFor();
  // Its refusal comes once the recordings are closed.
  await page.route('**/recordings', async (route) => {
    // This region appears when the host opens People below, so the request is held until then and
    // its refusal must still be seen there.
    await panel.getByRole('region', { name: 'People' }).waitFor();
    await route.fallback();
  });
  await panel.getByRole('button', { name: /^Recordings/ }).click();
  await button(panel, 'Start recording').click();
  await panel.getByRole('button', { name: /^People/ }).click();
  await panel.getByText('Recording needs the consent').waitFor();
  await page.unroute('**/recordings');
  // With the guest gone, recording can start again, and that takes the old notice away.
  await guest.post('communications/guest/meeting/action', { action: 'leave' });
  await panel.getByRole('button', { name: /^Recordings/ }).click();
  await button(panel, 'Start recording').click();
  await stopped.waitFor({ state: 'detached' });
});

test('in the office an agent opens one support session, though its link fails at first', async () => {
  const page = await newVisitor({ as: 'support' });
  const sheet = await openInSheet(page, url(), 'meetings/settings/meetings');
  await sheet.getByRole('cell', { name: 'Weekly studio meeting' }).waitFor();
  await sheet.getByRole('link', { name: 'Back' }).click();
  await button(page, 'Start or plan a meeting').click();
  const panel = panelOf(page);
  await panel.getByRole('tab', { name: 'Support' }).click();
  // The session itself is opened, but the request for its link fails.
  await page.route('**/guests', (route) => route.abort());
  await button(panel, 'Open a support session').click();
  await panel.locator('[data-code="NETWORK"]').waitFor();
  await page.unroute('**/guests');
  // The second press has to go on with the session that is already open. The list at the end
  // proves it: a second session would add a row.
  await button(panel, 'Open a support session').click();
  expect(await panel.getByLabel('Link for the customer').inputValue()).toContain('#invite=');
  await button(panel, 'End session').click();
  await button(page.getByRole('dialog'), 'End session').click();
  await expect
    .poll(() => panel.locator('.cm-tab-rows li').allTextContents())
    .toEqual(['Customer support · Ended']);
});

test('the panel’s small chat makes a group, writes into it and offers only newcomers', async () => {
  const page = await visit('sales', `/meetings?org=${SAMPLE_COMPANY_ID}`);
  const panel = panelOf(page);
  await page.getByLabel('Email').fill(samplePerson('sales').email);
  await page.getByLabel('Password').fill(SAMPLE_PASSWORD);
  await page.keyboard.press('Enter');
  await panel.getByRole('tab', { name: 'Chats' }).click();
  await button(panel, 'New group').click();
  await panel.getByLabel('Name of the group').fill('Tender');
  const first = panel.getByRole('checkbox').first();
  // Whoever comes first is taken, and the name is kept to check later that this person is not
  // offered again.
  const name = (await first.getAttribute('aria-label')) ?? '';
  await first.click();
  await button(panel, 'Create group').click();

  // Blanks alone are no message.
  await panel.getByLabel('Write a message').fill('  ');
  expect(await button(panel, 'Send').isDisabled()).toBe(true);
  await panel.getByLabel('Write a message').fill(' Friday? ');
  await button(panel, 'Send').click();
  // A message is marked as pending until it is sent, so this waits for the one that has arrived.
  await panel.locator('[data-mine]:not([data-pending])').getByText('Friday?').waitFor();
  await button(panel, 'Add people').click();
  // Waits for the list to be filled; before that, the count of zero below would prove nothing.
  await panel.getByRole('checkbox').first().waitFor();
  expect(await panel.getByRole('checkbox', { name }).count()).toBe(0);
  await panel.getByText('Nobody can be taken out again.').waitFor();
});

test('a meeting that was cancelled says so alone, also when the answer comes to nothing', async () => {
  const call = (await clientOf(url(), 'owner')).calls<MeetingCalls>();
  // A day after the service's clock, which need not agree with the real one.
  const startsAt = new Date(clock().now() + DAY_MS).toISOString();
  const { id } = await call('POST communications/meetings')({ title: 'Off', startsAt });
  const page = await visit('owner', `${MEETINGS}?meeting=${id}`);
  await page.route('**/action', async (route) => {
    // The service does cancel the meeting, but its answer is held until the page has heard of it
    // in another way, and is then broken off. The page sees a failed request for something that
    // succeeded.
    await route.fetch();
    await page.getByText('This meeting was cancelled.').waitFor();
    await route.abort();
  });
  const lost = page.waitForEvent('requestfailed');
  await button(panelOf(page), 'Cancel the meeting').click();
  await button(page.getByRole('dialog'), 'Cancel the meeting').click();
  await lost;
  // That no error appears cannot be waited for, so the page gets 200 ms in which it could have
  // drawn one.
  await page.evaluate(() => new Promise((drawn) => setTimeout(drawn, 200)));
  expect(await panelOf(page).getByText('No connection').count()).toBe(0);
  const row = page.getByRole('region', { name: 'Recent meetings' }).getByRole('listitem');
  await row.filter({ hasText: 'Off' }).getByText('Cancelled').waitFor();
});
