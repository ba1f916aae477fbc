import { isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

/** Signs of life, and passes that are soon used up: an answer from before would be worthless. */
const MOMENTARY = /\/(heartbeat|presence|typing|poll|worlds\/[^/]+\/ticket|events\/[^/]+\/media)$/;

/** Harmless when done twice, while an answer from before could report what has changed since. */
const REPEATABLE =
  /\/(emergency|voice-pause|mute|read|unread|checks?|preview|(versions|revisions)\/[^/]+\/restore|domains\/[^/]+\/verify|(rules|articles)\/test)$/;

/** One more task or comment takes nothing back that was added before. */
const ADDITION = /\/(?!(re)?actions$|status$)([a-z-]+s|leave|reply)$/;

const OPPOSITES = /\/(archive|restore|activate|pause|resume|assign|unassign)$/;
const REMOVAL = /(\/[^/]*\d[^/]*)?\/remove$/;
const LAST_ID = /\/[^/]*\d[^/]*$/;

/** By place, the keys of requests that may have been carried out without an answer. */
const unanswered = new Map<string, Map<string, string>>();

/**
 * Sends a request under an idempotency key. One that got no answer leaves its key to the next same
 * request, from whichever page, so that nothing is done twice.
 */
export async function withRetryKey<Answer>(
  address: string,
  request: string,
  send: (key: string) => Promise<Answer>,
): Promise<Answer> {
  if (MOMENTARY.test(address) || REPEATABLE.test(address)) return send(crypto.randomUUID());
  const place = placeOf(address, request);
  const identity = `${address} ${request}`;
  const left = unanswered.get(place)?.get(identity);
  // Taken, not shared: the same request made twice at once is meant twice.
  unanswered.get(place)?.delete(identity);
  const key = left ?? crypto.randomUUID();
  try {
    const answer = await send(key);
    // What came after it counts: a tick that was set, taken away and set again is set anew.
    if (!(request.startsWith('POST ') && ADDITION.test(address))) unanswered.delete(place);
    return answer;
  } catch (failure) {
    if (left || !isRefusal(failure)) remember(place, identity, key);
    throw failure;
  }
}

/** What can take each other back shares one: "assign" and "unassign", "labels" and "labels/7/remove". */
function placeOf(address: string, request: string): string {
  if (request.startsWith('DELETE ')) return address.replace(LAST_ID, '');
  return address.replace(REMOVAL, '').replace(OPPOSITES, '/state');
}

function remember(place: string, identity: string, key: string): void {
  const keys = unanswered.get(place) ?? new Map<string, string>();
  unanswered.set(place, keys.set(identity, key));
  setTimeout(() => {
    if (keys.get(identity) === key) keys.delete(identity);
  }, REMEMBERED_MS);
}
