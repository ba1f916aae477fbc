/*
 * Describes listing, uploading and deleting pictures, each call keyed by method and path. An
 * upload travels as base64 text inside the body, next to its name and type.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { MAX_ALT_TEXT_LENGTH } from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { visibleName } from '#contracts/names.ts';
import { MAX_FILE_NAME_LENGTH } from '#contracts/uploads.ts';
import { ACCEPTED_IMAGE_TYPES, type MailMedia } from './media.ts';

/**
 * The alternative text is trimmed before its length is checked, and becomes an empty string when
 * left out.
 */
const MediaUpload = z.object({
  name: visibleName({ max: MAX_FILE_NAME_LENGTH }),
  contentType: z.enum(ACCEPTED_IMAGE_TYPES),
  altText: z.string().trim().max(MAX_ALT_TEXT_LENGTH).default(''),
  base64: z.string(),
});

export const MEDIA_CALLS = {
  'GET mail/media': takes(PageQuery).gives<MailList<MailMedia>>(),
  'POST mail/media': takes(MediaUpload).gives<MailMedia>(),
  'DELETE mail/media/:id': gives<Unread>(),
};
export type MediaCalls = typeof MEDIA_CALLS;
