import { ApiError, expectSuccess, readAnswer } from './api-error.ts';
import { noticingDoubt } from './retry-keys.ts';

export const API_BASE = '/api/v1/';

export type Fetcher = (url: string, init: RequestInit) => Promise<Response>;

const SAFE_METHODS = new Set(['GET', 'HEAD', 'OPTIONS']);
const FOREIGN_FORM = /^\/|[\\#]/;
const DOT_SEGMENT = /(^|\/)\.\.?(\/|$)/;

// Browsers refuse `fetch` when it is called as a method of anything but the global object.
const platformFetcher: Fetcher = (url, init) => fetch(url, init);

/** The transport of JSON calls. It neither retries nor times out, and it keeps no cache. */
export class ApiHttpClient {
  readonly #base: string;
  readonly #accepts: (path: string) => boolean;
  readonly #fetcher: Fetcher;
  #csrf = '';
  /** Hears of every failure, whichever part of a page asked. */
  onFailure: ((failure: unknown) => void) | null = null;
  /** May find out more about a failed change, and add it, before whoever asked for it hears of it. */
  explain: ((failure: unknown, sent: string) => Promise<void>) | null = null;

  /** `accepts` names the API planes that the owner may reach; it sees decoded paths. */
  constructor(base = API_BASE, accepts: (path: string) => boolean, fetcher = platformFetcher) {
    this.#base = base.endsWith('/') ? base : `${base}/`;
    this.#accepts = accepts;
    this.#fetcher = fetcher;
  }

  setCSRF(token: string): void {
    this.#csrf = token;
  }

  /** Each sign-in has its own, so it also tells whether two tabs share a session. */
  get csrf(): string {
    return this.#csrf;
  }

  /** Throws for a path outside the owner's planes. The query is not examined. */
  url(path: string): string {
    const [route = ''] = decodePath(path).split('?', 1);
    const climbs = DOT_SEGMENT.test(route) || DOT_SEGMENT.test(asBrowsersRead(path));
    if (climbs || FOREIGN_FORM.test(route) || !this.#accepts(route)) {
      throw new ApiError('API_PLANE_DENIED', 'This client cannot access that API surface.', 403);
    }
    return this.#base + path;
  }

  /** The successful answer, unread: for streams and downloads. */
  async response(path: string, init: RequestInit = {}): Promise<Response> {
    const method = init.method?.toUpperCase() ?? 'GET';
    const headers = new Headers(init.headers);
    if (isJsonBody(init.body)) headers.set('Content-Type', 'application/json');
    if (!SAFE_METHODS.has(method)) headers.set('X-CSRF-Token', this.#csrf);
    const options: RequestInit = { ...init, method, headers, credentials: 'include' };
    try {
      return await expectSuccess(await this.#fetcher(this.url(path), options));
    } catch (failure) {
      this.onFailure?.(failure);
      if (!SAFE_METHODS.has(method)) await this.explain?.(failure, `${path}/${init.body}`);
      throw failure;
    }
  }

  async request<Answer = unknown>(path: string, init?: RequestInit): Promise<Answer> {
    const ask = async () => readAnswer<Answer>(await this.response(path, init));
    return SAFE_METHODS.has(init?.method ?? 'GET') ? ask() : noticingDoubt(ask);
  }
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    throw new ApiError('INVALID_PATH', 'Invalid API path.', 400);
  }
}

/** To a browser an encoded "?" starts no query, tabs and line breaks vanish, and "\" is "/". */
function asBrowsersRead(path: string): string {
  const [route = ''] = path.split('?', 1);
  return decodePath(route.replace(/[\t\n\r]/g, '').replaceAll('\\', '/'));
}

/** Form data and blobs get their content type from the platform. */
function isJsonBody(body: RequestInit['body']): boolean {
  if (body === undefined || body === null) return false;
  return !(body instanceof FormData || body instanceof Blob);
}
