import type { Context, Hono, MiddlewareHandler } from 'hono';
import { createMiddleware } from 'hono/factory';
import { matchedRoutes } from 'hono/route';
import { mimeTypeOf } from '#contracts/uploads.ts';
import { wrongSize } from '#service/bytes/base64.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { Refusal } from './refusals.ts';
import type { PublicEnv } from './route.ts';

export const MAX_BODY_BYTES = 1024 * 1024;

/** A body of raw bytes, which lies on disk by now. */
export interface Upload {
  /** As the sender declared it, without parameters. */
  type: string;
  size: number;
  /** Without this call, and unless the request succeeds, the bytes are thrown away. */
  keep(): StoredBytes;
}

/** The whole body: JSON as its text, raw bytes as their digest and their place. */
interface Arrival {
  text: string;
  received?: StoredBytes;
}

type Intake = (c: Context<PublicEnv>) => Promise<Arrival>;

/** Ends the trial run of a route: every check in front of its large body is passed. */
class CallerAdmitted extends Error {}

const intakes = new WeakMap<object, Intake>();
const arrivals = new WeakMap<Request, Arrival>();

/** After a route's checks: lets it take JSON above the usual size. */
export function takesJson(maxBytes: number): MiddlewareHandler {
  const gate = createMiddleware(async (c, next) => {
    if (!arrivals.has(c.req.raw)) throw new CallerAdmitted();
    await next();
  });
  intakes.set(gate, (c) => receiveJson(c.req.raw, maxBytes));
  return gate;
}

/** After a route's checks: lets its JSON carry a file of `maxBytes`, for `decodeBase64`. */
export function takesBase64(maxBytes: number): MiddlewareHandler {
  return takesJson(Math.ceil((maxBytes * 4) / 3) + MAX_BODY_BYTES);
}

/** After a route's checks: streams a body of any type to disk, and gives it as `c.var.upload`. */
export function takesBytes(maxBytes: number) {
  type Env = { Variables: PublicEnv['Variables'] & { upload: Upload } };
  const gate = createMiddleware<Env>(async (c, next) => {
    const received = arrivals.get(c.req.raw)?.received;
    if (!received) throw new CallerAdmitted();
    if (received.size === 0) throw wrongSize(maxBytes);
    const type = mimeTypeOf(c.req.header('Content-Type')?.split(';')[0] ?? '');
    c.set('upload', { type, size: received.size, keep: () => c.var.bytes.adopt(received) });
    await next();
  });
  intakes.set(gate, async (c) => {
    const received = await c.var.bytes.receive(chunksUpTo(c.req.raw, maxBytes));
    return { text: received.sha256, received };
  });
  return gate;
}

/**
 * After a route's checks: takes what an HTML form sends, as `c.var.form`. Any website can post
 * here, so the address must carry a secret, or the route be open to everybody.
 */
export function takesForm() {
  type Env = { Variables: PublicEnv['Variables'] & { form: URLSearchParams } };
  const gate = createMiddleware<Env>(async (c, next) => {
    const arrival = arrivals.get(c.req.raw);
    if (!arrival) throw new CallerAdmitted();
    c.set('form', new URLSearchParams(arrival.text));
    await next();
  });
  intakes.set(gate, async (c) => ({ text: await receiveText(c.req.raw, MAX_BODY_BYTES) }));
  return gate;
}

/**
 * Takes in the body outside any transaction, so that a slow sender holds nobody up. After it,
 * `c.req.json()` neither waits nor fails. A route with a large body runs twice: on trial up to its
 * `takes…`, so that nothing of a stranger's is stored, and again in full once all has arrived.
 */
export function receiveBody(runAgain: Hono<PublicEnv>['fetch']) {
  return createMiddleware<PublicEnv>(async (c, next) => {
    if (c.req.method === 'GET' || c.req.method === 'HEAD') return next();
    const request = c.req.raw;
    const intake = awaitedIntake(c);
    if (!intake) {
      const { text } = arrivals.get(request) ?? (await receiveJson(request, MAX_BODY_BYTES));
      Object.assign(c.req.bodyCache, { text: Promise.resolve(text) });
      return next();
    }

    try {
      return await next();
    } catch (outcome) {
      if (!(outcome instanceof CallerAdmitted)) {
        await skipBody(request);
        throw outcome;
      }
    }
    const arrival = await intake(c);
    arrivals.set(request, arrival);
    try {
      return await runAgain(request, c.env);
    } finally {
      if (arrival.received) c.var.bytes.discard(arrival.received.id);
    }
  });
}

/** During the trial run, when the body has not been read. */
export function isBodyAwaited(c: Context): boolean {
  return awaitedIntake(c) !== undefined;
}

function awaitedIntake(c: Context): Intake | undefined {
  if (arrivals.has(c.req.raw)) return undefined;
  return matchedRoutes(c)
    .map(({ handler }) => intakes.get(handler))
    .find(Boolean);
}

async function receiveText(request: Request, maxBytes: number): Promise<string> {
  const chunks: Uint8Array[] = [];
  for await (const chunk of chunksUpTo(request, maxBytes)) chunks.push(chunk);
  return Buffer.concat(chunks).toString();
}

async function receiveJson(request: Request, maxBytes: number): Promise<Arrival> {
  const text = await receiveText(request, maxBytes);
  if (!text) return { text: '{}' };
  // Another site can post a form or plain text here, but not JSON.
  if (!/^application\/json\b/i.test(request.headers.get('Content-Type') ?? '')) {
    throw new Refusal(415, 'UNSUPPORTED_MEDIA_TYPE', 'Send the body as JSON.');
  }
  try {
    JSON.parse(text);
    return { text };
  } catch (cause) {
    throw new Refusal(400, 'INVALID_JSON', 'The body is not valid JSON.', { cause });
  }
}

/** Reads to the end even when it is too much: a sender cut off midway never sees the answer. */
async function* chunksUpTo(request: Request, maxBytes: number): AsyncGenerator<Uint8Array> {
  let size = 0;
  try {
    for await (const chunk of request.body ?? []) {
      size += chunk.length;
      if (size <= maxBytes) yield chunk;
    }
  } catch (cause) {
    throw new Refusal(400, 'INCOMPLETE_BODY', 'The request broke off.', { cause });
  }
  if (size > maxBytes) throw new Refusal(413, 'PAYLOAD_TOO_LARGE', 'The request is too large.');
}

async function skipBody(request: Request): Promise<void> {
  for await (const _chunk of chunksUpTo(request, Number.POSITIVE_INFINITY));
}
