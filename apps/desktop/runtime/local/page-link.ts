/*
 * Joins the browser's page to the shell's handlers. Construction subscribes to DevTools events and
 * then installs the page script, the binding and the navigation guard; loading waits for that. A
 * call from the page arrives through the binding as JSON, gets a sender from the execution context
 * it came from, runs its handler, and has the outcome evaluated back in that same context. The map
 * of contexts ties this together: browser events fill and clear it, and receiving reads it before
 * and after the handler runs.
 */
import { EventEmitter } from 'node:events';
import type { AppInfo } from '#contracts/desktop/desktop.ts';
import type { ContentsEvents, PageContents, Sender } from '#desktop/runtime/runtime.ts';
import { toBrowserUrl, toShellUrl } from './addresses.ts';
import type { Chromium } from './chromium.ts';
import { ifStillThere } from './devtools.ts';
import { guardNavigation } from './navigation-guard.ts';
import { goesAhead } from './notices.ts';
import type { PageHandlers } from './page-handlers.ts';
import { BINDING, type FromPage, pageScript, RECEIVER, type ToPage } from './page-script.ts';

interface ScriptContext {
  id: number;
  origin: string;
  auxData?: { frameId: string };
}

/** The window's page: carries the bridge in both directions, and knows which frame speaks. */
export class PageLink implements PageContents {
  readonly events = new EventEmitter<ContentsEvents>();
  /** What only the page can tell of its window. */
  readonly sightings = new EventEmitter<{ focus: [boolean]; fullscreen: [boolean] }>();
  readonly #chromium: Chromium;
  readonly #handlers: PageHandlers;
  readonly #contexts = new Map<number, ScriptContext>();
  readonly #prepared: Promise<void>;

  constructor(chromium: Chromium, handlers: PageHandlers, info: AppInfo) {
    this.#chromium = chromium;
    this.#handlers = handlers;
    // Must precede the preparation: `Runtime.enable` reports the contexts that exist already, and
    // without a listener they would be missed.
    this.#listen();
    this.#prepared = this.#prepare(info);
  }

  load(url: string): void {
    const navigate = () => this.#chromium.page.send('Page.navigate', { url: toBrowserUrl(url) });
    // If preparing failed, the error is logged and no navigation follows.
    this.#prepared.then(navigate).catch(console.error);
  }

  reload(): void {
    ifStillThere(this.#chromium.page.send('Page.reload'));
  }

  send(channel: string, value: unknown): void {
    this.#post({ channel, value });
  }

  async #prepare(info: AppInfo): Promise<void> {
    const { page } = this.#chromium;
    await page.send('Page.enable');
    // The binding needs it on first.
    await page.send('Runtime.enable');
    await page.send('Runtime.addBinding', { name: BINDING });
    await page.send('Emulation.setDocumentCookieDisabled', { disabled: true });
    // Takes effect from the next document on, not in the one already open.
    await page.send('Page.addScriptToEvaluateOnNewDocument', { source: pageScript(info) });
    await guardNavigation(this.#chromium, this.events);
  }

  #listen(): void {
    const { browser, page, targetId } = this.#chromium;
    page.on<{ context: ScriptContext }>('Runtime.executionContextCreated', ({ context }) => {
      this.#contexts.set(context.id, context);
    });
    page.on('Runtime.executionContextsCleared', () => this.#contexts.clear());
    page.on<{ name: string; payload: string; executionContextId: number }>(
      'Runtime.bindingCalled',
      ({ name, payload, executionContextId }) => {
        if (name === BINDING) this.#receive(payload, executionContextId).catch(console.error);
      },
    );
    browser.on<{ targetId: string; status: string; errorCode: number }>(
      'Target.targetCrashed',
      (crash) => {
        if (crash.targetId === targetId) this.events.emit('gone', crash.status, crash.errorCode);
      },
    );
  }

  async #receive(payload: string, contextId: number): Promise<void> {
    const message: FromPage = JSON.parse(payload);
    const context = this.#contexts.get(contextId);
    // An unknown context yields no main frame and a null URL, so handlers see a sender without
    // rights to claim.
    const sender: Sender = {
      contents: this,
      isMainFrame: context?.auxData?.frameId === this.#chromium.targetId,
      frameUrl: context ? toShellUrl(context.origin) : null,
    };
    // Even a handler that throws at once ends up here as a rejection, since `#dispatch` is async.
    // Only the error's text crosses to the page.
    const answer = await this.#dispatch(message, sender).then(
      (value) => ({ value }),
      (failure: Error) => ({ error: failure.message }),
    );
    // The number of a context is used again after a crash.
    const isStillThere = this.#contexts.get(contextId) === context;
    // The page counts ids from 1, so a falsy id means that nobody waits, and the outcome is
    // dropped.
    if (message.id && isStillThere) this.#post({ id: message.id, ...answer }, contextId);
  }

  async #dispatch({ kind, channel = '', args }: FromPage, sender: Sender): Promise<unknown> {
    const [first] = args;
    switch (kind) {
      case 'request':
        // With no handler the value is undefined, which JSON leaves out: request 3 is answered
        // with `{"id":3}` and resolves to undefined.
        return this.#handlers.requests.get(channel)?.(sender, args);
      case 'message':
        return this.#handlers.messages.get(channel)?.(sender, args);
      case 'capture':
        // Stays pending until the capture handler calls `answer`, which may be long after it
        // returns.
        return new Promise((answer) => {
          this.#handlers.capture({ contents: this, wantsAudio: first === true, answer });
        });
      case 'navigate':
        // The binding exists in sub-frames as well, so the sender is checked here; from them, no
        // event is raised.
        return (
          sender.isMainFrame &&
          goesAhead((notice) => this.events.emit('will-navigate', notice, String(first)))
        );
      default:
        // What remains is `focus` or `fullscreen`, and each kind is also the event's name.
        return this.sightings.emit(kind, first === true);
    }
  }

  /** As if by a click: a screen capture and the question before closing both need one. */
  #post(message: ToPage, contextId?: number): void {
    // JSON is valid as a script literal, so `send('x', 1)` passes `{"channel":"x","value":1}`. The
    // `?.` skips a document without the receiver, and without a context id the main frame is
    // meant.
    const expression = `globalThis.${RECEIVER}?.(${JSON.stringify(message)})`;
    ifStillThere(
      this.#chromium.page.send('Runtime.evaluate', { expression, contextId, userGesture: true }),
    );
  }
}
