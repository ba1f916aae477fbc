/*
 * Takes a newly founded company through its first public event, with the host and two guests in
 * separate browsers. The host's page sets everything up and then serves as the witness: its head
 * count, which includes the host, shows who is in the world. One guest goes away and comes back
 * without filling in the form again.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { button, seesPeople } from '#tests/support/in-office.ts';
import { prepareOffice } from './stage.ts';
import { foundCompany } from './steps.ts';

const stage = prepareOffice();
const { app, url, computer } = stage;

/**
 * Fills in the whole guest form, so it serves the first entry only; coming back must work without
 * it.
 */
async function enter(page: Page, link: string, name: string): Promise<void> {
  await page.goto(link);
  await page.getByLabel('Your name').fill(name);
  await page.getByLabel('Email').fill(`${name}@post.example`);
  await page.getByRole('checkbox').click();
  await button(page, /^Enter$/).click();
}

test('a new company holds its first public event, and a guest who closed the tab comes back', async () => {
  const [rana, nora, omar] = [await computer(), await computer(), await computer()];
  await foundCompany(rana, stage);
  await rana.goto(url('/app/tigris/admin/visitors/events/new'));
  await rana.getByRole('textbox', { name: 'Name', exact: true }).fill('Open house');
  await rana.getByLabel('Visibility').selectOption('public');
  await rana.getByRole('combobox', { name: /^Host/ }).selectOption({ label: 'Rana Aziz' });
  // Both guests fit exactly. Rana sees three people later on, so the host does not count towards
  // this limit.
  await rana.getByLabel('In the world at the same time').fill('2');
  await button(rana, 'Create event').click();
  await button(rana, 'Allow guests').click();
  // The button goes away once guests are allowed, and only then is the public link read.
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

  // Leaving for an empty page stands for the closed tab: the guest's connection ends, but the
  // browser keeps its cookies.
  await nora.goto('about:blank');
  await seesPeople(rana, 2);
  // Moves the service's clock, so the guest has been away for four minutes without the test
  // waiting that long.
  await app().clock.advance(4 * MINUTE_MS);
  await nora.goto(link);
  await seesPeople(rana, 3);
  // Leaving on purpose must not shut the guest out either: one press leads back, again without the
  // form.
  await button(nora, 'Leave the event').click();
  await button(nora, 'Return to the event').click();
  await nora.getByText('You are in the audience').waitFor();
});
