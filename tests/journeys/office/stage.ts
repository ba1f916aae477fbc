/*
 * Starts the service before a file's journeys, closes it after them, and hands out browser pages
 * that close when their test ends. The pages share one list of faults, which has to be empty after
 * each test. The service's sockets are gathered as they open, so that an outage can cut them all.
 */
import type { Duplex } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, onTestFinished } from 'vitest';
import type { SampleKey } from '#service/sample/people.ts';
import { type RunningApp, sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { openComputer } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { addressIn } from '#tests/support/strict-answers.ts';
import { leavePage } from '#tests/support/used-pages.ts';

const OUTAGE_MS = 10_000;

export type OfficeStage = ReturnType<typeof prepareOffice>;

/** One service for a file's journeys. No page of theirs may throw. */
export function prepareOffice(options?: Parameters<typeof startApp>[0]) {
  // Set in beforeAll, which runs after prepareOffice has returned. The stage therefore gives out
  // functions that read it later.
  let app: RunningApp;
  const faults: string[] = [];
  const network = { isCut: false, sockets: [] as Duplex[] };

  beforeAll(async () => {
    app = await startApp(options);
    // Put before the service's own listeners, so that a socket is refused or noted before they
    // take it up.
    app.httpServer.prependListener('upgrade', (_request, socket) => {
      if (network.isCut) socket.destroy();
      else network.sockets.push(socket);
    });
  });
  // Emptying the list in place keeps it the one that open pages write to, and no fault is counted
  // against the next test.
  afterEach(() => expect(faults.splice(0)).toEqual([]));
  afterAll(() => app.close());

  async function computer(signedInAs?: SampleKey): Promise<Page> {
    const page = await openComputer(faults);
    onTestFinished(async (context) => {
      // Going elsewhere leaves the office at once; a closed tab may be waited for.
      await page.goto('about:blank');
      await leavePage(page, context);
    });
    if (signedInAs) await signInAs(page, app.origin, signedInAs);
    return page;
  }

  /** Every socket falls silent, and this page's browser knows that it is offline. */
  async function loseNetwork(page: Page, meanwhile: () => Promise<void>): Promise<void> {
    // Set before the sockets are destroyed, or a page could reconnect in between.
    network.isCut = true;
    try {
      for (const socket of network.sockets.splice(0)) socket.destroy();
      await page.context().setOffline(true);
      // The outage lasts at least ten seconds, and longer if the steps take longer.
      await Promise.all([meanwhile(), sleep(OUTAGE_MS)]);
    } finally {
      network.isCut = false;
    }
    await page.context().setOffline(false);
  }

  return {
    app: () => app,
    company: () => sampleCompanyOf(app),
    url: (path: string) => app.origin + addressIn(path),
    faults,
    computer,
    loseNetwork,
  };
}
