import { invalid, Refusal } from '#service/frame/refusals.ts';

const BASE64 = /^[A-Za-z0-9+/]*={0,2}$/;

/** The content of a file that was sent as standard Base64: from one byte to `maxBytes`. */
export function decodeBase64(text: string, maxBytes: number): Buffer {
  // Node's decoder skips what it does not know, and would store a damaged file.
  if (text.length % 4 !== 0 || !BASE64.test(text)) throw invalid('The content is not Base64.');
  const content = Buffer.from(text, 'base64');
  if (content.length === 0 || content.length > maxBytes) throw wrongSize(maxBytes);
  return content;
}

export function wrongSize(maxBytes: number): Refusal {
  return new Refusal(400, 'INVALID_FILE_SIZE', `A file must have 1 to ${maxBytes} bytes.`);
}
