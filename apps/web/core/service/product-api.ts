/*
 * Gives the app its one client for calls to the service. The client holds an HTTP client and a
 * root scope over it, and each area's operations are built on that scope or on one narrowed to a
 * company's path. Company areas are functions of the organization's id and build their scopes anew
 * at each call, so the client remembers no company between calls. The instance at the end is
 * shared by the helpers below it and by whoever imports it.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { CallTable } from '#contracts/calls.ts';
import { ApiScope } from './api-scope.ts';
import { adminApi } from './apis/admin-api.ts';
import { assistantApi } from './apis/assistant-api.ts';
import { authApi } from './apis/auth-api.ts';
import { bookingsApi } from './apis/bookings-api.ts';
import { conversationsApi, meetingsApi } from './apis/communications-api.ts';
import { documentPlaneApi } from './apis/document-plane-api.ts';
import { guestsApi } from './apis/guests-api.ts';
import { mailboxesApi } from './apis/mailboxes-api.ts';
import { meApi } from './apis/me-api.ts';
import { membersApi } from './apis/members-api.ts';
import { supportApi } from './apis/support-api.ts';
import { officeEventsApi, officeMeApi, visitorsApi } from './apis/visitors-api.ts';
import { worldsApi } from './apis/worlds-api.ts';
import { API_BASE, ApiHttpClient, type Fetcher } from './http-client.ts';

/**
 * Anchored at the start, so a path has to come without a leading slash. "organizations/7/address"
 * matches, but "organizations/7" does not, as the slash after the id is required. The login
 * matches only as the whole path.
 */
const PRODUCT_PLANES = /^(organizations\/[^/]+\/|live\/|product\/|auth\/company-login$)/;

/**
 * Every call to the service on behalf of a signed-in person. An operation answers `unknown`
 * until its area lists it in a `*-calls.ts` of `packages/contracts`.
 */
export class ProductApiClient {
  /**
   * Public, so that another module can put a scope of its own over the same client, as the company
   * address calls do.
   */
  readonly http: ApiHttpClient;
  readonly auth: ReturnType<typeof authApi>;
  readonly me: ReturnType<typeof meApi>;
  readonly #root: ApiScope;

  constructor(base = API_BASE, fetcher?: Fetcher) {
    this.http = new ApiHttpClient(base, (path) => PRODUCT_PLANES.test(path), fetcher);
    // The arrow fields below are set before this body runs. They read `#root` only when called; an
    // area built at once in a field would find it undefined.
    this.#root = new ApiScope(this.http);
    this.auth = authApi(this.#root);
    this.me = meApi(this.#root);
  }

  /** Without a body a GET, whatever the method; with one, JSON under a fresh idempotency key. */
  request<Answer = unknown>(path: string, body?: unknown, method = 'POST'): Promise<Answer> {
    return this.#root.request(path, body, method);
  }

  /** The operations of a contract, below the company's path. */
  readonly calls = <Calls extends CallTable>(org: string) => callsIn<Calls>(this.#company(org));

  /**
   * Worlds and guests get two scopes, the company's and its live one; the areas below make do with
   * the company's.
   */
  readonly worlds = (org: string) => worldsApi(this.#company(org), this.#live(org));
  readonly guests = (org: string) => guestsApi(this.#company(org), this.#live(org));
  readonly visitors = (org: string) => visitorsApi(this.#company(org));
  readonly officeMe = (org: string) => officeMeApi(this.#company(org));
  readonly officeEvents = (org: string) => officeEventsApi(this.#company(org));
  readonly members = (org: string) => membersApi(this.#company(org));
  readonly admin = (org: string) => adminApi(this.#company(org));
  /**
   * The same builder serves `sign`: only the prefix below the company's path tells the two apart.
   */
  readonly mail = (org: string) => documentPlaneApi(this.#company(org).under('mail/'));
  readonly sign = (org: string) => documentPlaneApi(this.#company(org).under('sign/'));
  readonly meetings = (org: string) => meetingsApi(this.#company(org));
  readonly conversations = (org: string) => conversationsApi(this.#company(org));
  readonly bookings = (org: string) => bookingsApi(this.#company(org));
  readonly support = (org: string) => supportApi(this.#company(org));
  readonly mailboxes = (org: string) => mailboxesApi(this.#company(org));
  readonly ailune = (org: string) => assistantApi(this.#company(org));

  #company(org: string): ApiScope {
    // The closing slash belongs to the scope, since calls name only the rest: "address" for
    // company 7 becomes "organizations/7/address".
    return this.#root.under(encoded`organizations/${org}/`);
  }

  #live(org: string): ApiScope {
    return this.#root.under(encoded`live/organizations/${org}/`);
  }
}

export const productApi = new ProductApiClient();

/**
 * `Answer` is the caller's claim about the form of the answer; nothing here checks it.
 */
export function apiRequest<Answer = unknown>(path: string, body?: unknown, method = 'POST') {
  return productApi.request<Answer>(path, body, method);
}

export function companyLogin(organizationId: string, email: string, password: string) {
  return productApi.auth.login(organizationId, email, password);
}
