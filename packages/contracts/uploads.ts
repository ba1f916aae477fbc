// How large a file may be. Chat, work email and Velkari Sign have theirs among their other limits:
// CHAT_LIMITS, MAILBOX_LIMITS and SIGN_LIMITS.
export const MAX_FILE_BYTES = 10 * 1024 * 1024;
/** To a task or to a customer's conversation. */
export const MAX_ATTACHMENT_BYTES = 10_485_760;
export const MAX_MEETING_FILE_BYTES = 10_000_000;
/** From a visitor in a website's chat. */
export const MAX_VISITOR_FILE_BYTES = 5_242_880;
export const MAX_SUPPORT_PICTURE_BYTES = 1_048_576;
export const MAX_LOGO_BYTES = 1_000_000;
/** Into the library of marketing mail. */
export const MAX_MAIL_PICTURE_BYTES = 10 * 1024 * 1024;
export const MAX_CONTACT_IMPORT_BYTES = 64 * 1024 * 1024;

export const ANY_BYTES = 'application/octet-stream';
export const MAX_FILE_NAME_LENGTH = 180;

const MIME_TYPE = /^[a-z0-9.+-]+\/[a-z0-9.+-]+$/i;

/** A file inside a JSON body. */
export interface UploadBody {
  name: string;
  mimeType: string;
  base64: string;
}

/** Browsers give no type for many files, and for some one with parameters. */
export function mimeTypeOf(declared: string): string {
  return MIME_TYPE.test(declared) ? declared : ANY_BYTES;
}

/** Without what the service refuses in a name. Arabic systems put such marks there unasked. */
export function harmlessFileName(name: string): string {
  return name.replace(/[\p{Cc}\p{Zl}\p{Zp}\u202a-\u202e\u2066-\u2069]/gu, '_');
}

/** As it is uploaded. One that is too long keeps its ending, by which programs know the file. */
export function uploadNameOf({ name }: { name: string }): string {
  const harmless = harmlessFileName(name);
  const ending = harmless.match(/\.\w{1,10}$/)?.[0] ?? '';
  const stem = harmless.slice(0, harmless.length - ending.length);
  return stem.slice(0, MAX_FILE_NAME_LENGTH - ending.length) + ending;
}

/** An empty file is refused everywhere, like one that is too large. */
export function fitsSizeLimit(file: { size: number }, maxBytes: number): boolean {
  return file.size > 0 && file.size <= maxBytes;
}
