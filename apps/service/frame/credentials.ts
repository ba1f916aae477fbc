import type { Context } from 'hono';
import { deleteCookie, setCookie } from 'hono/cookie';
import { parse as parseCookies } from 'hono/utils/cookie';
import { DESKTOP_SESSION_HEADER, type IssuedTokens } from '#contracts/desktop/desktop-session.ts';
import { type Account, accountsIn } from '#service/directory/accounts.ts';
import { MINUTE_MS, SECOND_MS, timestamp } from './clock.ts';
import type { ServiceContext } from './context.ts';
import { Refusal, unauthenticated } from './refusals.ts';
import { digest, isSameSecret } from './secrets.ts';
import {
  endSession,
  findOpenSession,
  openSession,
  SESSION_LIFETIME_MS,
  type Session,
  type SignInProof,
  sessionsIn,
} from './sessions.ts';
import { defineTokens } from './tokens.ts';

export const SESSION_COOKIE = 'velkari_session';
const ACCESS_LIFETIME_MS = 15 * MINUTE_MS;
const MAX_DEVICE_TEXT = 500;

const SAFE_METHODS = ['GET', 'HEAD', 'OPTIONS'];

// Each stands for the id of a session.
const cookies = defineTokens<string>('cookie', { lifetimeMs: SESSION_LIFETIME_MS });
const accessTokens = defineTokens<string>('access', {
  lifetimeMs: ACCESS_LIFETIME_MS,
  prefix: 'vkd_',
});
const refreshTokens = defineTokens<string>('refresh', {
  lifetimeMs: SESSION_LIFETIME_MS,
  prefix: 'vkdr_',
});

/** A bearer decides alone: a stale one is not saved by a cookie beside it. */
export function findSession(context: ServiceContext, request: Request): Session | undefined {
  const bearer = bearerOf(request);
  const sessionId = bearer
    ? accessTokens.peek(context, bearer)
    : cookies.peek(context, cookieOf(request));
  return findOpenSession(context, sessionId);
}

/** Who is signed in beside a bearer of another kind. To know them by, never for a right. */
export function findBrowserSession(context: ServiceContext, request: Request): Session | undefined {
  return findOpenSession(context, cookies.peek(context, cookieOf(request)));
}

export function authenticate(
  context: ServiceContext,
  request: Request,
): { session: Session; account: Account } {
  const session = findSession(context, request);
  if (!session) throw unauthenticated();
  if (!SAFE_METHODS.includes(request.method) && !isFromOwnPage(request)) {
    throw new Refusal(403, 'CSRF_INVALID', 'The page is out of date. Reload it and try again.');
  }
  return { session, account: accountsIn(context).get(session.accountId) };
}

/** No other site can make a browser send a bearer, so only the cookie needs the token. */
export function isFromOwnPage(request: Request): boolean {
  const sent = request.headers.get('X-CSRF-Token') ?? '';
  return bearerOf(request) !== undefined || isSameSecret(sent, csrfTokenOf(request));
}

/** Derived from the caller's credential, so there is nothing to store. */
export function csrfTokenOf(request: Request): string {
  return digest(`csrf ${bearerOf(request) ?? cookieOf(request)}`);
}

function isDesktopClient(request: Request): boolean {
  return request.headers.get('x-velkari-client') === 'desktop';
}

/** Signs the caller in: a browser by cookie, the desktop application by its session header. */
export function signInAs(c: Context, accountId: string, proof?: SignInProof): void {
  const context = c.var as ServiceContext;
  if (isDesktopClient(c.req.raw)) {
    const issued = JSON.stringify(openDesktopSession(context, accountId, c.req.raw, proof));
    c.header(DESKTOP_SESSION_HEADER, Buffer.from(issued).toString('base64url'));
    return;
  }
  // Its cookie is about to be replaced, but its streams and sockets would go on in this browser.
  const former = findSession(context, c.req.raw);
  if (former && former.accountId !== accountId) endSession(context, former);
  setCookie(c, SESSION_COOKIE, openBrowserSession(context, accountId, proof), {
    httpOnly: true,
    sameSite: 'Lax',
    maxAge: SESSION_LIFETIME_MS / SECOND_MS,
  });
}

export function forgetCookie(c: Context): void {
  deleteCookie(c, SESSION_COOKIE);
}

/** Gives the value of the session cookie. */
export function openBrowserSession(
  context: ServiceContext,
  accountId: string,
  proof?: SignInProof,
): string {
  return cookies.issue(context, openSession(context, accountId, 'browser', proof).id);
}

export function openDesktopSession(
  context: ServiceContext,
  accountId: string,
  request?: Request,
  proof?: SignInProof,
): IssuedTokens {
  return issueTokens(context, openSession(context, accountId, 'desktop', proof), request);
}

/** A refresh token works once; the answer holds its successor. */
export function refreshDesktopSession(
  context: ServiceContext,
  refreshToken: string,
  request?: Request,
): IssuedTokens {
  const session = findOpenSession(context, refreshTokens.take(context, refreshToken));
  if (!session) throw unauthenticated();
  return issueTokens(context, session, request);
}

function issueTokens(context: ServiceContext, session: Session, request?: Request): IssuedTokens {
  const said = (header: string) => request?.headers.get(header)?.slice(0, MAX_DEVICE_TEXT) ?? null;
  const device = {
    label: said('x-velkari-device'),
    version: said('x-velkari-desktop-version'),
    seenAt: timestamp(context.clock),
  };
  const sessionId = sessionsIn(context).save({ ...session, device }).id;
  return {
    accessToken: accessTokens.issue(context, sessionId),
    refreshToken: refreshTokens.issue(context, sessionId),
    expiresIn: ACCESS_LIFETIME_MS / SECOND_MS,
  };
}

export function bearerOf(request: Request): string | undefined {
  return request.headers.get('Authorization')?.match(/^Bearer (\S+)$/i)?.[1];
}

function cookieOf(request: Request): string {
  return parseCookies(request.headers.get('Cookie') ?? '', SESSION_COOKIE)[SESSION_COOKIE] ?? '';
}
