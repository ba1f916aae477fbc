/*
 * Turns a picked file into an upload body, or throws a CommunicationsUiError that names the
 * reason.
 */
import { CommunicationsUiError } from '#communications/notices/notices.ts';
import type { UploadBody } from '#contracts/uploads.ts';
import { MAX_MEETING_FILE_BYTES } from '#contracts/uploads.ts';
import { uploadBodyOf } from '#core/browser/files.ts';

/** Refuses before any request what the service would refuse after it. */
export async function meetingUploadOf(file: File): Promise<UploadBody> {
  // Checked before the file is read, so a huge one is not loaded first. A file of exactly the
  // limit passes.
  if (file.size > MAX_MEETING_FILE_BYTES) throw new CommunicationsUiError('FILE_TOO_LARGE');
  const body = await uploadBodyOf(file).catch(() => null);
  // A failed read and empty content end in the same error.
  if (!body?.base64) throw new CommunicationsUiError('FILE_UNREADABLE');
  return body;
}
