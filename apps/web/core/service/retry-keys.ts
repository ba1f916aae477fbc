import type { Repetition } from '#contracts/calling/caller.ts';
import { sha256Hex } from '#core/browser/sha256.ts';
import { ApiError, isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

const VERSION = /"version":(\d+)/;

/** Calls that take back what another has done, or the same one with another choice: it can be done anew. */
const TAKES_BACK =
  /\/(?:bookings\/[^/]+\/action|archive|bulk|cancel|delete|discard|disconnect|end|lift|pause|remove|resume|revoke|stop|terminate)$/;

/** A meeting's end is no call of its own, but one of all that is done in it. */
const ENDS_MEETING = '"action":"end"';

interface Unanswered {
  key: string;
  /** Of the record that it changes. */
  version: number;
}

/**
 * What may have been carried out without an answer, by address and digest: the requests themselves
 * may hold a password.
 */
const unanswered = new Map<string, Unanswered>();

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
 * request, from whichever page, so that nothing is done twice. Had it been done, the page may name by
 * now what came of it: `asBefore` puts the version into the body that it had.
 */
export async function withRetryKey<Answer>(
  address: string,
  request: string,
  send: (key: string, asBefore: (body: string) => string) => Promise<Answer>,
  repetition: Repetition = {},
): Promise<Answer> {
  const { repeatable = false, steps = 1 } = repetition;
  const version = versionIn(request);
  // Most are sent at once, as a page that is being closed waits for nothing.
  const left = hasUnanswered(address)
    ? take(await identityOf(address, request), version, steps)
    : undefined;
  const sent = left ?? { key: crypto.randomUUID(), version };
  const isOlder = sent.version !== version;
  const asBefore = (body: string) => body.replace(VERSION, `"version":${sent.version}`);
  try {
    const answer = await noticingDoubt(() => send(sent.key, asBefore));
    if (request.startsWith('DELETE ')) forgetMaking(address);
    else if (TAKES_BACK.test(address) || request.includes(ENDS_MEETING))
      forgetMaking(address.replace(/\/[^/]+$/, ''));
    return answer;
  } catch (failure) {
    // It had never arrived, and the newer version is a colleague's.
    if (isOlder && isRefusal(failure)) return withRetryKey(address, request, send, repetition);
    if ((left || !isRefusal(failure)) && isOneOfAKind(request, repeatable)) {
      remember(await identityOf(address, request), sent);
    }
    throw failure;
  }
}

/** A version makes any change one of a kind, and its second sending a conflict. */
function isOneOfAKind(request: string, repeatable: boolean): boolean {
  return VERSION.test(request) || !(repeatable || /^(PUT|PATCH) /.test(request));
}

function versionIn(request: string): number {
  return Number(request.match(VERSION)?.[1] ?? 0);
}

async function identityOf(address: string, request: string): Promise<string> {
  return `${address} ${await sha256Hex(new Blob([request.replace(VERSION, '')]))}`;
}

function hasUnanswered(address: string): boolean {
  return [...unanswered.keys()].some((identity) => identity.startsWith(`${address} `));
}

/**
 * Taken, not shared: the same request made twice at once is meant twice. So is one that is made after
 * yet another change.
 */
function take(identity: string, version: number, steps: number): Unanswered | undefined {
  const left = unanswered.get(identity);
  unanswered.delete(identity);
  const isSame = left && version >= left.version && version <= left.version + steps;
  return isSame ? left : undefined;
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

function remember(identity: string, sent: Unanswered): void {
  unanswered.set(identity, sent);
  setTimeout(() => {
    if (unanswered.get(identity) === sent) unanswered.delete(identity);
  }, REMEMBERED_MS);
}
