/*
 * Holds the steps that several office journeys share: signing in and out, founding a company,
 * moving by link or palette, and a long meeting between two colleagues. The steps act on pages
 * that the caller has opened. The meeting takes the stage as well, since it opens the colleague's
 * page itself and cuts the network. Its parts build on each other, as each begins where the one
 * before left both people.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { findCompanyBySlug } from '#service/areas/companies/slugs.ts';
import { addOffice } from '#service/areas/worlds/first-offices.ts';
import { samplePerson } from '#service/sample/people.ts';
import { signUpTigris } from '#tests/support/areas/welcome.ts';
import {
  button,
  microphone,
  plateOf,
  seesPeople,
  seesPlace,
  voiceLine,
  walk,
} from '#tests/support/in-office.ts';
import { expectAddress } from '#tests/support/visits.ts';

import type { OfficeStage } from './stage.ts';

export const LAYLA = samplePerson('owner');
const COLLEAGUE = samplePerson('employee');

export async function signIn(page: Page, email: string): Promise<void> {
  await page.getByLabel(/email/i).fill(email);
  await page.getByLabel(/^Password/).fill(SAMPLE_PASSWORD);
  await button(page, /^Sign in$/).click();
}

/** Tigris, just signed up, with a small office. */
export async function foundCompany(page: Page, { app, url }: OfficeStage) {
  await signUpTigris(page, url);
  const { service } = app();
  // The office is added directly through the service's store, on behalf of the company that the
  // sign-up has just made and that is found by its slug.
  const company = { ...service, organizationId: findCompanyBySlug(service, 'tigris')?.id ?? '' };
  const studio = { name: 'Studio', slug: 'studio' };
  const office = await service.store.transaction(() =>
    addOffice(company, studio, createTestOffice()),
  );
  return { company, office };
}

export async function signOut(page: Page): Promise<void> {
  await button(page, /^Status: /).click();
  await page.getByRole('menuitem', { name: 'Sign out' }).click();
  await expectAddress(page, '/sign-in');
}

/**
 * Changes the address without loading the page anew, so the office stays connected. The browser
 * sends no popstate after pushState, so the event is sent by hand to let the page notice the new
 * address.
 */
export function followLink(page: Page, path: string): Promise<void> {
  return page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
}

/**
 * Enter takes the entry that the palette puts first, so the title has to be distinct enough. It
 * returns without waiting for what follows, which is left to the caller.
 */
export async function chooseInPalette(page: Page, title: string): Promise<void> {
  await page.keyboard.press('Control+k');
  await page.getByRole('combobox').fill(title);
  await page.keyboard.press('Enter');
}

/** Layla stands at the entrance. Her colleague follows a link to the desks, out of earshot. */
export async function meetAndWork(layla: Page, { url, computer, loseNetwork }: OfficeStage) {
  await seesPeople(layla, 1);
  const colleague = await computer('employee');
  const received: string[] = [];
  // Listening starts before the page is opened, because frames that came earlier would be lost.
  colleague.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => received.push(String(payload))),
  );
  await colleague.goto(url('/sample/studio?room=open-area'));
  await Promise.all([seesPeople(layla, 2), seesPlace(colleague, 'Open area')]);
  await button(colleague, /Sit down/).click();
  await button(colleague, /Stand up/).waitFor();
  await plateOf(layla, COLLEAGUE.name).waitFor();
  // No voice line means that nobody is in earshot, so what is heard later comes from her walking
  // up.
  await voiceLine(layla).waitFor({ state: 'hidden' });

  // Both came in muted. She walks up, talks, mutes and waves.
  await walk(layla, 'west', -0.6);
  await voiceLine(layla).getByText('You are muted').waitFor();
  await microphone(layla).click();
  await voiceLine(layla).getByText('Hearing 1 person').waitFor();
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  expect(await microphone(layla).getAttribute('aria-pressed')).toBe('true');
  await button(layla, 'Stop').click();
  await plateOf(colleague, LAYLA.name, 'Online').waitFor();
  expect(await microphone(layla).getAttribute('aria-pressed')).toBe('false');
  await button(layla, 'React').click();
  // The colleague's page is watched from before the click, as a wave may pass quickly.
  await Promise.all([
    colleague.getByRole('status', { name: `${LAYLA.name}: 👋` }).waitFor(),
    button(layla, '👋').click(),
  ]);

  // She opens the door for everybody, and a link takes her through it.
  await walk(layla, 'east', 2.2);
  await layla.keyboard.press('e');
  // Looks at what the colleague's page was sent, which shows that the door is open for others and
  // not just on Layla's screen. The frames add up, so it does not matter when this one came.
  await expect.poll(() => received.join()).toMatch(/"entityId":"door-meeting","state":"open"/);
  await followLink(layla, '/sample/studio?room=meeting');
  await seesPlace(layla, 'Meeting Room');
  await layla.getByText('Walking to your destination').waitFor({ state: 'hidden' });

  // She goes over by the palette, and they talk until the network fails.
  await chooseInPalette(layla, COLLEAGUE.name);
  await seesPlace(layla, 'Open area');
  await microphone(layla).click();
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  // The colleague's browser goes offline, but the sockets of both are cut. That is why Layla's
  // page has to reconnect too, and why their voices stop on her side.
  await loseNetwork(colleague, async () => {
    await button(colleague, 'Connection: No network').waitFor();
    await layla.getByText('Reconnecting to the office').waitFor();
    await voiceLine(layla).waitFor({ state: 'hidden' });
  });
  // Nobody presses anything after the outage: the microphone is still on, and the colleague still
  // sits in the chair.
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  await button(colleague, /Stand up/).waitFor();
  // The link that she once followed has not walked her away again.
  await seesPlace(layla, 'Open area');
  expect(await layla.getByText('Walking to your destination').count()).toBe(0);

  // Straight from the chair, the palette walks her colleague to the entrance.
  await chooseInPalette(colleague, 'Back to the entrance');
  await seesPlace(colleague, 'Corridor');
  // Gives the page back so that the caller can go on with the colleague, who now stands at the
  // entrance.
  return colleague;
}
