/*
 * Goes through a guest's visit from the link to the goodbye, mostly with the host's page beside it
 * to confirm what the guest's page claims. Links are made over the API with just the settings that
 * a test needs, such as one use or no approval. Requests are then cut in two ways: aborted before
 * they arrive, or carried out with the answer lost. Repeating either kind must not produce a
 * second visit or a second message.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { VisitRules } from '#contracts/visitors/guest-policy.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { messageOf, say } from '#tests/support/areas/chat.ts';
import { inviteGuest } from '#tests/support/areas/guest-links.ts';
import { button, plateOf, seesPeople } from '#tests/support/in-office.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareOffice } from './stage.ts';
import { LAYLA } from './steps.ts';

const { app, url, computer } = prepareOffice();
const GUEST = 'Nora Quist';
const ONCE = { times: 1 };

/**
 * The panel exists only during a visit, so finding it also tells that the guest is in.
 */
const panelOf = (page: Page) => page.getByRole('complementary', { name: 'Your visit' });
const heading = (page: Page, name: string) => page.getByRole('heading', { name }).waitFor();

/**
 * For links that need no approval: a name is enough, and the guest goes straight in.
 */
async function enterWithoutAsking(page: Page, link: string): Promise<void> {
  await page.goto(link);
  await page.getByLabel('Your name').fill(GUEST);
  await button(page, /^Enter$/).click();
}

test('a guest fills in reception, waits, is let in, is heard, chats, reloads and leaves', async () => {
  const [layla, nora] = [await computer('owner'), await computer()];
  // Parsing an empty object fills in the default visit rules, so the test states only what
  // differs: a company field and a single use.
  const request = {
    visitor: VisitRules.parse({}),
    profileFields: ['company' as const],
    maxUses: 1,
  };
  const { link } = await inviteGuest(app().origin, request);
  await Promise.all([layla.goto(url('/sample/studio')), nora.goto(link)]);

  await nora.getByLabel('Your name').fill(GUEST);
  await nora.getByLabel('Company').fill('Quist Design');
  // The address no longer contains the link once it has been opened.
  expect(nora.url()).toBe(url('/visit'));
  // Pressed too early on purpose: without the ticked box, the form has to explain itself and must
  // not use up the link.
  await button(nora, 'Request entry').click();
  await nora.getByText('Accept the privacy notice and the visit terms to continue.').waitFor();
  expect(await accessibilityFaults(nora)).toEqual([]);
  await nora.getByRole('checkbox').click();
  // The link is good for one use, and the answer to that use is lost.
  await loseNextAnswer(nora, '**/live/guest/enter');
  // The page's next look at the visit fails as well, so it cannot recover unnoticed and has to
  // report the failure. Pressing again must then carry on with the visit already begun, since the
  // link has no second use.
  await nora.route('**/live/guest/visit', (route) => route.abort(), ONCE);
  await button(nora, 'Request entry').click();
  await nora.getByText('could not be reached').waitFor();
  await button(nora, 'Request entry').click();
  await nora.getByText(`Your host: ${LAYLA.name}`).waitFor();

  await button(layla, /^Notifications/).click();
  await button(layla, /^Approve$/).click();
  await button(layla, /^Approve$/).waitFor({ state: 'detached' });
  await layla.keyboard.press('Escape');
  await Promise.all([seesPeople(layla, 2), panelOf(nora).getByText('In the office').waitFor()]);
  await panelOf(nora).getByText('120 min').waitFor();

  await button(nora, 'Turn voice on').click();
  await button(nora, 'Join with microphone').click();
  // Checked in the host's page, because only there does it show that the guest's voice has
  // arrived.
  await plateOf(layla, GUEST, 'Speaking').waitFor();
  expect(await accessibilityFaults(nora)).toEqual([]);

  await button(nora, 'Message host').click();
  // Only sending is cut off. Reading goes on, so the failure mark must come from the message
  // itself and not from a chat that is down altogether.
  await nora.route('**/messages', (route) =>
    route.request().method() === 'POST' ? route.abort() : route.continue(),
  );
  await nora.getByLabel('Write a message').fill('I am at the entrance');
  await nora.keyboard.press('Enter');
  await button(nora, /^Not sent/).waitFor();
  // The route has to go before the retry, which would otherwise be aborted too.
  await nora.unroute('**/messages');
  await button(nora, /^Not sent/).click();
  await plateOf(layla, GUEST).click();
  await layla.locator('.velkari-person-actions').getByRole('button', { name: 'Message' }).click();
  await messageOf(layla, 'I am at the entrance').waitFor();
  await say(layla, 'Welcome, Nora');
  await nora.getByText('Welcome, Nora').waitFor();
  // The first attempt was aborted and the second went through, so the guest must see one message
  // and not a failed one beside a sent one.
  expect(await nora.getByText('I am at the entrance').count()).toBe(1);
  // It has arrived: only the answer was lost.
  await loseNextAnswer(nora, '**/messages');
  await nora.getByLabel('Write a message').fill('Thank you');
  await nora.keyboard.press('Enter');
  await button(nora, /^Not sent/).waitFor();
  // Nobody presses the button this time: the page has to find out for itself that the message had
  // arrived, and show it once.
  await button(nora, /^Not sent/).waitFor({ state: 'detached' });
  expect(await nora.getByText('Thank you').count()).toBe(1);
  expect(await accessibilityFaults(nora)).toEqual([]);

  // A reload must lead back into the same visit, although the link is used up, as the last step
  // shows.
  await nora.reload();
  await panelOf(nora).getByRole('button', { name: 'Leave' }).click();
  await Promise.all([heading(nora, 'Your visit has ended'), seesPeople(layla, 1)]);
  await nora.goto(link);
  await nora.getByText('This link has been used as many times as allowed.').waitFor();
});

test('a member’s cookies do nothing for a guest, who is shown out when the link is revoked', async () => {
  const [yusuf, priya] = [await computer('employee'), await computer('support')];
  await priya.goto(url('/sample/studio'));
  const asMember: string[] = [];
  // Listens from before the guest enters, so no early request is missed. The guest's own voice
  // token request has a similar ending, and the organizations part of the path is what marks a
  // member's request.
  yusuf.on('request', (sent) => {
    if (
      /\/(voice\/token|ticket|snapshot)$/.test(sent.url()) &&
      sent.url().includes('/organizations/')
    ) {
      asMember.push(sent.url());
    }
  });
  const { guests, id, link } = await inviteGuest(app().origin, { approvalRequired: false });
  await enterWithoutAsking(yusuf, link);
  await button(yusuf, 'Turn voice on').click();
  // The wait is set up before the press, so a quick answer is not missed. It also proves that the
  // token came by the visitor's path.
  await Promise.all([
    yusuf.waitForResponse('**/communications/visit/voice/token'),
    button(yusuf, 'Join with microphone').click(),
  ]);
  await seesPeople(yusuf, 2);
  await button(yusuf, /^See who is here/).click();
  const colleague = yusuf.getByRole('dialog').getByRole('listitem').filter({ hasText: 'Priya' });
  await colleague.getByRole('button', { name: 'Go to' }).waitFor();
  // Only the host may be written to.
  await colleague.getByRole('button', { name: 'Message' }).waitFor({ state: 'detached' });
  await yusuf.keyboard.press('Escape');

  // Revoking ends the visit that is going on, and not only later uses of the link.
  await guests.revoke(id);
  await heading(yusuf, 'Your visit has ended');
  expect(asMember).toEqual([]);
  await yusuf.goto(link);
  await yusuf.getByText('This visit link is invalid, expired or revoked.').waitFor();
});

test('a visit warns of its end and then says goodbye', async () => {
  const nora = await computer();
  const { link } = await inviteGuest(app().origin, { approvalRequired: false, expiresInHours: 2 });
  // Replaces the browser's clock and therefore comes before the page is opened. Only the guest's
  // page is moved forward; the service's clock stays as it is.
  await nora.clock.install();
  await enterWithoutAsking(nora, link);
  await panelOf(nora).getByText('120 min').waitFor();
  // 116 of the 120 minutes are over, which leaves 4 and brings the warning for less than 5. Five
  // more minutes make 121, past the end.
  await nora.clock.fastForward('01:56:00');
  await nora.getByText('Your visit ends in less than 5 minutes.').waitFor();
  await nora.clock.fastForward('05:00');
  await heading(nora, 'Your visit time has ended. Thank you for visiting.');
});

test('a guest who is turned away for now finds the filled form when trying again', async () => {
  const nora = await computer();
  const { guests, link } = await inviteGuest(app().origin, {
    visitor: VisitRules.parse({}),
    profileFields: ['company'],
  });
  await nora.goto(link);
  await nora.getByLabel('Your name').fill(GUEST);
  await nora.getByLabel('Company').fill('Quist Design');
  await nora.getByRole('checkbox').click();
  // Visits are switched off between filling in the form and sending it, so the refusal meets a
  // form that is already complete.
  await guests.setPolicy(false);
  await button(nora, 'Request entry').click();
  await nora.getByText('Visits are not available for this company right now.').waitFor();
  expect(await accessibilityFaults(nora)).toEqual([]);
  await guests.setPolicy(true);
  await button(nora, 'Try again').click();
  // Checked before sending again: what was typed must come back with the form. This link does ask
  // for approval, so the second attempt ends at reception and not in the office.
  expect(await nora.getByLabel('Company').inputValue()).toBe('Quist Design');
  await button(nora, 'Request entry').click();
  await heading(nora, 'Waiting at reception');
});
