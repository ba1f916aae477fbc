/*
 * Turns a link handed over by the system into one of a few known shapes, and such a shape into a
 * route of the application. `parseDeepLink` checks the raw text, splits and decodes it, and passes
 * the parts to `placeLink` or, for sign-in, to `authLink`; whatever fits no shape gives null.
 * `deepLinkPath` then builds the route from the parsed fields, never from the raw text.
 * `sanitizeRoute` is a separate check for routes that come as plain text.
 */
import { DESKTOP_SCHEME } from './desktop.ts';

export type DeepLink =
  | { kind: 'world'; company: string; world?: string }
  | { kind: 'room'; company: string; world?: string; room: string }
  | { kind: 'person'; company: string; person: string }
  | { kind: 'meeting'; company: string; meeting: string }
  | { kind: 'auth-callback'; code: string; state: string }
  | { kind: 'auth-error'; error: string; state: string };

const MAX_LINK_LENGTH = 2048;
const MAX_ROUTE_LENGTH = 512;
const MAX_ERROR_LENGTH = 64;

/**
 * One to 80 characters, with no hyphen at either end: the two outer ones and up to 78 between
 * them.
 */
const SLUG = /^[a-z0-9](?:[a-z0-9-]{0,78}[a-z0-9])?$/;
const ID = /^[\w-]{1,128}$/;
const AUTH_STATE = /^[\w-]{32,128}$/;
const AUTH_CODE = /^[\w-]{32,256}$/;
/** Looked for in the raw text, because the URL parser would resolve them without a trace. */
const PATH_TRICKS = /\\|%2e|(?:^|\/)\.{1,2}(?:[/?#]|$)/i;
/**
 * The word must end at a slash, a question mark or the end of the text, so "/api/v1" is barred and
 * "/apiary" is not.
 */
const NOT_A_PAGE = /^\/(?:api|auth|login|sign-in|signin|logout|oauth)(?:[/?]|$)/i;

/** Any web page can make the system hand such a link over: only the known shapes pass. */
export function parseDeepLink(raw: unknown): DeepLink | null {
  if (typeof raw !== 'string' || raw.length > MAX_LINK_LENGTH) return null;
  if (PATH_TRICKS.test(raw) || !URL.canParse(raw)) return null;
  const url = new URL(raw);
  if (url.protocol !== `${DESKTOP_SCHEME}:` || url.username || url.password || url.port) {
    return null;
  }
  // Splitting comes before decoding, so an encoded slash stays inside its part, and the patterns
  // refuse it: "acme%2Fapi" is one bad company, not a company and a world. Empty parts are
  // dropped, which makes doubled and trailing slashes harmless.
  const [kind, ...parts] = [url.host, ...url.pathname.split('/')].filter(Boolean).map(decodePart);
  if (kind !== 'auth') return placeLink(kind, parts);
  return parts.length === 1 && parts[0] === 'callback' ? authLink(url.searchParams) : null;
}

function decodePart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part; // It keeps its percent sign, which no pattern accepts.
  }
}

/**
 * A missing company becomes an empty text, which `SLUG` refuses.
 */
function placeLink(kind: string | undefined, [company = '', ...ids]: string[]): DeepLink | null {
  if (!SLUG.test(company) || ids.length > 2 || !ids.every((id) => ID.test(id))) return null;
  const [first, second] = ids;
  if (!first) return kind === 'world' ? { kind, company } : null;
  // Only a room takes two ids, and then the world comes first: "room/acme/w1/r7" is room r7 in
  // world w1, while "room/acme/r7" names no world.
  if (second) return kind === 'room' ? { kind, company, world: first, room: second } : null;
  switch (kind) {
    case 'world':
      return { kind, company, world: first };
    case 'room':
      return { kind, company, room: first };
    case 'person':
      return { kind, company, person: first };
    case 'meeting':
      return { kind, company, meeting: first };
    default:
      return null;
  }
}

/**
 * The state is required for failures as well as successes. An error takes precedence over a code,
 * and is cut to its limit where a code of the wrong length is refused.
 */
function authLink(query: URLSearchParams): DeepLink | null {
  const state = query.get('state') ?? '';
  if (!AUTH_STATE.test(state)) return null;
  const error = query.get('error');
  if (error) return { kind: 'auth-error', error: error.slice(0, MAX_ERROR_LENGTH), state };
  const code = query.get('code') ?? '';
  return AUTH_CODE.test(code) ? { kind: 'auth-callback', code, state } : null;
}

/**
 * Null for both sign-in kinds, which lead to no page.
 */
export function deepLinkPath(link: DeepLink): string | null {
  switch (link.kind) {
    case 'world':
      return worldRoute(link);
    case 'room':
      return `${worldRoute(link)}?room=${encodeURIComponent(link.room)}`;
    case 'person':
      return `${worldRoute(link)}?person=${encodeURIComponent(link.person)}`;
    case 'meeting':
      return `/app${worldRoute(link)}/meetings?meeting=${encodeURIComponent(link.meeting)}`;
    default:
      return null;
  }
}

function worldRoute({ company, world }: { company: string; world?: string }): string {
  return `/${encodeURIComponent(company)}${world ? `/${encodeURIComponent(world)}` : ''}`;
}

/** The one rule for a route from any source: a page of ours, not an API or a sign-in step. */
export function sanitizeRoute(value: unknown): string | null {
  if (typeof value !== 'string' || value.length > MAX_ROUTE_LENGTH) return null;
  // The character after the first slash may be neither slash nor backslash, since browsers read
  // both as the start of a host. Whitespace is refused anywhere because URL parsers drop tabs and
  // line breaks, which would bring two slashes together.
  return /^\/(?![/\\])\S*$/.test(value) && !NOT_A_PAGE.test(value) ? value : null;
}
