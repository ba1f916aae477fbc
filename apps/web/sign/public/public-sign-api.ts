/*
 * Calls the public signing endpoints with a bearer session in place of cookies. `exchange` and
 * `publicVerify` give a session grant; the caller passes the session to each signing call, as the
 * client itself stores none. The signing steps go through `#step`, which types the answer as the
 * signing session, then `#call` and `#send`. `document` goes straight to `#send`, because it needs
 * the headers and the bytes.
 */
import type { input } from 'zod';
import type { Language } from '#contracts/language.ts';
import type {
  HashMatchResult,
  PublicCodeRequest,
  PublicLinkForm,
  SessionGrant,
  SigningSession,
  VerificationRecord,
} from '#contracts/sign/ceremony.ts';
import type { SignatureAdoptRequest } from '#contracts/sign/requests/ceremony-requests.ts';
import { fileNameOf } from '#core/browser/files.ts';
import { expectSuccess, readAnswer } from '#core/service/api-error.ts';

/**
 * `input` is the shape before zod parses it, so whatever the schema fills in by default may be
 * left out here.
 */
export type SignatureAdoption = input<typeof SignatureAdoptRequest>;

type Fetcher = (url: string, init: RequestInit) => Promise<Response>;

interface CallOptions {
  session?: string;
  body?: object;
}

/**
 * Ids and slugs enter the path through this: 'a/b' becomes 'a%2Fb' and stays one segment.
 */
const segment = encodeURIComponent;

/** For people outside the company: no cookie, no referrer, no cache. Only the bearer proves a signer. */
export class SignPublicClient {
  readonly base: string;
  readonly fetcher: Fetcher;

  /**
   * The arrow calls `fetch` on its own. Stored directly, `this.fetcher(...)` would call it as a
   * method of the client, which browsers refuse as an illegal invocation.
   */
  constructor(base = '/api/v1/product/sign/', fetcher: Fetcher = (url, init) => fetch(url, init)) {
    this.base = base;
    this.fetcher = fetcher;
  }

  /**
   * The calls are arrow properties, so they keep `this` when handed on as bare functions.
   */
  exchange = (token: string) =>
    this.#call<SessionGrant>('POST', 'public/exchange', { body: { token } });
  state = (session: string) => this.#step('GET', 'session', session);
  accessCode = (session: string, code: string) =>
    this.#step('POST', 'access-code', session, { code });
  requestOtp = (session: string) => this.#step('POST', 'otp', session, {});
  verifyOtp = (session: string, code: string) =>
    this.#step('POST', 'otp/verify', session, { code });
  /**
   * `accept` is fixed to true, so call this only once the signer has agreed to that very version.
   */
  consent = (session: string, disclosureVersion: string) =>
    this.#step('POST', 'consent', session, { disclosureVersion, accept: true });
  setField = (session: string, fieldId: string, value: string) =>
    this.#step('PUT', `fields/${segment(fieldId)}`, session, { value });
  adoptSignature = (session: string, adoption: SignatureAdoption) =>
    this.#step('POST', 'signature', session, adoption);
  uploadAttachment = (session: string, requestId: string, file: { name: string; base64: string }) =>
    this.#step('POST', `attachments/${segment(requestId)}`, session, file);
  removeAttachment = (session: string, uploadId: string) =>
    this.#step('DELETE', `attachments/${segment(uploadId)}`, session);
  delegate = (session: string, person: { name: string; email: string; reason: string }) =>
    this.#step('POST', 'delegate', session, person);
  decline = (session: string, reason: string) => this.#step('POST', 'decline', session, { reason });
  finish = (session: string) => this.#step('POST', 'finish', session, {});
  logout = (session: string) => this.#call('POST', 'public/logout', { session, body: {} });

  async document(session: string, documentId: string) {
    const answer = await this.#send('GET', `public/documents/${segment(documentId)}`, { session });
    return { name: fileNameOf(answer) ?? 'document.pdf', bytes: await answer.arrayBuffer() };
  }

  verify = (id: string) => this.#call<VerificationRecord>('GET', `verify/${segment(id)}`);
  matchHash = (id: string, sha256: string) =>
    this.#call<HashMatchResult>('POST', `verify/${segment(id)}/hash`, { body: { sha256 } });

  publicForm = (slug: string) => this.#call<PublicLinkForm>('GET', `p/${segment(slug)}`);
  /**
   * `confirm: true` stands after the spread, so `start` cannot change it; the caller must have the
   * visitor's confirmation first.
   */
  publicStart = (slug: string, start: { name: string; email: string; locale: Language }) =>
    this.#call<PublicCodeRequest>('POST', `p/${segment(slug)}/start`, {
      body: { ...start, confirm: true },
    });
  publicVerify = (slug: string, requestId: string, code: string) =>
    this.#call<SessionGrant>('POST', `p/${segment(slug)}/verify`, { body: { requestId, code } });

  /**
   * With the default base, 'otp/verify' ends up at '/api/v1/product/sign/public/otp/verify'.
   */
  #step(method: string, path: string, session: string, body?: object) {
    return this.#call<SigningSession>(method, `public/${path}`, { session, body });
  }

  async #call<Answer>(method: string, path: string, options: CallOptions = {}): Promise<Answer> {
    return readAnswer(await this.#send(method, path, options));
  }

  async #send(method: string, path: string, { session, body }: CallOptions): Promise<Response> {
    const headers = new Headers();
    // An empty `{}` is truthy too, so `requestOtp` and `finish` still send JSON. The GET and
    // DELETE steps pass no body and get no content type.
    if (body) headers.set('Content-Type', 'application/json');
    if (session) headers.set('Authorization', `Bearer ${session}`);
    const answer = await this.fetcher(this.base + path, {
      method,
      headers,
      body: body && JSON.stringify(body),
      credentials: 'omit',
      referrerPolicy: 'no-referrer',
      cache: 'no-store',
    });
    // Checked before the body is read, so `#call` and `document` share the same handling of
    // refused requests.
    return expectSuccess(answer);
  }
}

export const signPublicClient = new SignPublicClient();
