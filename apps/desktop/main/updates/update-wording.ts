import type { Release } from '#desktop/runtime/runtime.ts';

const MAX_NOTES_LENGTH = 4000;

/** The first match wins: our own signature failure also says "not signed". */
const ERROR_CODES: [pattern: RegExp, code: string][] = [
  [/ERR_VELKARI_UPDATE_SIGNATURE|not signed by Velkari/, 'UPDATE_SIGNATURE_INVALID'],
  [/sha512 checksum mismatch|ERR_CHECKSUM/i, 'UPDATE_CHECKSUM_MISMATCH'],
  [/net::|ENOTFOUND|ECONNREFUSED|ETIMEDOUT|ECONNRESET|socket hang up/i, 'UPDATE_NETWORK'],
  [/ERR_UPDATER_CHANNEL_FILE_NOT_FOUND|404/, 'UPDATE_FEED_UNAVAILABLE'],
  [/code signature|not signed/i, 'UPDATE_CODE_SIGNATURE'],
];

/** The page gets a code, never the updater's text, which can hold paths and addresses. */
export function updateErrorCode({ code = '', message }: { code?: string; message: string }) {
  const text = `${code} ${message}`;
  return ERROR_CODES.find(([pattern]) => pattern.test(text))?.[1] ?? 'UPDATE_FAILED';
}

export function notesText(notes: Release['releaseNotes']): string | null {
  const joined = Array.isArray(notes) ? notes.map(({ note }) => note ?? '').join('\n\n') : notes;
  const plain = String(joined ?? '').replace(/<[^>]*>/g, '');
  return plain.trim().slice(0, MAX_NOTES_LENGTH) || null;
}
