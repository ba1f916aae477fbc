import { isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

/** Harmless when sent twice, while an answer from before would hide what has changed since. */
const REPEATABLE = endings(
  ...['heartbeat', 'presence', 'typing', 'clock', 'poll', 'agents/me'],
  ...['worlds/*/ticket', 'events/*/media'],
  ...['emergency', 'voice-pause', 'mute', 'read', 'unread', 'assign', 'unassign'],
  ...['labels', 'members', 'reactions', 'messages/*/pin', 'messages/*/save', 'mailboxes/*/actions'],
  ...['payment-instructions', 'communications/policy'],
  ...['check', 'checks', 'preview', 'verify', 'test', 'versions/*/restore', 'revisions/*/restore'],
);

/** Refused when sent twice, and taken back by each other. */
const TURNS = /\/(pause|resume|activate)$/;

/** Ends what another request has made, as "DELETE" does. */
const REMOVAL = /\/(remove|delete|archive|revoke|cancel|discard|terminate|disconnect|end|lift)$/;

/** The keys of requests that may have been carried out without an answer. */
const unanswered = new Map<string, string>();

/**
 * Sends a request under an idempotency key. One that got no answer leaves its key to the next same
 * request, from whichever page, so that nothing is done twice.
 */
export async function withRetryKey<Answer>(
  address: string,
  request: string,
  send: (key: string) => Promise<Answer>,
): Promise<Answer> {
  const identity = `${address} ${request}`;
  const left = unanswered.get(identity);
  // Taken, not shared: the same request made twice at once is meant twice.
  unanswered.delete(identity);
  const key = left ?? crypto.randomUUID();
  try {
    const answer = await send(key);
    if (request.startsWith('DELETE ') || REMOVAL.test(address)) {
      forgetMaking(address.replace(REMOVAL, ''));
    }
    if (TURNS.test(address)) {
      for (const turn of ['pause', 'resume', 'activate'])
        forget(address.replace(TURNS, `/${turn}`));
    }
    return answer;
  } catch (failure) {
    const isUnanswered = left || !isRefusal(failure);
    if (isUnanswered && !isRepeatable(address, request)) remember(identity, key);
    throw failure;
  }
}

/** A version makes a change one of a kind, and its second sending a conflict. */
function isRepeatable(address: string, request: string): boolean {
  if (request.includes('"version":')) return false;
  return /^(PUT|PATCH) /.test(request) || REPEATABLE.test(address);
}

function forget(address: string): void {
  for (const identity of unanswered.keys()) {
    if (identity.startsWith(`${address} `)) unanswered.delete(identity);
  }
}

/**
 * What was removed can be made anew. "recipients/3" may have come from "recipients" as from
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

function endings(...paths: string[]): RegExp {
  return new RegExp(`/(${paths.join('|').replaceAll('*', '[^/]+')})$`);
}
