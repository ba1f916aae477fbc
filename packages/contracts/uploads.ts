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

/** An empty file is refused everywhere, like one that is too large. */
export function fitsSizeLimit(file: { size: number }, maxBytes: number): boolean {
  return file.size > 0 && file.size <= maxBytes;
}
