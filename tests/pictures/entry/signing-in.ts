/*
 * Photographs the pages around signing in, some of the administration and the messages of the
 * desktop app, in four looks. One page per look goes through drawScreens in a fixed order:
 * signed-out addresses first, then the sign-in and the pages behind it, and the pretended desktop
 * last. The keys of the tables become the first part of the file names.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import type { DesktopEvent } from '#contracts/desktop/desktop.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { pretendDesktop } from '#tests/support/desktop/fake-desktop-page.ts';
import { mailedLink, signInAs } from '#tests/support/sign-in.ts';

const WIDE = { width: 1280, height: 800 };
const NARROW = { width: 390, height: 800 };
const LOOKS = {
  'en-light-wide': { language: 'en', theme: 'light', viewport: WIDE },
  'ar-dark-wide': { language: 'ar', theme: 'dark', viewport: WIDE },
  'en-dark-narrow': { language: 'en', theme: 'dark', viewport: NARROW },
  'ar-light-narrow': { language: 'ar', theme: 'light', viewport: NARROW },
} as const;

/**
 * Shared by both update states below; 42 transferred of 100 agrees with the percent.
 */
const offer = {
  version: '1.4.0',
  notes: 'Faster start.',
  percent: 42,
  transferred: 42,
  total: 100,
};
/**
 * What both offered screens have in common. The table adds the id and the name, such as screen:1
 * and Screen 1.
 */
const source = { kind: 'screen', thumbnail: '', appIcon: null, displayId: null } as const;
/**
 * The events of one entry are emitted together, so toasts shows the update and the waiting sign-in
 * at once.
 */
const DESKTOP_SCREENS: Record<string, DesktopEvent[]> = {
  toasts: [
    { type: 'update', state: { status: 'available', mandatory: false, ...offer } },
    { type: 'google-sign-in', status: 'waiting' },
  ],
  share: [
    {
      type: 'screen-share-request',
      requestId: 'r',
      audio: true,
      sources: [1, 2].map((n) => ({ id: `screen:${n}`, name: `Screen ${n}`, ...source })),
    },
  ],
  update: [{ type: 'update', state: { status: 'downloading', mandatory: true, ...offer } }],
};

export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  for (const [name, look] of Object.entries(LOOKS)) {
    const page = await openPage(browser, look);
    await drawScreens(page, app.origin, (screen) => join(folder, `${screen}-${name}.png`));
    await page.context().close();
  }
}

async function drawScreens(page: Page, origin: string, fileOf: (screen: string) => string) {
  // Resolving against the origin completes a bare path and leaves a full address as it is.
  const visit = (address: string) =>
    page.goto(new URL(address, origin).href, { waitUntil: 'networkidle' });
  const save = (screen: string) =>
    page.screenshot({ path: fileOf(screen), animations: 'disabled' });
  async function drawAll(addresses: Record<string, string>) {
    for (const [screen, address] of Object.entries(addresses)) {
      await visit(address);
      await save(screen);
    }
  }

  // The link for join is awaited while the table is being built, so it is there before the first
  // address is opened.
  await drawAll({
    'sign-in': '/sign-in?error=INVALID_CREDENTIALS',
    'sign-up': '/sign-up',
    reset: `/reset-password#token=${'a'.repeat(43)}`,
    join: await mailedLink(origin, 'karim.mansour@sample.example'),
    'not-built': '/xr',
  });
  // Not a support agent, whose pages never let the network rest.
  await signInAs(page, origin, 'hr');
  await drawAll({
    companies: '/companies',
    admin: '/app/sample/admin',
    'admin-page': '/app/sample/admin/people/members',
    security: '/app/sample/admin/access/security',
  });

  // Comes after all the other pages, so those are drawn as a plain browser shows them.
  const desktop = await pretendDesktop(page);
  for (const [screen, events] of Object.entries(DESKTOP_SCREENS)) {
    // A fresh load for each entry clears away what the events before it left on the page.
    await visit('/forgot-password');
    await desktop.emit(...events);
    await save(`desktop-${screen}`);
  }
}
