import type { Context, MiddlewareHandler } from 'hono';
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

const intakes = new WeakMap<object, Intake>();
const arrivals = new WeakMap<Request, Arrival>();

/** Lets a route take JSON above the usual size. */
export function takesJson(maxBytes: number): MiddlewareHandler {
  const gate = createMiddleware((_c, next) => next());
  intakes.set(gate, (c) => receiveJson(c.req.raw, maxBytes));
  return gate;
}

/** Lets a route's JSON carry a file of `maxBytes`, for `decodeBase64`. */
export function takesBase64(maxBytes: number): MiddlewareHandler {
  return takesJson(Math.ceil((maxBytes * 4) / 3) + MAX_BODY_BYTES);
}

/** Streams a route's body of any type to disk, and gives it as `c.var.upload`. */
export function takesBytes(maxBytes: number) {
  type Env = { Variables: PublicEnv['Variables'] & { upload: Upload } };
  const gate = createMiddleware<Env>(async (c, next) => {
    const received = arrivals.get(c.req.raw)?.received;
    if (!received?.size) throw wrongSize(maxBytes);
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
 * Takes what an HTML form sends, as `c.var.form`. Any website can post here, so the address must
 * carry a secret, or the route be open to everybody.
 */
export function takesForm() {
  type Env = { Variables: PublicEnv['Variables'] & { form: URLSearchParams } };
  const gate = createMiddleware<Env>(async (c, next) => {
    c.set('form', new URLSearchParams(await c.req.text()));
    await next();
  });
  intakes.set(gate, async (c) => ({ text: await receiveText(c.req.raw, MAX_BODY_BYTES) }));
  return gate;
}

/**
 * Takes in the body before any check and outside any transaction, so that a slow sender holds
 * nobody up. After it, `c.req.json()` neither waits nor fails.
 */
export const receiveBody = createMiddleware<PublicEnv>(async (c, next) => {
  if (c.req.method === 'GET' || c.req.method === 'HEAD') return next();
  const handlers = matchedRoutes(c).map(({ handler }) => handler);
  const intake = handlers.map((handler) => intakes.get(handler)).find(Boolean);
  const arrival = await (intake?.(c) ?? receiveJson(c.req.raw, MAX_BODY_BYTES));
  arrivals.set(c.req.raw, arrival);
  Object.assign(c.req.bodyCache, { text: Promise.resolve(arrival.text) });
  try {
    await next();
  } finally {
    if (arrival.received) c.var.bytes.discard(arrival.received.id);
  }
});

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
