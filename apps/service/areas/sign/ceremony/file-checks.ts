import { inflateSync } from 'node:zlib';
import type { AttachmentKind } from '#contracts/sign/identity.ts';
import { IDENTITY_LIMITS, SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { ACCEPTED_TYPES } from '#rules/sign/field-rules.ts';
import { readPdf } from '#service/areas/sign/pdf/read-pdf.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { findPicture, pictureTypeOf } from '#service/bytes/pictures.ts';
import { Refusal } from '#service/frame/refusals.ts';

const ACTIVE_CONTENT = /\/(JS|JavaScript|Launch|EmbeddedFiles?|FileAttachment|RichMedia)\s/;
const PNG_SIGNATURE_BYTES = 8;
/** Four channels of 16 bits, and room for the filter bytes. */
const MAX_BYTES_A_PIXEL = 10;

/** Tried now: a picture that cannot be drawn would stop the sealing for everybody. */
export async function readSignatureImage(base64: string): Promise<Buffer> {
  const png = decodeBase64(base64, SIGN_LIMITS.maxSignatureImageBytes);
  const refusal = (cause?: unknown) =>
    new Refusal(400, 'SIGN_SIGNATURE_IMAGE', 'This picture cannot be used.', { cause });
  const picture = findPicture(png);
  if (picture?.type !== 'image/png') throw refusal();
  const { width, height } = picture;
  if (width > SIGN_LIMITS.maxSignatureWidth || height > SIGN_LIMITS.maxSignatureHeight)
    throw refusal();
  const { PDFDocument } = await import('@cantoo/pdf-lib');
  try {
    // First by Node's own inflater: the library's may never return from damaged data.
    inflateSync(pixelDataOf(png), { maxOutputLength: width * height * MAX_BYTES_A_PIXEL });
    await (await PDFDocument.create()).embedPng(png);
  } catch (cause) {
    throw refusal(cause);
  }
  return png;
}

/** Its type is what its first bytes say, whatever its name. */
export async function readRequestedFile(base64: string, accept: AttachmentKind) {
  const refusal = (fault: string, message: string) =>
    new Refusal(400, `SIGN_ATTACHMENT_${fault}`, message);
  const { maxAttachmentBytes } = IDENTITY_LIMITS;
  if (Buffer.byteLength(base64, 'base64') > maxAttachmentBytes)
    throw refusal('TOO_LARGE', 'The file is larger than 5 MB.');
  const content = decodeBase64(base64, maxAttachmentBytes);
  const isPdf = content.subarray(0, 5).toString('latin1') === '%PDF-';
  const type = isPdf ? 'application/pdf' : pictureTypeOf(content);
  if (!type || !ACCEPTED_TYPES[accept].includes(type))
    throw refusal('TYPE', 'This type of file is not accepted here.');
  if (isPdf) await readPdf(content, 'SIGN_ATTACHMENT');
  else if (!findPicture(content)) throw refusal('MALFORMED', 'The file could not be read.');
  if (isPdf && (await hasActiveContent(content)))
    throw refusal('ACTIVE_CONTENT', 'The PDF contains scripts or embedded files.');
  return { type, content };
}

/** In the parsed objects: the file's own text may hide them in compressed streams. */
async function hasActiveContent(content: Buffer): Promise<boolean> {
  const { PDFDocument, PDFStream } = await import('@cantoo/pdf-lib');
  const { context } = await PDFDocument.load(content);
  return context
    .enumerateIndirectObjects()
    .some(([, object]) =>
      ACTIVE_CONTENT.test(String(object instanceof PDFStream ? object.dict : object)),
    );
}

/** A chunk is its length, its name, its data and a checksum. */
function pixelDataOf(png: Buffer): Buffer {
  const parts: Buffer[] = [];
  for (let at = PNG_SIGNATURE_BYTES; at < png.length; ) {
    const end = at + 8 + png.readUInt32BE(at);
    const name = png.toString('latin1', at + 4, at + 8);
    if (name === 'IDAT') parts.push(png.subarray(at + 8, end));
    at = end + 4;
  }
  return Buffer.concat(parts);
}
