/*
 * Signs in through the system's browser, which returns a code to a temporary server on this
 * machine. `start` opens the server and then the browser; the callback is checked, its code is
 * exchanged together with the verifier, and the tokens go to the session. The current attempt is
 * the only shared state: a new start, a cancel, the timeout and a valid callback each end it.
 * Progress and results reach the page as window events.
 */
import { createHash, randomBytes, timingSafeEqual } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { sanitizeRoute } from '#contracts/desktop/deep-link.ts';
import { TOKEN_PATTERN } from '#contracts/tokens.ts';
import type { Log } from '#desktop/main/log.ts';
import type { OpenExternal } from '#desktop/main/page/external-opener.ts';
import type { MainWindow } from '#desktop/main/window/main-window.ts';
import type { Remote } from './remote.ts';
import type { DesktopAuth } from './session.ts';
import { signInResultPage } from './sign-in-result-page.ts';
import { parseIssued, TOKEN_PATH } from './tokens.ts';

const START_PATH = '/api/v1/product/desktop/auth/google/start';
const CALLBACK_PATH = '/oauth/callback';
const LOOPBACK = '127.0.0.1';
const TIMEOUT_MS = 10 * 60_000;
const MAX_ERROR_LENGTH = 64;

export interface Invitation {
  organizationId: string;
  token: string;
}

interface Purpose {
  intent: 'sign-in' | 'sign-up';
  returnTo: string | null;
  invitation: Invitation | null;
}

interface Attempt {
  listener: Server;
  /** Tells the browser that we sent from any other page or program that finds the port. */
  state: string;
  /** Never leaves this process before the exchange, so an intercepted code is worth nothing. */
  verifier: string;
  timer: NodeJS.Timeout;
}

type Outcome = { next: string } | { failure: string };

interface Parts {
  remote: Remote;
  auth: DesktopAuth;
  window: Pick<MainWindow, 'emit' | 'show'>;
  openBrowser: OpenExternal;
  log: Log;
}

/** Signs in through the system's browser, which comes back to a loopback port with a code. */
export class GoogleSignIn {
  readonly #parts: Parts;
  #attempt: Attempt | null = null;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Rejects only when the port cannot be opened; all else reaches the page as events. */
  async start(purpose: Purpose): Promise<void> {
    const { remote, window, openBrowser } = this.#parts;
    const listener = createServer((request, response) => void this.#answer(request, response));
    // Port 0 lets the system pick a free port, which `startQuery` reads from the listener later.
    // `once` rejects on an `error` event, and so `start` does too.
    await once(listener.listen(0, LOOPBACK), 'listening');
    // The former attempt ends only when the new port is open, so a failure above leaves it
    // running.
    this.#end();
    const timer = setTimeout(() => this.cancel('timeout'), TIMEOUT_MS);
    const attempt = { listener, state: randomText(), verifier: randomText(), timer };
    this.#attempt = attempt;

    const address = remote.url(`${START_PATH}?${startQuery(purpose, attempt)}`);
    const isOpen = await openBrowser(address).catch(() => false);
    // While the browser was being opened, the attempt may have been cancelled, replaced or even
    // completed; its state is then no longer ours to report.
    if (this.#attempt !== attempt) return;
    if (isOpen) return window.emit({ type: 'google-sign-in', status: 'waiting' });
    // The page hears `cancelled` first and `failed` after it, so the failure is the last word.
    this.cancel('browser unavailable');
    window.emit({ type: 'google-sign-in', status: 'failed', message: 'BROWSER_UNAVAILABLE' });
  }

  cancel(reason = 'cancelled'): void {
    if (!this.#attempt) return;
    this.#end();
    this.#parts.window.emit({ type: 'google-sign-in', status: 'cancelled', message: reason });
  }

  /**
   * Also works without an attempt. `close` refuses new connections but lets an open response
   * finish, which `#answer` needs because it ends the attempt before it sends the page.
   */
  #end(): void {
    clearTimeout(this.#attempt?.timer);
    this.#attempt?.listener.close();
    this.#attempt = null;
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const attempt = this.#attempt;
    const url = URL.parse(request.url ?? '', `http://${LOOPBACK}`);
    // A connection kept alive by the browser would hold the closed listener open.
    response.setHeader('connection', 'close');
    if (!attempt || request.method !== 'GET' || url?.pathname !== CALLBACK_PATH) {
      response.writeHead(404, { 'content-type': 'text/plain' }).end('Not found');
      return;
    }
    // A wrong state leaves the attempt running, so a stray request does not use up the real
    // callback.
    if (!isSameText(url.searchParams.get('state') ?? '', attempt.state)) {
      return sendPage(response, 400, { ok: false });
    }
    // Ended before the first await, so a second request with the same state finds no attempt and
    // gets a 404.
    this.#end();
    const outcome = await this.#conclude(url.searchParams, attempt.verifier);
    sendPage(response, 200, { ok: 'next' in outcome });
    this.#report(outcome);
  }

  async #conclude(query: URLSearchParams, verifier: string): Promise<Outcome> {
    const code = query.get('code') ?? '';
    if (query.has('error') || !TOKEN_PATTERN.test(code)) {
      // `||` rather than `??`, so that an empty `error` also becomes the general code. Other text
      // is cut to 64 characters.
      return { failure: query.get('error')?.slice(0, MAX_ERROR_LENGTH) || 'GOOGLE_FAILED' };
    }
    try {
      return await this.#exchange(code, verifier);
    } catch (failure) {
      this.#parts.log.warn('google', 'code exchange failed', failure);
      return { failure: 'GOOGLE_EXCHANGE_FAILED' };
    }
  }

  async #exchange(code: string, verifier: string): Promise<Outcome> {
    const { remote, auth } = this.#parts;
    const json = { grant_type: 'authorization_code', code, code_verifier: verifier };
    const { ok, status, body } = await remote.call(TOKEN_PATH, { json });
    const issued = ok && parseIssued(body);
    // Thrown so that `#conclude` logs the status and gives the page a fixed code.
    if (!issued) throw new Error(`The service answered ${status} without usable tokens.`);
    await auth.adopt(issued);
    // Without a usable route in the answer, the page goes to the start.
    return { next: sanitizeRoute(body?.next) ?? '/' };
  }

  #report(outcome: Outcome): void {
    const { window } = this.#parts;
    window.show();
    if ('failure' in outcome) {
      window.emit({ type: 'google-sign-in', status: 'failed', message: outcome.failure });
      return;
    }
    window.emit({ type: 'google-sign-in', status: 'done' });
    window.emit({ type: 'navigate', path: outcome.next });
  }
}

/**
 * Needs a listener that is already listening, since its port is read here. Only the hash of the
 * verifier goes out; the verifier itself follows in the exchange. An invitation overrides the
 * intent and adds its two fields as parameters, while a null `returnTo` or invitation adds
 * nothing.
 */
function startQuery({ intent, returnTo, invitation }: Purpose, attempt: Attempt): URLSearchParams {
  const plainIntent = intent === 'sign-up' ? 'signup' : 'signin';
  return new URLSearchParams({
    intent: invitation ? 'invitation' : plainIntent,
    code_challenge: createHash('sha256').update(attempt.verifier).digest('base64url'),
    state: attempt.state,
    port: String((attempt.listener.address() as AddressInfo).port),
    ...(returnTo && { next: returnTo }),
    ...invitation,
  });
}

function sendPage(response: ServerResponse, status: number, result: { ok: boolean }): void {
  const headers = { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' };
  response.writeHead(status, headers).end(signInResultPage(result));
}

function randomText(): string {
  return randomBytes(32).toString('base64url');
}

function isSameText(given: string, expected: string): boolean {
  const [one, other] = [Buffer.from(given), Buffer.from(expected)];
  // `timingSafeEqual` throws on buffers of different length, so the lengths are compared first.
  return one.length === other.length && timingSafeEqual(one, other);
}
