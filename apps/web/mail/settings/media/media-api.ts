/*
 * Names the calls of the media library for one organization and turns a picked file into upload
 * data.
 */
import { ACCEPTED_IMAGE_TYPES } from '#contracts/mail/settings/media.ts';
import type { MediaCalls } from '#contracts/mail/settings/media-calls.ts';
import { uploadNameOf } from '#contracts/uploads.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { productApi } from '#core/service/product-api.ts';

export function mediaApi(organizationId: string) {
  const call = productApi.calls<MediaCalls>(organizationId);
  return {
    list: call('GET mail/media'),
    add: call('POST mail/media'),
    remove: call('DELETE mail/media/:id'),
  };
}

/** Nothing for a file that mail programs would not show. */
export async function mediaUploadOf(file: File, altText = '') {
  // find gives back the entry of the list with its narrow type, where file.type is a plain string.
  // The check comes before the reading, so a refused file is not read at all.
  const contentType = ACCEPTED_IMAGE_TYPES.find((type) => type === file.type);
  if (!contentType) return undefined;
  const base64 = await readAsBase64(file);
  return { name: uploadNameOf(file), contentType, altText: altText.trim(), base64 };
}
