/*
 * Plays a guest's whole visit in a real app and browser and shoots it in two looks: English, light
 * and wide, and Arabic, dark and narrow. Each look gets a page of its own, which first visits an
 * event form and a meeting-only form and then makes one full visit. `showVisit` plays both sides:
 * the guest acts on the page, while the host's approval goes through the object that came with the
 * invitation.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { VisitRules } from '#contracts/visitors/guest-policy.ts';
import { VISITOR_PROFILE_FIELDS } from '#contracts/visitors/vocabulary.ts';
import { startApp } from '#tests/support/app.ts';
import { inviteGuest } from '#tests/support/areas/guest-links.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';
import { IN_OFFICE, MODEST, paceFrames } from '#tests/support/in-office.ts';
import type { Shoot } from '#tests/support/screens.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const PHONE = { width: 390, height: 844 };
/** The office does not open on a phone. */
const NARROW_OFFICE = { width: 520, height: 800 };

/**
 * The key ends up in the file name, so `waiting` gives `waiting-en-light.png` and
 * `waiting-ar-dark-narrow.png`.
 */
const LOOKS: Record<string, PageOptions> = {
  'en-light': { viewport: { width: 1280, height: 800 } },
  'ar-dark-narrow': { viewport: PHONE, language: 'ar', theme: 'dark' },
};

/**
 * The dates lie far ahead so that the event stays in the future whenever the pictures are drawn.
 */
const EVENT = {
  name: 'Open house',
  visibility: 'public',
  startsAt: '2099-03-04T09:00:00Z',
  endsAt: '2099-03-04T12:00:00Z',
};

/** A guest's screens, from reception to the goodbye. The office behind them is left undrawn. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  // Declared after the app and so disposed of first: the browser is gone before the server it
  // talks to stops, even when a step fails.
  await using browser = await launchBrowser();
  for (const [look, options] of Object.entries(LOOKS)) {
    const page = await openPage(browser, { ...options, preferences: MODEST });
    // Init scripts take effect from the next navigation, so both must be added before the first
    // `goto`.
    await page.addInitScript(skipDrawing);
    await page.addInitScript(paceFrames, IN_OFFICE);
    const shoot: Shoot = (screen) =>
      page.screenshot({
        path: join(folder, `${screen}-${look}.png`),
        animations: 'disabled',
        fullPage: true,
      });
    await showOtherEntrances(page, app.origin, shoot);
    await showVisit(page, app.origin, shoot);
    // Closing the context drops the page with its storage and routes, so no guest session lingers
    // while the next look is drawn.
    await page.context().close();
  }
}

async function showOtherEntrances(page: Page, origin: string, shoot: Shoot): Promise<void> {
  const entrance = { event: EVENT, profileFields: [], registrationFields: ['email'] };
  const json = { organizationName: 'Sample Company', entrance };
  // Only one request is answered with the made-up event. After that the route lets go, and the
  // second invitation below gets the app's own reply.
  await page.route('**/live/guest/world', (route) => route.fulfill({ json }), { times: 1 });
  await page.goto((await inviteGuest(origin)).link);
  await page.locator('[name=email]').waitFor();
  await shoot('event-registration');

  await page.goto((await inviteGuest(origin, { preset: 'meeting_only' })).link);
  await page.locator('select').waitFor();
  await page.locator('[name=name]').fill('Nora Quist');
  await shoot('plain-form');
  await page.keyboard.press('Enter');
  // The form leaving the page shows that the submission went through; a shot right after Enter
  // could still catch it.
  await page.locator('form').waitFor({ state: 'detached' });
  await shoot('meeting-only');
}

async function showVisit(page: Page, origin: string, shoot: Shoot): Promise<void> {
  // Parsing an empty object fills in the default rules, and asking for all the profile fields
  // makes the reception form as long as it can be.
  const request = { visitor: VisitRules.parse({}), profileFields: [...VISITOR_PROFILE_FIELDS] };
  const { guests, link } = await inviteGuest(origin, request);
  await page.goto(link);
  const told = {
    name: 'Nora Quist',
    email: 'nora@quist.example',
    company: 'Quist Design',
    jobTitle: 'Architect',
    phone: '+971 50 555 0142',
  };
  // The keys are the names of the inputs, so a key without a matching field would stop the walk
  // with a timeout.
  for (const [name, value] of Object.entries(told)) await page.fill(`[name=${name}]`, value);
  await page.getByRole('checkbox').click();
  await shoot('reception');
  await page.locator('[type=submit]').click();
  await page.locator('.visit-waiting').waitFor();
  await shoot('waiting');

  // Worked out before the resize, because afterwards the width is 520 and no longer the phone's
  // 390.
  const isPhone = page.viewportSize()?.width === PHONE.width;
  if (isPhone) await page.setViewportSize(NARROW_OFFICE);
  // The visit exists only once the guest has sent the form, which is why the waiting screen is
  // awaited above.
  const [waiting] = await guests.visits('requested');
  await guests.decide(waiting?.id ?? '', true);
  await page.locator('.velkari-voice-invite').waitFor();
  // The invitation to talk can appear while the loading cover is still up, so its removal is
  // awaited as well.
  await page.locator('.velkari-loading').waitFor({ state: 'detached' });
  await shoot('arrived');
  if (isPhone) await page.locator('.visit-panel header button').click();
  await page.locator('.visit-host .vk-dot').waitFor();
  await shoot('panel');
  await page.locator('.visit-panel .vk-btn-secondary').click();
  await page.locator('.visit-chat input').fill('Hello, I am at the entrance.');
  await page.keyboard.press('Enter');
  await shoot('chat');
  await page.locator('.velkari-exit button').click();
  await page.locator('.app-entry').waitFor();
  await shoot('goodbye');
}
