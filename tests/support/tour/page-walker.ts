import type { Page, Request } from 'playwright';

const LOADING = '[aria-busy="true"], .app-skeleton, .vk-loading';

/** Goes from page to page within the running application, and knows when one has loaded. */
export class PageWalker {
  readonly #page: Page;
  readonly #unanswered = new Set<Request>();

  constructor(page: Page) {
    this.#page = page;
    page.on('request', (request) => this.#unanswered.add(request));
    page.on('requestfailed', (request) => this.#unanswered.delete(request));
    page.on('response', (answer) => this.#unanswered.delete(answer.request()));
  }

  /** As a link does. */
  async open(address: string): Promise<void> {
    await this.#page.evaluate((to) => {
      history.pushState(null, '', to);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
    await this.settle();
  }

  /** An answer often brings the next question, so it has to stay quiet for a few frames. */
  async settle(): Promise<void> {
    for (let quiet = 0; quiet < 3; ) {
      await this.#page.waitForFunction((loading) => !document.querySelector(loading), LOADING);
      await this.#page.evaluate(() => new Promise(requestAnimationFrame));
      quiet = this.#unanswered.size > 0 ? 0 : quiet + 1;
    }
  }
}
