/*
 * Guards access to an envelope's files: one check for deleted content, one lookup of a document
 * and one read that demands intact bytes. Each throws its own refusal, so callers need not test
 * for a missing result.
 */
import type { StoredDocument, StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';

export function demandContent({ contentDeletedAt }: StoredEnvelope): void {
  if (contentDeletedAt) throw new Refusal(410, 'SIGN_CONTENT_DELETED', 'The files were deleted.');
}

export function documentIn(envelope: StoredEnvelope, documentId: string): StoredDocument {
  // Searches this envelope alone, so the id of another envelope's document is answered as not
  // found.
  const document = envelope.documents.find(({ id }) => id === documentId);
  if (!document) throw notFound();
  return document;
}

/** A file that changed on the disk is never passed on as what was sent or signed. */
export function readUnchanged({ bytes }: ServiceContext, stored: StoredBytes): Buffer {
  const content = bytes.readIntact(stored);
  if (!content) throw conflict('SIGN_FILE_CHANGED', 'The stored file is damaged or was changed.');
  return content;
}
