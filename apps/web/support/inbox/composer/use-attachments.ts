/*
 * Stages files for the reply or the note of a conversation and uploads them strictly one after
 * another. A choice is cut to the room left, its modes join underWay, and its uploads are chained
 * onto lastUpload. Stored files go into the shared reply draft, while refusals collect in errors
 * as local state.
 */
import { useRef, useState } from 'react';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { MAX_ATTACHMENTS } from '#contracts/support/support-limits.ts';
import { MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import { UnreadableFile } from '#core/browser/file-bytes.ts';
import { uploadBodyOf } from '#core/browser/files.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatSupportFileSize } from '#support/model/support-formats.ts';
import { useSupportApi } from '#support/support-api.ts';
import { supportErrorMessage, useSupportText } from '#support/support-texts.ts';
import type { ComposerMode, StagedFile } from './reply-drafts.ts';
import type { useReplyDraft } from './use-reply-draft.ts';

/**
 * A file lands in the mode in which it was chosen. Refusals stay until the next choice, and longer
 * while other files are under way.
 */
export function useAttachments(
  { conversation, abilities }: ConversationDetail,
  mode: ComposerMode,
  { draft: { files }, change }: ReturnType<typeof useReplyDraft>,
) {
  const { s, language } = useSupportText();
  const api = useSupportApi();
  const [errors, setErrors] = useState<DisplayableError[]>([]);
  /** The mode of each file that is on its way, or waits for those before it. */
  const [underWay, setUnderWay] = useState<readonly ComposerMode[]>([]);
  // The tail of the queue. It is a ref because a later choice must chain onto it without waiting
  // for a render.
  const lastUpload = useRef(Promise.resolve());
  const staged = files.filter((file) => file.mode === mode);
  // A missing or zero limit of the channel falls back to the general one, which also holds for
  // notes.
  const maxBytes = (mode === 'reply' && abilities.maxAttachmentBytes) || MAX_ATTACHMENT_BYTES;

  // Works on the newest draft and not on the rendered one, so text typed during an upload is not
  // overwritten.
  const setFiles = (next: (files: readonly StagedFile[]) => StagedFile[]) =>
    change((was) => ({ ...was, files: next(was.files) }));

  /** Gives the reason when the file was not taken. */
  async function upload(file: File): Promise<DisplayableError | null> {
    const name = isolateText(file.name);
    if (file.size > maxBytes)
      return {
        message: s('ibFileTooLarge', { name, max: formatSupportFileSize(maxBytes, language) }),
      };
    if (file.size === 0) return { message: s('ibFileEmpty', { name }) };
    try {
      const { base64: contentBase64, mimeType, name: sentName } = await uploadBodyOf(file);
      const stored = await api.upload(conversation.id, {
        name: sentName || 'file',
        mimeType,
        contentBase64,
      });
      // The mode comes from the render in which the file was chosen, so switching modes meanwhile
      // does not move it.
      setFiles((was) => [...was, { ...stored, mode }]);
      return null;
    } catch (failure) {
      const error = supportErrorMessage(failure, language);
      // That one names its file already.
      if (failure instanceof UnreadableFile) return error;
      return { ...error, message: `${name}: ${error.message}` };
    }
  }

  function add(chosen: readonly File[]): void {
    if (underWay.length === 0) setErrors([]);
    // Files under way count as if they were staged, but only those of this mode. With a limit of
    // 10, 6 staged and 2 under way, a choice of three takes the first two and drops the third.
    const expected = staged.length + underWay.filter((one) => one === mode).length;
    const taken = chosen.slice(0, MAX_ATTACHMENTS - expected);
    setUnderWay((was) => [...was, ...taken.map(() => mode)]);
    for (const file of taken)
      lastUpload.current = lastUpload.current.then(async () => {
        // A failed upload comes back as a value and does not reject, so the files queued behind it
        // still get their turn.
        const error = await upload(file);
        if (error) setErrors((was) => [...was, error]);
        // The queue keeps its order, so the first entry belongs to the file that has just ended,
        // whether stored or refused.
        setUnderWay(([, ...others]) => others);
      });
  }

  return {
    staged,
    errors,
    isUploading: underWay.length > 0,
    isOffered: mode === 'note' || abilities.attachmentsAllowed,
    isFull: staged.length >= MAX_ATTACHMENTS,
    add,
    remove: (ids: readonly string[]) =>
      setFiles((was) => was.filter(({ id }) => !ids.includes(id))),
    clearErrors: () => setErrors([]),
  };
}
