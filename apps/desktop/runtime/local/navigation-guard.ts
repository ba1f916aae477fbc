/*
 * Puts each document request and each new window before the shell's listeners. The browser pauses
 * a request, an event carrying a refusable notice is raised, and the request goes on or fails by
 * the result. The set of other windows links the two halves: a window is entered there when it
 * appears, and its requests are refused until it is closed.
 */
import type { EventEmitter } from 'node:events';
import type { ContentsEvents } from '#desktop/runtime/runtime.ts';
import { toShellUrl } from './addresses.ts';
import type { Chromium, TargetInfo } from './chromium.ts';
import { ifStillThere } from './devtools.ts';
import { goesAhead } from './notices.ts';

interface PausedRequest {
  requestId: string;
  frameId: string;
  request: { url: string; urlFragment?: string };
  redirectedRequestId?: string;
}

/** Holds every document's request back until the shell has had its say, and closes new windows. */
export async function guardNavigation(chromium: Chromium, events: EventEmitter<ContentsEvents>) {
  const { browser, page, targetId } = chromium;
  const otherWindows = new Set<string>();

  function mayLoad({ frameId, request, redirectedRequestId }: PausedRequest): boolean {
    if (otherWindows.has(frameId)) return false;
    // The protocol keeps the fragment apart: `/a` on the local origin with `#b` reaches the
    // listeners as `/a#b` on the app's origin.
    const url = toShellUrl(request.url + (request.urlFragment ?? ''));
    // Redirects are put to the shell for sub-frames too, unlike first requests.
    if (redirectedRequestId)
      return goesAhead((notice) => events.emit('will-redirect', notice, url));
    // What a sub-frame may show is up to the content security policy.
    return frameId !== targetId || goesAhead((notice) => events.emit('will-navigate', notice, url));
  }

  browser.on<PausedRequest>('Fetch.requestPaused', (paused) => {
    const { requestId } = paused;
    ifStillThere(
      mayLoad(paused)
        ? browser.send('Fetch.continueRequest', { requestId })
        : browser.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' }),
    );
  });

  browser.on<{ targetInfo: TargetInfo }>('Target.targetCreated', ({ targetInfo }) => {
    if (targetInfo.type !== 'page' || targetInfo.url.startsWith('devtools:')) return;
    otherWindows.add(targetInfo.targetId);
    ifStillThere(browser.send('Target.closeTarget', { targetId: targetInfo.targetId }));
  });
  page.on<{ url: string }>('Page.windowOpen', ({ url }) =>
    events.emit('new-window', toShellUrl(url)),
  );

  // Comes last, because a request paused before its listener exists would hang unanswered.
  await browser.send('Fetch.enable', { patterns: [{ resourceType: 'Document' }] });
}
