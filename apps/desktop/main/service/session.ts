/*
 * Keeps a short-lived access token in memory and a refresh token that also goes to the vault, and
 * trades the second for a new pair through the remote service. After restore() only the refresh
 * token is known, so the first accessToken() call has to renew. New pairs enter through adopt()
 * and leave through clear(); both change memory before they tell the listeners, so a listener sees
 * the new state.
 */
import type { DesktopSessionState } from '#contracts/desktop/desktop.ts';
import type { IssuedTokens } from '#contracts/desktop/desktop-session.ts';
import type { Log } from '#desktop/main/log.ts';
import type { Remote, RemoteAnswer } from './remote.ts';
import { parseIssued, TOKEN_PATH } from './tokens.ts';
import type { Vault } from './vault.ts';

export const LOGOUT_PATH = '/api/v1/product/auth/logout';

/**
 * An access token with exactly 60 s left is already renewed, one with 61 s left is handed out as
 * it is.
 */
const RENEW_AHEAD_MS = 60_000;
const REFRESH_TIMEOUT_MS = 15_000;
const SIGN_OUT_TIMEOUT_MS = 8000;
/**
 * These statuses end the session; after others, such as 503, the refresh token stays for a later
 * attempt.
 */
const REFUSALS = [400, 401, 403];

/** Holds the desktop's credentials, which the page never sees. */
export class DesktopAuth {
  readonly #remote: Remote;
  readonly #vault: Vault;
  readonly #log: Log;
  readonly #listeners = new Set<(state: DesktopSessionState) => void>();
  #access: { token: string; expiresAt: number } | null = null;
  #refreshToken: string | null = null;
  #renewal: Promise<string | null> | null = null;

  constructor(remote: Remote, vault: Vault, log: Log) {
    this.#remote = remote;
    this.#vault = vault;
    this.#log = log;
  }

  /**
   * Tells no listener, so it has to finish before others ask for the state.
   */
  async restore(): Promise<void> {
    this.#refreshToken = await this.#vault.load(this.#remote.origin);
    this.#log.info('auth', this.#refreshToken ? 'stored session found' : 'no stored session');
  }

  state(): DesktopSessionState {
    // Null means that no access token is held, while an expired one counts as 0. With 90 400 ms
    // left, expiresIn is 90.
    const leftMs = this.#access && Math.max(0, this.#access.expiresAt - Date.now());
    return {
      signedIn: this.#refreshToken !== null,
      expiresIn: leftMs === null ? null : Math.round(leftMs / 1000),
    };
  }

  on(listener: (state: DesktopSessionState) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** The tokens hold at once; the promise tells when the vault has them too. */
  adopt({ accessToken, refreshToken, expiresIn }: IssuedTokens): Promise<void> {
    if (!this.#refreshToken) this.#log.info('auth', 'signed in');
    this.#access = { token: accessToken, expiresAt: Date.now() + expiresIn * 1000 };
    this.#refreshToken = refreshToken;
    this.#notify();
    return this.#vault.save(refreshToken, this.#remote.origin);
  }

  clear(reason: string): void {
    if (this.#refreshToken) this.#log.info('auth', 'signed out', { reason });
    this.#access = null;
    this.#refreshToken = null;
    // This also overtakes a save that is still encrypting, which then writes nothing.
    this.#vault.clear();
    this.#notify();
  }

  /** A token that can be used now, renewed first if need be; null when none can be had. */
  async accessToken(): Promise<string | null> {
    const access = this.#access;
    if (access && access.expiresAt - Date.now() > RENEW_AHEAD_MS) return access.token;
    if (!this.#refreshToken) return null;
    // The service refuses a refresh token used twice, so callers share one renewal.
    this.#renewal ??= this.#renew(this.#refreshToken).finally(() => {
      // Freed after success and failure alike; otherwise later callers would get the old result
      // for good.
      this.#renewal = null;
    });
    return this.#renewal;
  }

  /** A call whose refusal arrives after the renewal takes the new token, without another one. */
  afterUnauthorized(usedToken: string): Promise<string | null> {
    if (this.#access?.token === usedToken) this.#access = null;
    return this.accessToken();
  }

  async signOut(): Promise<void> {
    // After restore() there may be no access token yet, and the logout call needs one, so it is
    // renewed first.
    const token = this.#access?.token ?? (await this.accessToken());
    if (token) {
      // A failed logout call is only logged, so that the local sign-out below still happens.
      await this.#revoke(token).catch((failure) => {
        this.#log.warn('auth', 'server sign-out failed', failure);
      });
    }
    this.clear('sign-out');
  }

  async #revoke(token: string): Promise<void> {
    const call = { json: {}, token, timeoutMs: SIGN_OUT_TIMEOUT_MS };
    const { ok, status } = await this.#remote.call(LOGOUT_PATH, call);
    if (!ok) throw new Error(`The service answered ${status}.`);
  }

  async #renew(refreshToken: string): Promise<string | null> {
    const answer = await this.#askForTokens(refreshToken);
    // Signed out or in again meanwhile: neither new tokens nor a refusal concern us any more.
    if (this.#refreshToken !== refreshToken) return this.#access?.token ?? null;
    const issued = answer && this.#readRenewal(answer);
    if (issued) await this.adopt(issued);
    return issued?.accessToken ?? null;
  }

  async #askForTokens(refreshToken: string): Promise<RemoteAnswer | null> {
    const json = { grant_type: 'refresh_token', refresh_token: refreshToken };
    try {
      return await this.#remote.call(TOKEN_PATH, { json, timeoutMs: REFRESH_TIMEOUT_MS });
    } catch (failure) {
      this.#log.warn('auth', 'refresh failed (network); keeping the session for later', failure);
      return null;
    }
  }

  #readRenewal({ ok, status, body }: RemoteAnswer): IssuedTokens | null {
    const issued = ok ? parseIssued(body) : null;
    // After a 401 the session is cleared and callers get null. After a 500 or a malformed answer
    // they get null too, but the next accessToken() tries the same refresh token again.
    if (REFUSALS.includes(status)) this.clear(`refresh refused (${status})`);
    else if (!ok) this.#log.warn('auth', 'refresh failed', { status });
    else if (!issued) this.#log.error('auth', 'refresh answer malformed');
    return issued;
  }

  #notify(): void {
    for (const listener of this.#listeners) listener(this.state());
  }
}
