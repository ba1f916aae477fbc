import type { Repetition } from '#contracts/calling/caller.ts';
import { sha256Hex } from '#core/browser/sha256.ts';
import { ApiError, isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

/**
 * The keys of requests that may have been carried out without an answer, by address and digest: the
 * requests themselves may hold a password.
 */
const unanswered = new Map<string, string>();

const inDoubt = new WeakSet<object>();

/** Whether what was asked for may have been done, although this failure came of it. */
export function mayBeDone(failure: unknown): boolean {
  // Who is to sign in or to wait has been turned away at the door.
  const isTurnedAway = failure instanceof ApiError && failure.status < 500;
  return failure instanceof Error && !isTurnedAway && inDoubt.has(failure);
}

/** Lets `mayBeDone` know of a change that was sent and got no answer. */
export async function noticingDoubt<Answer>(send: () => Promise<Answer>): Promise<Answer> {
  const wasOffline = globalThis.navigator?.onLine === false;
  try {
    return await send();
  } catch (failure) {
    if (!wasOffline && failure instanceof Error && !isRefusal(failure)) inDoubt.add(failure);
    throw failure;
  }
}

/**
 * Sends a request under an idempotency key. One that got no answer leaves its key to the next same
 * request, from whichever page, so that nothing is done twice.
 */
export async function withRetryKey<Answer>(
  address: string,
  request: string,
  send: (key: string) => Promise<Answer>,
  { repeatable = false, undoes = false }: Repetition = {},
): Promise<Answer> {
  // Most are sent at once, as a page that is being closed waits for nothing.
  const left = hasUnanswered(address) ? take(await identityOf(address, request)) : undefined;
  const key = left ?? crypto.randomUUID();
  try {
    const answer = await noticingDoubt(() => send(key));
    if (request.startsWith('DELETE ')) forgetMaking(address);
    else if (undoes) forgetMaking(address.replace(/\/[^/]+$/, ''));
    return answer;
  } catch (failure) {
    if ((left || !isRefusal(failure)) && isOneOfAKind(request, repeatable)) {
      remember(await identityOf(address, request), key);
    }
    throw failure;
  }
}

/** A version makes any change one of a kind, and its second sending a conflict. */
function isOneOfAKind(request: string, repeatable: boolean): boolean {
  return request.includes('"version":') || !(repeatable || /^(PUT|PATCH) /.test(request));
}

async function identityOf(address: string, request: string): Promise<string> {
  return `${address} ${await sha256Hex(new Blob([request]))}`;
}

function hasUnanswered(address: string): boolean {
  return [...unanswered.keys()].some((identity) => identity.startsWith(`${address} `));
}

/** Taken, not shared: the same request made twice at once is meant twice. */
function take(identity: string): string | undefined {
  const key = unanswered.get(identity);
  unanswered.delete(identity);
  return key;
}

/**
 * What was taken back can be done anew. "recipients/3" may have come from "recipients" as from
 * "recipients/self", so that one word in common at their ends is enough.
 */
function forgetMaking(removed: string): void {
  const place = endOf(removed);
  for (const identity of unanswered.keys()) {
    const [address = ''] = identity.split(' ');
    if (endOf(address).some((word) => place.includes(word))) unanswered.delete(identity);
  }
}

function endOf(address: string): string[] {
  return address.split('/').slice(-2);
}

function remember(identity: string, key: string): void {
  unanswered.set(identity, key);
  setTimeout(() => {
    if (unanswered.get(identity) === key) unanswered.delete(identity);
  }, REMEMBERED_MS);
}
