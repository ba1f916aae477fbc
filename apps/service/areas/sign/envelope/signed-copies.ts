import type { CompanyFile } from '#contracts/files/files.ts';
import { addFile, files } from '#service/areas/files/files.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** A person's completed contract goes among the company's files, for them and its sender alone. */
export function fileSignedCopies(company: CompanyContext, envelope: StoredEnvelope): void {
  const { id, originId, senderId, recipients, documents } = envelope;
  if (!originId || !recipients.some(({ userId }) => userId === originId)) return;
  for (const { name, final } of documents) {
    if (!final) continue;
    addFile(company, {
      name: signedName(name),
      mimeType: 'application/pdf',
      content: company.bytes.copy(final),
      link: { type: 'sign_envelopes', id },
      readerIds: [originId, senderId],
    });
  }
}

export function signedCopiesOf(company: CompanyContext, envelopeId: string): CompanyFile[] {
  return files
    .all(company)
    .filter(({ links, reader_ids }) => reader_ids && links.some(({ id }) => id === envelopeId));
}

export function signedName(documentName: string): string {
  return `${documentName.replace(/\.pdf$/i, '')}-signed.pdf`;
}
