/*
 * Goes from signing in to a signed document with keys alone and holds the way to a limit.
 * `Keyboard` presses and counts the keys that steer, while typed text goes past the counter. Its
 * searches start from wherever the focus is, so the test waits between steps until the page has
 * put the focus, or the next control, in place.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/** Beyond it a stop counts as out of reach. */
const MOST_TABS = 25;

/** Counts the keys beside what somebody types. */
class Keyboard {
  readonly #page: Page;
  pressed = 0;

  constructor(page: Page) {
    this.#page = page;
  }

  async press(key: string): Promise<void> {
    this.pressed++;
    await this.#page.keyboard.press(key);
  }

  /** Tab after tab, as whoever looks for a control, or hears its name. */
  async go(to: { role: 'button' | 'checkbox' | 'textbox'; name: string }, key = 'Tab') {
    // The locator fits only a control that has the wanted name and the focus at once. Names match
    // in part and in any case, so "could you measure" finds a mail by a piece of its label.
    const wanted = this.#page
      .getByRole(to.role, { name: to.name })
      .and(this.#page.locator(':focus'));
    // The key is pressed before the first look, so a control that already has the focus is not
    // found at once. The count does not wait either: a control that appears late may be passed by.
    for (let tab = 0; tab < MOST_TABS; tab++) {
      await this.press(key);
      if ((await wanted.count()) > 0) return;
    }
    throw new Error(`${MOST_TABS} times ${key} did not lead to "${to.name}"`);
  }

  async pressButton(name: string, key?: string): Promise<void> {
    await this.go({ role: 'button', name }, key);
    await this.press('Enter');
  }

  async search(text: string): Promise<void> {
    await this.press('Control+k');
    await this.#page.keyboard.type(text);
    // Enter before the option appears could choose something else. A whole search costs two
    // counted keys, Control+k and Enter.
    await this.#page.getByRole('listbox').getByRole('option', { name: text }).first().waitFor();
    await this.press('Enter');
  }
}

test('from signing in through a task, a mail and a signature without a mouse', async () => {
  const page = await newVisitor();
  const keyboard = new Keyboard(page);
  await page.goto(url('/sign-in'));
  await page.getByLabel('Work email').waitFor();
  await keyboard.go({ role: 'textbox', name: 'Work email' });
  await page.keyboard.type('employee@sample.example');
  await keyboard.press('Tab');
  await page.keyboard.type('velkari-sample');
  await keyboard.press('Enter');
  await page.locator('.ws-enter:enabled').waitFor();

  await keyboard.search('Measure treatment room 14');
  await page
    .getByRole('complementary', { name: 'Task details' })
    .and(page.locator(':focus'))
    .waitFor();
  await keyboard.go({ role: 'checkbox', name: 'Mark complete' });
  await keyboard.press('Enter');
  await page.getByRole('status').getByText('completed').waitFor();

  await keyboard.search('Work email');
  await page.locator('h1:focus', { hasText: 'Inbox' }).waitFor();
  await page.getByRole('button', { name: 'Site survey at Northlight' }).waitFor();
  await keyboard.pressButton('could you measure');
  await page.locator('h2:focus', { hasText: 'Site survey at Northlight' }).waitFor();
  await keyboard.pressButton('Reply');
  await page.getByRole('textbox', { name: 'Message' }).and(page.locator(':focus')).waitFor();
  await page.keyboard.type('Yes, at nine.');
  await keyboard.pressButton('Send');
  await page.getByText('Your message was sent.').waitFor();
  await page.locator('button:focus', { hasText: 'Reply' }).waitFor();

  await keyboard.search('Company overview');
  await page.locator('h1:focus').waitFor();
  await page.getByRole('button', { name: 'Review and sign' }).waitFor();
  await keyboard.pressButton('Review and sign');
  await page.getByRole('checkbox', { name: 'I consent' }).waitFor();
  await keyboard.go({ role: 'checkbox', name: 'I consent' });
  await keyboard.press('Space');
  await keyboard.pressButton('Continue');
  await page.locator('h1:focus').waitFor();
  await keyboard.pressButton('Next field');
  await page.getByRole('button', { name: 'Draw' }).and(page.locator(':focus')).waitFor();
  await keyboard.pressButton('Type');
  await keyboard.pressButton('Adopt and sign');
  // The dialog must be gone before the next tabs, which would otherwise be spent inside it.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Going backwards reaches "Finish" from here; the limit of 25 holds in this direction too.
  await keyboard.pressButton('Finish', 'Shift+Tab');
  await page.getByText('You are done').waitFor();
  // Tabs make up most of this sum, so a new control early on a page can push it over the limit.
  expect(keyboard.pressed).toBeLessThan(100);
});
