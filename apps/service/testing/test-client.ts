import { randomUUID } from 'node:crypto';
import { type CallOptions, callsIn } from '#contracts/calling/caller.ts';
import { seenHeader } from '#contracts/calling/seen-header.ts';
import type { AnswerOf, Call, CallTable, Unread } from '#contracts/calls.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';

/** A refusal as tests see it: `await expect(call).rejects.toMatchObject({ status, code })`. */
class RefusedCall extends Error {
  readonly status: number;
  readonly code: string;

  constructor(status: number, { code, message }: { code: string; message: string }) {
    super(`${status} ${code}: ${message}`);
    this.status = status;
    this.code = code;
  }
}

/** In this process, or a real server by the global `fetch`. */
interface Reached {
  origin: string;
  fetch(request: Request): Promise<Response>;
}

/** What the page never reads, tests may: they know that it is ours which answers. */
type Tested<Calls extends CallTable> = {
  [Route in keyof Calls]: AnswerOf<Calls[Route]> extends Unread
    ? // biome-ignore lint/suspicious/noExplicitAny: no contract says what it is
      Omit<Calls[Route], 'answer'> & Call<Calls[Route]['schema'], any>
    : Calls[Route];
};

/** One browser: it keeps its cookies and sends what the page sends. Paths start below /api/v1/. */
export class TestClient {
  /** Sent with every request. */
  readonly headers = new Headers();
  readonly #service: Reached;
  readonly #cookies = new Map<string, string>();

  constructor(service: Reached) {
    this.#service = service;
  }

  /** The operations of a contract, most of which lie below the sample company's path. */
  calls<Calls extends CallTable>(below = `organizations/${SAMPLE_COMPANY_ID}/`) {
    return callsIn<Tested<Calls>>({
      get: (path) => this.get(below + path),
      send: (method, path, body, options) => this.#call(method, below + path, body, options),
    });
  }

  get<Answer = unknown>(path: string): Promise<Answer> {
    return this.#call('GET', path);
  }

  post<Answer = unknown>(path: string, body: unknown = {}): Promise<Answer> {
    return this.#call('POST', path, body);
  }

  put<Answer = unknown>(path: string, body: unknown): Promise<Answer> {
    return this.#call('PUT', path, body);
  }

  delete<Answer = unknown>(path: string, body: unknown = {}): Promise<Answer> {
    return this.#call('DELETE', path, body);
  }

  /** As the page does after every sign-in: picks up the CSRF token. */
  async loadSession(): Promise<void> {
    const { csrf } = await this.get<{ csrf: string }>('product/auth/session');
    this.headers.set('X-CSRF-Token', csrf);
  }

  setCookie(name: string, value: string): void {
    this.#cookies.set(name, value);
    this.headers.set('Cookie', [...this.#cookies].map((pair) => pair.join('=')).join('; '));
  }

  /** The bare answer, whatever its status. Also takes whole addresses and paths from the root. */
  async send(path: string, init: RequestInit = {}): Promise<Response> {
    const headers = new Headers(this.headers);
    if (init.body) headers.set('Content-Type', 'application/json');
    for (const [name, value] of new Headers(init.headers)) headers.set(name, value);
    const url = new URL(path, `${this.#service.origin}${API_ROOT}/`);
    const response = await this.#service.fetch(new Request(url, { ...init, headers }));
    for (const cookie of response.headers.getSetCookie()) {
      const [name = '', value = ''] = cookie.split(/[=;]/);
      this.setCookie(name, value);
    }
    return response;
  }

  /** The successful answer, unread. */
  async answer(path: string, init?: RequestInit): Promise<Response> {
    const response = await this.send(path, init);
    if (!response.ok) throw new RefusedCall(response.status, (await response.json()).error);
    return response;
  }

  async #call<Answer>(
    method: string,
    path: string,
    body?: unknown,
    { key = randomUUID(), seen }: CallOptions = {},
  ): Promise<Answer> {
    const headers = { 'Idempotency-Key': key, ...seenHeader(seen) };
    const action = { body: JSON.stringify(body), headers };
    const answer = await this.answer(path, { method, ...(method !== 'GET' && action) });
    return answer.status === 204 ? (undefined as Answer) : answer.json();
  }
}
