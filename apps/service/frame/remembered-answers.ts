import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { DAY_MS } from './clock.ts';
import { findSession } from './credentials.ts';
import { conflict } from './refusals.ts';
import type { PublicEnv } from './route.ts';
import { digest } from './secrets.ts';

const REMEMBERED_FOR_MS = DAY_MS;
const MAX_REMEMBERED = 2000;

interface Answer {
  fingerprint: string;
  expiresAt: number;
  status: number;
  headers: Headers;
  body: string;
}

/**
 * A request that repeats an `Idempotency-Key` gets the first answer again and does nothing.
 * Refusals changed nothing, so they are not remembered. Answers can hold links and tokens, which
 * is why they stay in memory and never reach the data file.
 */
export function rememberAnswers() {
  const answers = new Map<string, Answer>();

  function remember(key: string, answer: Answer): void {
    answers.delete(key);
    answers.set(key, answer);
    const [oldest] = answers.keys();
    if (oldest && answers.size > MAX_REMEMBERED) answers.delete(oldest);
  }

  return createMiddleware<PublicEnv>(async (c, next) => {
    const sentKey = c.req.header('Idempotency-Key');
    if (!sentKey || c.req.method === 'GET' || c.req.method === 'HEAD') return next();
    const { clock, store } = c.var;
    const key = digest(JSON.stringify([callerOf(c), sentKey]));
    const { pathname, search } = new URL(c.req.url);
    const fingerprint = digest(`${c.req.method} ${pathname}${search} ${await c.req.text()}`);

    const known = answers.get(key);
    if (known && clock.now() < known.expiresAt) return repeat(known, fingerprint);

    await next();
    if (!c.res.ok || !c.res.headers.get('Content-Type')?.startsWith('application/json')) return;
    const { status, headers } = c.res;
    const expiresAt = clock.now() + REMEMBERED_FOR_MS;
    const answer = { fingerprint, expiresAt, status, headers, body: await c.res.text() };
    store.afterCommit(() => remember(key, answer));
    c.res = repeat(answer, fingerprint);
  });
}

/** This runs before any route's checks, so only the very same credentials may find an answer. */
function callerOf(c: Context<PublicEnv>): (string | undefined)[] {
  const session = findSession(c.var, c.req.raw);
  if (session?.client === 'desktop') return [session.id];
  return [session?.id, c.req.header('X-CSRF-Token'), c.req.header('Authorization')];
}

function repeat(answer: Answer, fingerprint: string): Response {
  if (answer.fingerprint !== fingerprint) {
    throw conflict('IDEMPOTENCY_CONFLICT', 'This key was already used for another request.');
  }
  return new Response(answer.body, { status: answer.status, headers: new Headers(answer.headers) });
}
