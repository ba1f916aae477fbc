import { useState } from 'react';
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { useAction } from '#core/async/use-action.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { mediaApi, mediaUploadOf } from './media-api.ts';
import { MEDIA_TEXTS } from './media-texts.ts';

/**
 * Puts a picture into the company's library, and gives it back also when what began it is gone from
 * the page. A file of another type never leaves the page.
 */
export function useMediaUpload() {
  const { t } = useMailText(MEDIA_TEXTS);
  const { organizationId } = useWorkspace();
  const { run, clear, busy, error } = useAction();
  const [problem, setProblem] = useState<'imageTypeInvalid' | 'imageUnreadable' | null>(null);

  async function upload(file: File, altText?: string): Promise<MailMedia | undefined> {
    const body = await mediaUploadOf(file, altText).catch(() => null);
    setProblem(body ? null : body === null ? 'imageUnreadable' : 'imageTypeInvalid');
    if (!body) {
      clear();
      return undefined;
    }
    return run(() => mediaApi(organizationId).add(body));
  }

  return { upload, busy, error: problem ? { message: t(problem) } : error };
}
