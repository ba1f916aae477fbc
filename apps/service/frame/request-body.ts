import { createMiddleware } from 'hono/factory';
import { Refusal } from './refusals.ts';

export const MAX_BODY_BYTES = 1024 * 1024;

export interface UploadRule {
  path: RegExp;
  maxBytes: number;
}

/**
 * Takes in the whole body before the request's transaction begins, so that a slow sender holds
 * nobody up. After it, `c.req.json()` neither waits nor fails.
 */
export function receiveBody(uploads: readonly UploadRule[]) {
  return createMiddleware(async (c, next) => {
    if (c.req.method === 'GET' || c.req.method === 'HEAD') return next();
    const upload = uploads.find(({ path }) => path.test(c.req.path));
    const bytes = await readUpTo(c.req.raw, upload?.maxBytes ?? MAX_BODY_BYTES);
    const isJson = /^application\/json\b/i.test(c.req.header('Content-Type') ?? '');
    // Another site can post a form or plain text here, but not JSON.
    if (bytes.length > 0 && !isJson && !upload) {
      throw new Refusal(415, 'UNSUPPORTED_MEDIA_TYPE', 'Send the body as JSON.');
    }
    const cached =
      isJson || bytes.length === 0
        ? { text: Promise.resolve(checkedJson(bytes.toString() || '{}')) }
        : { arrayBuffer: Promise.resolve(new Uint8Array(bytes).buffer) };
    Object.assign(c.req.bodyCache, cached);
    await next();
  });
}

async function readUpTo(request: Request, maxBytes: number): Promise<Buffer> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  // Read to the end even when it is too much: a sender cut off midway never sees the answer.
  for await (const chunk of request.body ?? []) {
    size += chunk.length;
    if (size <= maxBytes) chunks.push(chunk);
  }
  if (size > maxBytes) throw new Refusal(413, 'PAYLOAD_TOO_LARGE', 'The request is too large.');
  return Buffer.concat(chunks);
}

function checkedJson(text: string): string {
  try {
    JSON.parse(text);
    return text;
  } catch (cause) {
    throw new Refusal(400, 'INVALID_JSON', 'The body is not valid JSON.', { cause });
  }
}
