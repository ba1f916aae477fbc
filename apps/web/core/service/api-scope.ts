import type { CallOptions } from '#contracts/calling/caller.ts';
import { seenHeader } from '#contracts/calling/seen-header.ts';
import type { ApiHttpClient } from './http-client.ts';
import { withRetryKey } from './retry-keys.ts';

/** The calls below one path prefix. Paths are appended as given, with their query. */
export class ApiScope {
  readonly http: ApiHttpClient;
  readonly #prefix: string;

  constructor(http: ApiHttpClient, prefix = '') {
    this.http = http;
    this.#prefix = prefix;
  }

  under(prefix: string): ApiScope {
    return new ApiScope(this.http, this.#prefix + prefix);
  }

  /** Without a body a GET, whatever the method; with one, JSON under an idempotency key. */
  request<Answer = unknown>(path: string, body?: unknown, method = 'POST'): Promise<Answer> {
    if (body === undefined) return this.http.request(this.#prefix + path);
    return this.send(method, path, body);
  }

  get<Answer = unknown>(path: string): Promise<Answer> {
    return this.request(path);
  }

  post<Answer = unknown>(path: string, body: object = {}): Promise<Answer> {
    return this.request(path, body);
  }

  put<Answer = unknown>(path: string, body: object = {}): Promise<Answer> {
    return this.request(path, body, 'PUT');
  }

  patch<Answer = unknown>(path: string, body: object = {}): Promise<Answer> {
    return this.request(path, body, 'PATCH');
  }

  delete<Answer = unknown>(path: string, body: object = {}): Promise<Answer> {
    return this.request(path, body, 'DELETE');
  }

  /** The successful answer, unread. */
  response(path: string, init?: RequestInit): Promise<Response> {
    return this.http.response(this.#prefix + path, init);
  }

  /** For links that the browser opens or downloads itself. */
  url(path: string): string {
    return this.http.url(this.#prefix + path);
  }

  /** JSON under the given idempotency key; otherwise a fresh one, or that of a try without answer. */
  send<Answer>(
    method: string,
    path: string,
    value: unknown,
    { key: givenKey, seen, ...repetition }: CallOptions = {},
  ): Promise<Answer> {
    const url = this.#prefix + path;
    const body = JSON.stringify(value);
    const sendWith = (key: string, asBefore: (body: string) => string) => {
      const headers = { 'Idempotency-Key': key, ...seenHeader(seen) };
      return this.http.request<Answer>(url, { method, headers, body: asBefore(body) });
    };
    if (givenKey) return sendWith(givenKey, String);
    // The version that makes a change one of a kind may travel beside its body.
    const version = seen && /^P(UT|ATCH)$/.test(method) ? JSON.stringify(seen) : '';
    return withRetryKey(url, `${method} ${body}${version}`, sendWith, repetition);
  }
}
