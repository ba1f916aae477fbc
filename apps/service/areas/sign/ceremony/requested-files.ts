/*
 * Lets a signer answer the sender's file requests, by uploading a file or taking it back. Both
 * ways end in replaceUpload, which releases the old bytes, records the deed and saves the
 * envelope.
 */
import { randomUUID } from 'node:crypto';
import { type StoredAttachmentRequest, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { notFound } from '#service/frame/refusals.ts';
import { readRequestedFile } from './file-checks.ts';
import { ownFileRequests, recordDeed, type Signer } from './signer.ts';

export async function uploadFile(
  signer: Signer,
  requestId: string,
  { name, base64 }: { name: string; base64: string },
): Promise<void> {
  const request = ownFileRequests(signer).find(({ id }) => id === requestId);
  if (!request) throw notFound();
  // Checked before anything is kept or removed, so a refused file leaves the earlier upload in
  // place.
  const { type, content } = await readRequestedFile(base64, request.accept);
  const uploaded = { id: randomUUID(), name, type, content: signer.bytes.keep(content) };
  replaceUpload(signer, request, uploaded);
}

/** A file that is gone already is no failure: the first answer may have been lost. */
export function removeFile(signer: Signer, uploadId: string): void {
  const request = ownFileRequests(signer).find(({ uploaded }) => uploaded?.id === uploadId);
  if (request) replaceUpload(signer, request, null);
}

function replaceUpload(
  signer: Signer,
  request: StoredAttachmentRequest,
  uploaded: StoredAttachmentRequest['uploaded'],
): void {
  if (request.uploaded) signer.bytes.remove(request.uploaded.content);
  const event = uploaded ? 'attachment.uploaded' : 'attachment.removed';
  // On a removal this is the hash of the file that goes, so the history still tells which one it
  // was.
  const sha256 = (uploaded ?? request.uploaded)?.content.sha256 ?? null;
  recordDeed(signer, event, { label: request.label, sha256 });
  // Matched by identity: the request must be the very object from signer.envelope, as
  // ownFileRequests returns it. A copy would match nothing.
  const attachmentRequests = signer.envelope.attachmentRequests.map((one) =>
    one === request ? { ...one, uploaded } : one,
  );
  saveEnvelope(signer, { ...signer.envelope, attachmentRequests });
}
