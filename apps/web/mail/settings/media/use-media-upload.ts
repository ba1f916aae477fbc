import { useState } from 'react';
import type { MailMedia } from '#contracts/mail/media.ts';
import { useAction } from '#core/async/use-action.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { mediaApi, mediaUploadOf } from './media-api.ts';
import { MEDIA_TEXTS } from './media-texts.ts';

/** Puts a picture into the company's library. A file of another type never leaves the page. */
export function useMediaUpload(onStored: (media: MailMedia) => void) {
  const { t } = useMailText(MEDIA_TEXTS);
  const { organizationId } = useWorkspace();
  const { run, clear, busy, error } = useAction();
  const { once } = useRetryKeys();
  const [problem, setProblem] = useState<'imageTypeInvalid' | 'imageUnreadable' | null>(null);

  async function upload(file: File, altText?: string): Promise<void> {
    const body = await mediaUploadOf(file, altText).catch(() => null);
    setProblem(body ? null : body === null ? 'imageUnreadable' : 'imageTypeInvalid');
    if (!body) return clear();
    const identity = [body.name, body.altText, file.size, file.lastModified];
    const add = (key: string) => mediaApi(organizationId).add(body, { key });
    await run(() => once(identity, add), { onDone: onStored });
  }

  return { upload, busy, error: problem ? { message: t(problem) } : error };
}
