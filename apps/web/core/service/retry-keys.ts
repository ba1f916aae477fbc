import { isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

/** Signs of life, and passes that are soon used up: an answer from before would be worthless. */
const MOMENTARY = /\/(heartbeat|presence|typing|poll|worlds\/[^/]+\/ticket|events\/[^/]+\/media)$/;

/** Harmless when done twice, while an answer from before could report what was undone since. */
const REPEATABLE = /\/(emergency|voice-pause|mute|(versions|revisions)\/[^/]+\/restore)$/;

/** By address, the keys of requests that may have been carried out without an answer. */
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
  const left = unanswered.get(address)?.get(request);
  // Taken, not shared: the same request made twice at once is meant twice.
  unanswered.get(address)?.delete(request);
  const key = left ?? crypto.randomUUID();
  try {
    const answer = await send(key);
    // What came after it counts: a tick that was set, taken away and set again is set anew.
    unanswered.delete(address);
    return answer;
  } catch (failure) {
    if (left || !isRefusal(failure)) remember(address, request, key);
    throw failure;
  }
}

function remember(address: string, request: string, key: string): void {
  const keys = unanswered.get(address) ?? new Map<string, string>();
  unanswered.set(address, keys.set(request, key));
  setTimeout(() => {
    if (keys.get(request) === key) keys.delete(request);
  }, REMEMBERED_MS);
}
