/*
 * Keeps the files of chat messages from upload to removal. A new file is unsent and has a job
 * waiting to remove it after a week. Claiming it for a message marks it sent and cancels that job,
 * while a message due later puts the job off through `keepUnsent`. Once sent, a file stays until
 * `removeFile` is called for it.
 */
import { randomUUID } from 'node:crypto';
import { attachmentKindOf, type ChatAttachment } from '#contracts/communications/chat.ts';
import {
  type ChatFile,
  type Chatter,
  chatFilesOf,
  type NewMessage,
} from '#service/areas/chat/chat-records.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid, notFound } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';

const UNSENT_KEPT_MS = 7 * DAY_MS;

export const droppingUnsent = defineJob({
  name: 'chat/drop-unsent-file',
  run: (company, { fileId }: { fileId: string }) => removeFile(company, fileId),
});

export function addChatFile(
  uploader: Chatter,
  details: Pick<ChatFile, 'conversationId' | 'name' | 'mimeType' | 'content'>,
): ChatFile {
  // The id is made here because the removal job needs it as well as the record.
  const file = { id: randomUUID(), uploaderId: uploader.account.id, isSent: false, ...details };
  keepUnsent(uploader, file.id);
  return chatFilesOf(uploader).save(file);
}

/** Counted from now, or from when its message is due. */
export function keepUnsent(company: CompanyContext, fileId: string, dueInMs = 0): void {
  // A message due in two days keeps its file for nine. The file's id is also the job's key, by
  // which `claimFiles` cancels it.
  droppingUnsent.schedule(company, { fileId }, { inMs: dueInMs + UNSENT_KEPT_MS, key: fileId });
}

/** A file goes only with its uploader's message, once, and in the chat that it was uploaded to. */
export function unsentFile(sender: Chatter, conversationId: string, fileId: string): ChatFile {
  // A file that is gone fails the first comparison, since undefined equals no conversation id. It
  // gets the same refusal as a file that is somebody else's or already sent.
  const file = chatFilesOf(sender).find(fileId);
  if (
    file?.conversationId !== conversationId ||
    file.uploaderId !== sender.account.id ||
    file.isSent
  ) {
    throw invalid('A file of this message is no longer available. Attach it again.');
  }
  return file;
}

/**
 * Turns uploaded files into attachments. What the sender gave besides the file's id is spread
 * last, onto details taken from the stored file.
 */
export function claimFiles(
  sender: Chatter,
  conversationId: string,
  wanted: NewMessage['attachments'],
): ChatAttachment[] {
  return wanted.map(({ fileId, ...voice }) => {
    const { name, mimeType, content } = unsentFile(sender, conversationId, fileId);
    // Marked before the next file is checked, so that one listed twice is refused the second time.
    chatFilesOf(sender).update(fileId, { isSent: true });
    droppingUnsent.cancel(sender, fileId);
    const kind = attachmentKindOf(mimeType);
    return { id: randomUUID(), fileId, name, mimeType, size: content.size, kind, ...voice };
  });
}

/** A forwarded file is one of its own, which outlasts the deletion of the first. */
export function copyAttachment(
  sender: Chatter,
  attachment: ChatAttachment,
  conversationId: string,
): ChatAttachment {
  const files = chatFilesOf(sender);
  const file = files.get(attachment.fileId);
  // The bytes are copied too, because `removeFile` deletes the content along with the record.
  const content = sender.bytes.copy(file.content);
  const copy = files.save({ ...file, id: randomUUID(), conversationId, content });
  return { ...attachment, id: randomUUID(), fileId: copy.id };
}

/**
 * An unsent file is shown to its uploader alone. A wrong conversation and a hidden file give the
 * same answer.
 */
export function fileFor(reader: Chatter, conversationId: string, fileId: string): ChatFile {
  const file = chatFilesOf(reader).get(fileId);
  const isShown = file.isSent || file.uploaderId === reader.account.id;
  if (file.conversationId !== conversationId || !isShown) throw notFound();
  return file;
}

/**
 * The content goes first, since the record is what tells where it is.
 */
export function removeFile(company: CompanyContext, fileId: string): void {
  company.bytes.remove(chatFilesOf(company).get(fileId).content);
  chatFilesOf(company).remove(fileId);
}
