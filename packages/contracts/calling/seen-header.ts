export const SEEN_HEADER = 'Velkari-Seen';

/**
 * What was on the screen travels beside the body: some bodies may hold nothing more, and a request
 * that is made again after a lost answer stays the same. Other services pass it by.
 */
export function seenHeader(seen: object | undefined): Record<string, string> {
  return seen ? { [SEEN_HEADER]: encodeURIComponent(JSON.stringify(seen)) } : {};
}

export function readSeen(header: string | undefined): unknown {
  return header ? JSON.parse(decodeURIComponent(header)) : {};
}
