import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { DAY_MS } from '#service/frame/clock.ts';
import { findSession, isFromOwnPage } from '#service/frame/credentials.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { keptInMemory } from '#service/store/memory.ts';

const REMEMBERED_FOR_MS = DAY_MS;

interface Answer {
  status: number;
  headers: [string, string][];
  body: string;
}

interface RememberedAnswer extends Answer {
  /** The digest of caller, key and request. */
  fingerprint: string;
  expiresAt: number;
}

/** By the digest of caller and key, the oldest first. */
const answersIn = keptInMemory(() => new Map<string, RememberedAnswer>());

const keptByRoute = new WeakSet<Request>();

/** For a route that decides by itself what a repeated key means, such as another try. */
export function takeIdempotencyKey(c: Context): string | undefined {
  keptByRoute.add(c.req.raw);
  return c.req.header('Idempotency-Key');
}

/**
 * A request that repeats an `Idempotency-Key` gets the first answer again and does nothing.
 * Refusals changed nothing, so they are not remembered.
 */
export const rememberAnswers = createMiddleware<PublicEnv>(async (c, next) => {
  const sentKey = c.req.header('Idempotency-Key');
  if (!sentKey || c.req.method === 'GET' || c.req.method === 'HEAD') return next();
  const caller = JSON.stringify([callerOf(c), sentKey]);
  const { pathname, search } = new URL(c.req.url);
  const id = digest(caller);
  const fingerprint = digest(
    `${caller} ${c.req.method} ${pathname}${search} ${await c.req.text()}`,
  );

  const { clock, store } = c.var;
  const answers = answersIn(c.var);
  for (const [old, { expiresAt }] of answers) {
    if (clock.now() < expiresAt) break;
    answers.delete(old);
  }
  const known = answers.get(id);
  if (known) {
    if (known.fingerprint === fingerprint) return responseOf(known);
    throw conflict('IDEMPOTENCY_CONFLICT', 'This key was already used for another request.');
  }

  await next();
  const isJson = c.res.headers.get('Content-Type')?.startsWith('application/json');
  if (!c.res.ok || (c.res.body && !isJson) || keptByRoute.has(c.req.raw)) return;
  const answer = { status: c.res.status, headers: [...c.res.headers], body: await c.res.text() };
  const expiresAt = clock.now() + REMEMBERED_FOR_MS;
  store.afterCommit(() => answers.set(id, { ...answer, fingerprint, expiresAt }));
  c.res = responseOf(answer);
});

/** Its link is the proof, and it ends the sessions of whoever asks. */
const PASSWORD_RESET = /\/auth\/password\/reset$/;

/**
 * This runs before any route's checks, so it has to know the caller by itself. Who had to sign in
 * again repeats what was sent before, so that the account counts and not the session.
 */
function callerOf(c: Context<PublicEnv>): (string | undefined)[] {
  if (PASSWORD_RESET.test(c.req.path)) return [];
  const session = findSession(c.var, c.req.raw);
  if (session && isFromOwnPage(c.req.raw)) return [session.accountId];
  return [session?.id, c.req.header('X-CSRF-Token'), c.req.header('Authorization')];
}

function responseOf({ body, status, headers }: Answer): Response {
  return new Response(body || null, { status, headers });
}
