/*
 * Files the signed documents of a person's completed envelope among the company's files and finds
 * them again by their link to it. Each file gets its own copy of the bytes, so the envelope and
 * the file do not share them.
 */
import type { CompanyFile } from '#contracts/files/files.ts';
import { addFile, files } from '#service/areas/files/files.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * A person's completed contract goes among the company's files, for its sender and, where the company
 * lets all parties download, for them.
 */
export function fileSignedCopies(company: CompanyContext, envelope: StoredEnvelope): void {
  const { id, originId, senderId, recipients, documents } = envelope;
  // `originId` can also name a bulk send or a public link. It counts as a person only if a
  // recipient has it as `userId`.
  if (!originId || !recipients.some(({ userId }) => userId === originId)) return;
  const isForAll = signSettings.of(company).completedDownload === 'all_parties';
  for (const { name, final } of documents) {
    if (!final) continue;
    addFile(company, {
      name: signedName(name),
      mimeType: 'application/pdf',
      content: company.bytes.copy(final),
      link: { type: 'sign_envelopes', id },
      readerIds: isForAll ? [originId, senderId] : [senderId],
    });
  }
}

export function signedCopiesOf(company: CompanyContext, envelopeId: string): CompanyFile[] {
  return files
    .all(company)
    .filter(({ links, reader_ids }) => reader_ids && links.some(({ id }) => id === envelopeId));
}

export function signedName(documentName: string): string {
  // "Lease.PDF" becomes "Lease-signed.pdf", and a name without the ending gets it too.
  return `${documentName.replace(/\.pdf$/i, '')}-signed.pdf`;
}
