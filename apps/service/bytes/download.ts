import { Readable } from 'node:stream';
import type { HonoRequest } from 'hono';
import { ANY_BYTES } from '#contracts/uploads.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import type { StoredBytes } from './byte-store.ts';
import { pictureTypeOf, SIGNATURE_BYTES } from './pictures.ts';

export interface Download {
  name: string;
  /** As the sender declared it; it is passed on only where that is harmless. */
  type: string;
  /** Stored, or made for this answer, as an export is. */
  content: StoredBytes | Uint8Array | string;
  /** A wish, granted to raster pictures, sound and video only. */
  inline?: boolean;
}

interface Range {
  start: number;
  end: number;
}

const PLAYABLE = /^(audio|video)\/[a-z0-9.-]+$/;
// Never a script, a style sheet or a page: these files come from the application's own origin.
const HARMLESS = /^(application\/(pdf|json|zip)|text\/(csv|plain|calendar)|image\/svg\+xml)$/;

/** The one way in which a file leaves the service. */
export function download(c: { var: ServiceContext; req: HonoRequest }, file: Download): Response {
  const { size, beginning, body } = open(c.var, file.content);
  const declared = file.type.toLowerCase().replace(/\s*;.*/s, '');
  const showable = pictureTypeOf(beginning) ?? (PLAYABLE.test(declared) ? declared : undefined);
  const isInline = file.inline && showable;
  const range = rangeOf(c.req.header('Range'), size);

  const headers = new Headers({
    'Content-Type': showable ?? (HARMLESS.test(declared) ? declared : ANY_BYTES),
    'Content-Length': String(range ? range.end - range.start + 1 : size),
    'Content-Disposition': `${isInline ? 'inline' : 'attachment'}; ${nameParameters(file.name)}`,
    'X-Content-Type-Options': 'nosniff',
    'Accept-Ranges': 'bytes',
  });
  if (!isInline) headers.set('Content-Security-Policy', "default-src 'none'; sandbox");
  if (range) headers.set('Content-Range', `bytes ${range.start}-${range.end}/${size}`);
  // Nobody would read the body of a HEAD, and its file would stay open.
  const content = c.req.method === 'HEAD' ? null : body(range);
  return new Response(content as BodyInit | null, { status: range ? 206 : 200, headers });
}

function open({ bytes }: ServiceContext, content: Download['content']) {
  if (typeof content === 'string' || content instanceof Uint8Array) {
    const whole = Buffer.from(content);
    const body = (range?: Range) => (range ? whole.subarray(range.start, range.end + 1) : whole);
    return { size: whole.length, beginning: whole, body };
  }
  // Counted in chunks; left to itself the adapter reads far ahead of a slow receiver.
  const strategy = { highWaterMark: 1 };
  const body = (range?: Range) => Readable.toWeb(bytes.stream(content, range), { strategy });
  return { size: content.size, beginning: bytes.read(content, SIGNATURE_BYTES), body };
}

/** Players seek by asking from an offset. Any other wish may be answered with the whole. */
function rangeOf(header: string | undefined, size: number): Range | undefined {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(header ?? '') ?? [];
  const range = { start: Number(from), end: Math.min(Number(to || size), size - 1) };
  return range.start <= range.end ? range : undefined;
}

function nameParameters(name: string): string {
  // Without folders, half characters, and the overrides that make "fdp.exe" read "exe.pdf".
  const safe = name.replace(/[/\\\p{Cc}\p{Cs}\u202a-\u202e\u2066-\u2069]/gu, '_') || 'file';
  const plain = safe.replace(/[^\w .()-]/g, '_');
  const exact = encodeURIComponent(safe).replace(
    /['()*]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`,
  );
  return `filename="${plain}"; filename*=UTF-8''${exact}`;
}
