import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { DAY_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { findSession } from '#service/frame/credentials.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { decrypt, digest, encrypt } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';

const REMEMBERED_FOR_MS = DAY_MS;
const SWEPT_AT_ONCE = 20;

interface Answer {
  status: number;
  headers: [string, string][];
  body: string;
}

interface RememberedAnswer {
  /** The digest of caller and key. */
  id: string;
  /** The digest of these and the request. */
  fingerprint: string;
  expiresAt: number;
  encrypted: string;
}

const answersIn = sharedCollection<RememberedAnswer>('answers', { indexes: [['expiresAt']] });

const keptByRoute = new WeakSet<Request>();

/** For a route that decides by itself what a repeated key means, such as another try. */
export function takeIdempotencyKey(c: Context): string | undefined {
  keptByRoute.add(c.req.raw);
  return c.req.header('Idempotency-Key');
}

/**
 * A request that repeats an `Idempotency-Key` gets the first answer again and does nothing, after
 * a restart too. Refusals changed nothing, so they are not remembered. Answers can hold links and
 * tokens, so each is encrypted with its own request, which only the caller can make again.
 */
export const rememberAnswers = createMiddleware<PublicEnv>(async (c, next) => {
  const sentKey = c.req.header('Idempotency-Key');
  if (!sentKey || c.req.method === 'GET' || c.req.method === 'HEAD') return next();
  const key = JSON.stringify([callerOf(c), sentKey]);
  const { pathname, search } = new URL(c.req.url);
  const request = `${key} ${c.req.method} ${pathname}${search} ${await c.req.text()}`;
  const names = { id: digest(key), fingerprint: digest(request) };

  const known = answersIn(c.var).find(names.id);
  if (known && c.var.clock.now() < known.expiresAt) {
    if (known.fingerprint !== names.fingerprint) {
      throw conflict('IDEMPOTENCY_CONFLICT', 'This key was already used for another request.');
    }
    return responseOf(JSON.parse(decrypt(known.encrypted, request)));
  }

  await next();
  const isJson = c.res.headers.get('Content-Type')?.startsWith('application/json');
  if (!c.res.ok || (c.res.body && !isJson) || keptByRoute.has(c.req.raw)) return;
  const answer = { status: c.res.status, headers: [...c.res.headers], body: await c.res.text() };
  remember(c.var, { ...names, encrypted: encrypt(JSON.stringify(answer), request) });
  c.res = responseOf(answer);
});

function remember(context: ServiceContext, answer: Omit<RememberedAnswer, 'expiresAt'>): void {
  const answers = answersIn(context);
  const now = context.clock.now();
  const oldest = { orderBy: 'expiresAt', limit: SWEPT_AT_ONCE } as const;
  for (const { id } of answers.where({ expiresAt: { upTo: now } }, oldest)) answers.remove(id);
  answers.save({ ...answer, expiresAt: now + REMEMBERED_FOR_MS });
}

/** Its link is the proof, and it ends the sessions of whoever asks. */
const PASSWORD_RESET = /\/auth\/password\/reset$/;

/** This runs before any route's checks, so only the very same credentials may find an answer. */
function callerOf(c: Context<PublicEnv>): (string | undefined)[] {
  if (PASSWORD_RESET.test(c.req.path)) return [];
  const session = findSession(c.var, c.req.raw);
  if (session?.client === 'desktop') return [session.id];
  return [session?.id, c.req.header('X-CSRF-Token'), c.req.header('Authorization')];
}

function responseOf({ body, status, headers }: Answer): Response {
  return new Response(body || null, { status, headers });
}
