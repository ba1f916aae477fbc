/*
 * Shoots the public office from two sides at once, with a signed-in member and an outside visitor
 * in the same studio. The studio is opened and its event started once, before the two looks are
 * drawn. In each look the member goes in first, the visitor comes through the door and walks to
 * the staff desk and then to the AI desk, and the cards that appear are shot on the page
 * concerned.
 */
import { join } from 'node:path';
import type { Browser, Page } from 'playwright';
import {
  AT_AI_DESK,
  AT_STAFF_DESK,
  openStudioToPublic,
  startStudioEvent,
} from '#service/areas/public-office/testing/public-studio.ts';
import { sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';
import { IN_OFFICE, MODEST, paceFrames, walk } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const WIDE = { width: 1280, height: 800 };
/** The office does not open on a phone. */
const NARROW_OFFICE = { width: 520, height: 800 };

/**
 * `door` and `office` are screen sizes for the two parts of the visit; whatever else stands here
 * is passed on as page options.
 */
const LOOKS = {
  'en-light': { door: WIDE, office: WIDE },
  'ar-dark-narrow': {
    door: { width: 390, height: 844 },
    office: NARROW_OFFICE,
    language: 'ar',
    theme: 'dark',
  },
} as const;

/** The door, and the cards of a visitor and a member. The office behind them is left undrawn. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const company = sampleCompanyOf(app);
  const days = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;
  // All seven days from 00:00 to 23:59, so that the door is open whatever the day on which the
  // pictures are drawn.
  const windows = [{ days: [...days], start: '00:00', end: '23:59' }];
  await openStudioToPublic(company, { hours: { timezone: 'Asia/Dubai', windows } });
  await startStudioEvent(company, { roomIds: [], floorIds: ['ground'] });

  // Taking the two sizes out leaves only language and theme in `options`: an empty object for
  // `en-light`, which keeps the defaults.
  for (const [look, { door, office, ...options }] of Object.entries(LOOKS)) {
    const shoot = (page: Page, screen: string) =>
      page.screenshot({ path: join(folder, `${screen}-${look}.png`), animations: 'disabled' });
    const member = await open(browser, { ...options, viewport: office });
    await signInAs(member, app.origin, 'support');
    await member.goto(`${app.origin}/sample/studio`);
    const visitor = await open(browser, { ...options, viewport: door });
    await visitor.goto(`${app.origin}/visit/sample`);
    await visitor.fill('[name=name]', 'Nora Quist');
    await visitor.getByRole('checkbox').click();
    await shoot(visitor, 'door');

    // Must come before the form is sent, since the office would not open at the door's 390 pixels.
    await visitor.setViewportSize(office);
    // The member has to be in the office before the visitor arrives, so that someone is there to
    // receive the request. Attached is enough, as the label may be hidden at this width.
    await member.locator('.velkari-place').waitFor({ state: 'attached' });
    await visitor.locator('[type=submit]').click();
    await visitor.locator('.office-card').waitFor();
    // Standing at the staff desk is what raises the request on the member's page, awaited next.
    await walk(visitor, 'west', AT_STAFF_DESK[0]);
    await member.locator('[data-kind=request]').waitFor();
    // Both pages are shot at the same moment, while the request is still open on either side.
    await Promise.all([shoot(member, 'request'), shoot(visitor, 'desk-and-event')]);
    await visitor.locator('.office-card').last().locator('.vk-icon-btn').click();
    await walk(visitor, 'west', AT_AI_DESK[0]);
    await visitor.locator('[data-kind=ai]').waitFor();
    await shoot(visitor, 'ai-desk');
    await visitor.locator('[data-kind=ai] [title]').click();
    // The written chat runs in its own frame, so its first article is looked for in there.
    await visitor.frameLocator('.office-chat iframe').locator('article').waitFor();
    await shoot(visitor, 'written-chat');
    for (const page of [member, visitor]) {
      // Leaving for a blank page unloads the office before its context is closed, so neither
      // person is left standing there when the next look begins.
      await page.goto('about:blank');
      await page.context().close();
    }
  }
}

async function open(browser: Browser, options: PageOptions): Promise<Page> {
  const page = await openPage(browser, { ...options, preferences: MODEST });
  // Added before any address is loaded, as init scripts do not reach a page that is already open.
  await page.addInitScript(skipDrawing);
  await page.addInitScript(paceFrames, IN_OFFICE);
  return page;
}
