import type { Page } from 'playwright';
import { test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { findCompanyBySlug } from '#service/areas/companies/slugs.ts';
import { addOffice } from '#service/areas/worlds/first-offices.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { passWelcome } from '#tests/support/areas/welcome.ts';
import { button, seesPeople } from '#tests/support/in-office.ts';
import { prepareOffice } from './stage.ts';

const { app, url, computer } = prepareOffice();

async function signUp(page: Page): Promise<void> {
  await page.goto(url('/sign-up'));
  await page.getByLabel('Your name').fill('Rana Aziz');
  await page.getByLabel('Work email').fill('rana@tigris.example');
  await page.getByLabel(/^Password/).fill('a long password');
  await page.getByLabel('Company name').fill('Tigris');
  await button(page, 'Create company').click();
  await passWelcome(page);
  await page.locator('.app-shell').waitFor();
  const { service } = app();
  const organizationId = findCompanyBySlug(service, 'tigris')?.id ?? '';
  const studio = { name: 'Studio', slug: 'studio' };
  await service.store.transaction(() =>
    addOffice({ ...service, organizationId }, studio, createTestOffice()),
  );
}

async function enter(page: Page, link: string, name: string): Promise<void> {
  await page.goto(link);
  await page.getByLabel('Your name').fill(name);
  await page.getByLabel('Email').fill(`${name}@post.example`);
  await page.getByRole('checkbox').click();
  await button(page, /^Enter$/).click();
}

test('a new company holds its first public event, and a guest who closed the tab comes back', async () => {
  const [rana, nora, omar] = [await computer(), await computer(), await computer()];
  await signUp(rana);
  await rana.goto(url('/app/tigris/admin/visitors/events/new'));
  await rana.getByRole('textbox', { name: 'Name', exact: true }).fill('Open house');
  await rana.getByLabel('Visibility').selectOption('public');
  await rana.getByRole('combobox', { name: /^Host/ }).selectOption({ label: 'Rana Aziz' });
  await rana.getByLabel('In the world at the same time').fill('2');
  await button(rana, 'Create event').click();
  await button(rana, 'Allow guests').click();
  await button(rana, 'Allow guests').waitFor({ state: 'detached' });
  const link = await rana.getByRole('textbox', { name: 'Public event link' }).inputValue();
  await button(rana, 'Start event').click();
  await button(rana, 'Confirm').click();
  await button(rana, 'End event').waitFor();

  await rana.goto(url('/tigris/studio'));
  await Promise.all([enter(nora, link, 'Nora'), enter(omar, link, 'Omar')]);
  await seesPeople(rana, 3);
  await button(rana, 'Share screen').click();
  await nora.getByLabel('Presentation', { exact: true }).first().waitFor();

  await nora.goto('about:blank');
  await seesPeople(rana, 2);
  await app().clock.advance(4 * MINUTE_MS);
  await nora.goto(link);
  await seesPeople(rana, 3);
  await nora.getByText('You are in the audience').waitFor();
});
