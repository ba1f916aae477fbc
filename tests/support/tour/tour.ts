import type { Page } from 'playwright';
import { ADMIN_SECTIONS } from '#core/administration/admin-sections.ts';
import { NAV_AREAS } from '#core/session/navigation-areas.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { PageWalker } from './page-walker.ts';

export const WHOLE_TOUR_MS = 30 * 60_000;
export const LISTED_PAGES = NAV_AREAS.length + ADMIN_SECTIONS.flatMap(({ pages }) => pages).length;

const NARROW = { width: 390, height: 844 };
const RECORD_ID = /[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g;
/** Where a page switches its view without a link. */
const SWITCHES =
  'main [role="tab"][aria-selected="false"], nav button:not([aria-current], [aria-haspopup])';
/** Doubled braces are merge fields, which people write on purpose. */
const UNFILLED = /(?<!\{)\{\w+\}|\b(undefined|null)\b|\bNaN\b|\[object Object\]|Invalid Date/;

/** While working on one area, `VELKARI_TOUR=support` leaves out the addresses without that word. */
const ONLY = process.env.VELKARI_TOUR ?? '';
const WANTED = new RegExp(`${ONLY}|^/admin$|^$`);

/** Walks every page below `home` that a link or a tab leads to, and one record of each kind. */
export class Tour {
  readonly #faults: string[] = [];
  readonly #seen = new Set<string>();
  readonly #page: Page;
  readonly #home: string;
  readonly #ahead: string[] = [];
  readonly #known = new Set<string>();
  readonly #walker: PageWalker;

  constructor(page: Page, home: string) {
    this.#page = page;
    this.#home = home;
    this.#walker = new PageWalker(page);
    page.on('response', (answer) => {
      if (answer.status() >= 400) this.#note(`${answer.status()} for ${shapeOf(answer.url())}`);
    });
  }

  /** One line for each thing that was wrong, behind the address where it was first met. */
  async walk(pagesAtLeast: number): Promise<string[]> {
    // Half-faded text would count as too pale.
    await this.#page.emulateMedia({ reducedMotion: 'reduce' });
    await this.#page.goto(this.#home);
    await this.#page.locator('.app-shell').waitFor();
    this.#plan(this.#home);
    // Also those that the navigation keeps from this member: an address can come from a colleague.
    for (const { area } of NAV_AREAS) this.#plan(`${this.#home}/${area}`);
    for (const address of this.#ahead) {
      if (this.#seen.has(shapeOf(address))) continue;
      await this.#walker.open(address);
      await this.#inspect();
      await this.#pressSwitches();
    }
    if (!ONLY && this.#seen.size < pagesAtLeast) this.#note(`only ${this.#seen.size} pages`);
    return this.#faults;
  }

  #plan(address: string): void {
    const isWanted =
      address.startsWith(this.#home) && WANTED.test(address.slice(this.#home.length));
    if (isWanted && this.#isNew(`link ${shapeOf(address)}`)) this.#ahead.push(address);
  }

  /** A switch that changes the address is a link. Any other shows a view of this page. */
  async #pressSwitches(): Promise<void> {
    const here = this.#page.url();
    const area = shapeOf(here).split(/[/?]/)[3];
    const switches = this.#page.locator(SWITCHES).filter({ visible: true });
    for (const label of await switches.allInnerTexts()) {
      const index = (await switches.allInnerTexts()).indexOf(label);
      if (index < 0 || !this.#isNew(`switch ${area} ${label}`)) continue;
      await switches.nth(index).dispatchEvent('click');
      await this.#walker.settle();
      this.#plan(this.#page.url());
      await (this.#page.url() === here ? this.#inspect(label) : this.#walker.open(here));
    }
  }

  async #inspect(view = ''): Promise<void> {
    const page = this.#page;
    this.#seen.add(`${shapeOf(page.url())} ${view}`.trim());
    const links = await page.$$eval('a[href]', (all: HTMLAnchorElement[]) =>
      all.map((a) => a.href),
    );
    for (const link of links) this.#plan(link.replace(/#.*/, ''));
    // What a page shows on its way is no fault: only what a second look finds again.
    const first = await this.#look();
    const second = first.length > 0 ? await this.#look() : [];
    for (const fault of second) if (first.includes(fault)) this.#note(fault);
  }

  async #look(): Promise<string[]> {
    const page = this.#page;
    const unfilled = UNFILLED.exec(await page.locator('body').innerText());
    const found = [...(await accessibilityFaults(page)), ...(unfilled ?? [])];
    for (const size of [NARROW, page.viewportSize() ?? NARROW]) {
      await page.setViewportSize(size);
      await this.#walker.settle();
      const spills = await page.$$eval('html, main', (boxes) =>
        boxes.some((box) => box.scrollWidth > box.clientWidth + 1),
      );
      if (spills) found.push(`${shapeOf(page.url())} is wider than ${size.width} px`);
    }
    return found;
  }

  #note(fault: string): void {
    if (this.#isNew(`fault ${fault}`)) this.#faults.push(`${shapeOf(this.#page.url())}: ${fault}`);
  }

  #isNew(key: string): boolean {
    return !this.#known.has(key) && Boolean(this.#known.add(key));
  }
}

function shapeOf(address: string): string {
  const { pathname, search } = new URL(address);
  return (pathname + search).replace(RECORD_ID, ':id');
}
