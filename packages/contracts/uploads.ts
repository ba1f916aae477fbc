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

/** An empty file is refused everywhere, like one that is too large. */
export function fitsSizeLimit(file: { size: number }, maxBytes: number): boolean {
  return file.size > 0 && file.size <= maxBytes;
}
