/*
 * Stores the pictures of a company's mail library and builds the form in which clients see them.
 * addMedia checks the content, hands the bytes to the byte store and saves a record that refers to
 * them; shownMedia turns that record into a URL and a size.
 */
import { randomUUID } from 'node:crypto';
import type { AcceptedImageType, MailMedia } from '#contracts/mail/settings/media.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { checkPicture, type PictureType } from '#service/bytes/pictures.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

const RASTER: readonly PictureType[] = ['image/png', 'image/jpeg', 'image/gif', 'image/webp'];

export interface StoredMedia extends Omit<MailMedia, 'url' | 'sizeBytes'> {
  type: AcceptedImageType;
  content: StoredBytes;
}

/**
 * The index serves the media list, which is ordered by createdAt.
 */
export const mediaOf = companyCollection<StoredMedia>('mail/media', { indexes: [['createdAt']] });

/**
 * Uploads leave out id and createdAt; the sample passes its own.
 */
interface NewPicture extends Partial<Pick<StoredMedia, 'id' | 'createdAt'>> {
  name: string;
  altText: string;
  contentType: AcceptedImageType;
  content: Buffer;
}

export function addMedia(
  company: CompanyContext,
  { name, altText, contentType, content, ...facts }: NewPicture,
): StoredMedia {
  // The fields are evaluated in order, so content that fails its check throws before any bytes are
  // kept. The facts come last so that a given id or date replaces the random id and the current
  // time.
  return mediaOf(company).save({
    id: randomUUID(),
    createdAt: timestamp(company.clock),
    name,
    altText,
    ...(contentType === 'image/svg+xml'
      ? drawingIn(content)
      : checkPicture(content, { types: RASTER })),
    content: company.bytes.keep(content),
    ...facts,
  });
}

export function shownMedia(
  { organizationId }: CompanyContext,
  { type: _, content, ...media }: StoredMedia,
): MailMedia {
  // This path must match the public route in media-routes.ts, or pictures in mails stop loading.
  const url = `/api/v1/mail-media/${organizationId}/${media.id}`;
  return { ...media, url, sizeBytes: content.size };
}

/** Its size is up to whoever shows it. */
function drawingIn(content: Buffer): Pick<StoredMedia, 'type'> {
  // The tag may stand anywhere, so an XML declaration before it is fine. It must be followed by a
  // space or a closing bracket.
  if (!/<svg[\s>]/i.test(content.toString('utf8')))
    throw new Refusal(400, 'FILE_CONTENT_MISMATCH', 'The file is not an SVG drawing.');
  return { type: 'image/svg+xml' };
}
