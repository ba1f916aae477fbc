import { isRefusal } from './api-error.ts';

/** Long enough for a look elsewhere. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 10 * 60_000;

/** Harmless when sent twice, while an answer from before would hide what has changed since. */
const REPEATABLE = endings(
  ...['heartbeat', 'presence', 'typing', 'clock', 'poll', 'agents/me'],
  ...['worlds/*/ticket', 'events/*/media'],
  ...['emergency', 'voice-pause', 'mute', 'read', 'unread', 'assign', 'unassign'],
  ...['labels', 'members', 'reactions', 'messages/*/pin', 'messages/*/save', 'mailboxes/*/actions'],
  ...['check', 'checks', 'preview', 'verify', 'test', 'versions/*/restore', 'revisions/*/restore'],
);

/** Refused when sent twice, and taken back by each other. */
const TURNS = /\/(pause|resume|activate)$/;

/** "DELETE recipients/3" and "POST labels/3/remove": what was there can be added anew. */
const REMOVAL = /\/[^/]+(\/remove)?$/;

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
  if (isRepeatable(address, request)) return send(crypto.randomUUID());
  const identity = `${address} ${request}`;
  const left = unanswered.get(identity);
  // Taken, not shared: the same request made twice at once is meant twice.
  unanswered.delete(identity);
  const key = left ?? crypto.randomUUID();
  try {
    const answer = await send(key);
    if (request.startsWith('DELETE ') || address.endsWith('/remove')) {
      forget(address.replace(REMOVAL, ''));
    }
    if (TURNS.test(address)) {
      for (const turn of ['pause', 'resume', 'activate'])
        forget(address.replace(TURNS, `/${turn}`));
    }
    return answer;
  } catch (failure) {
    if (left || !isRefusal(failure)) remember(identity, key);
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

function remember(identity: string, key: string): void {
  unanswered.set(identity, key);
  setTimeout(() => {
    if (unanswered.get(identity) === key) unanswered.delete(identity);
  }, REMEMBERED_MS);
}

function endings(...paths: string[]): RegExp {
  return new RegExp(`/(${paths.join('|').replaceAll('*', '[^/]+')})$`);
}
