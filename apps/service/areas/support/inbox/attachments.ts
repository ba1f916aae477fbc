/*
 * Keeps the files that are sent in support conversations and decides who gets at them. An upload
 * passes its checks before its bytes and record are stored under the conversation's id. That id
 * then governs use: a message can list only attachments of its own conversation, and reading
 * follows the conversation's access. A copy can be put among the company's files, and the record
 * remembers which.
 */
import { randomUUID } from 'node:crypto';
import type { output } from 'zod';
import type { AttachmentBody } from '#contracts/support/conversation-calls.ts';
import type { SupportAttachment } from '#contracts/support/conversations.ts';
import { harmlessFileName, MAX_ATTACHMENT_BYTES, mimeTypeOf } from '#contracts/uploads.ts';
import { addFile, files } from '#service/areas/files/files.ts';
import { readConversation } from '#service/areas/support/inbox-readers.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { pictureTypeOf } from '#service/bytes/pictures.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * Trailing dots and spaces are allowed for, so "setup.EXE. " is caught as well; "setup.exe.txt" is
 * not, as only the last ending counts.
 */
const PROGRAM = /\.(exe|com|bat|cmd|msi|scr|ps1|vbs|jar|apk|dll|sh)[. ]*$/i;
const RASTER_PICTURE = /^image\/(png|jpeg|gif|webp)$/;

/**
 * Extends what a message shows by three internal fields, which listed takes off again.
 */
interface StoredAttachment extends SupportAttachment {
  conversationId: string;
  content: StoredBytes;
  /** Its copy among the company's files. */
  fileId: string | null;
}

export const attachmentsOf = companyCollection<StoredAttachment>('support-attachments', {
  indexes: [['conversationId']],
});

/** An agent's file or a customer's. The answer is what a message lists. */
export function keepAttachment(
  company: CompanyContext,
  conversationId: string,
  upload: output<typeof AttachmentBody>,
): SupportAttachment {
  const fileName = harmlessFileName(upload.name);
  const mimeType = mimeTypeOf(upload.mimeType).toLowerCase();
  // Tested on the cleaned name, which is the one that gets stored.
  if (PROGRAM.test(fileName))
    throw new Refusal(400, 'FILE_TYPE_REJECTED', 'Programs are not accepted.');
  const bytes = decodeBase64(upload.contentBase64, MAX_ATTACHMENT_BYTES);
  // A declared picture type must be borne out by the bytes themselves.
  if (RASTER_PICTURE.test(mimeType) && !pictureTypeOf(bytes)) {
    throw new Refusal(400, 'FILE_CONTENT_MISMATCH', 'The file is not a picture.');
  }
  // Reached only after all refusals, so a rejected upload leaves neither bytes nor a record
  // behind.
  return listed(
    attachmentsOf(company).save({
      id: randomUUID(),
      conversationId,
      fileName,
      mimeType,
      sizeBytes: bytes.length,
      status: 'stored',
      content: company.bytes.keep(bytes),
      fileId: null,
    }),
  );
}

/** Only those of this conversation: another customer's file must not leave by a guessed id. */
export function attachmentsFor(company: CompanyContext, conversationId: string, ids: string[]) {
  // Repeated ids count once, in the order of their first appearance. One id that does not fit
  // refuses the whole list.
  return [...new Set(ids)].map((id) => {
    const attachment = attachmentsOf(company).find(id);
    if (attachment?.conversationId === conversationId) return listed(attachment);
    throw new Refusal(400, 'INVALID_REFERENCE', 'An attachment no longer exists.');
  });
}

/** It is as open as its conversation. */
export function readAttachment(reader: MemberContext, id: string): StoredAttachment {
  const attachment = attachmentsOf(reader).get(id);
  // Called for its refusal alone: it throws if the reader may not open the conversation.
  readConversation(reader, attachment.conversationId);
  return attachment;
}

/** Once: asking again names the same copy. */
export function saveToFiles(member: MemberContext, id: string): { name: string } {
  const { fileId, fileName: name, mimeType, content } = readAttachment(member, id);
  // If the earlier copy is no longer found among the files, a new one is made and its id noted.
  const saved = fileId ? files.find(member, fileId) : undefined;
  // The file gets its own copy of the bytes, so removing the attachment's content does not take
  // the file's along.
  const file = saved ?? addFile(member, { name, mimeType, content: member.bytes.copy(content) });
  attachmentsOf(member).update(id, { fileId: file.id });
  return { name: file.name };
}

function listed({
  conversationId,
  content,
  fileId,
  ...shown
}: StoredAttachment): SupportAttachment {
  return shown;
}
