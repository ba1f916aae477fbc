/*
 * Defines the job that turns a fully signed envelope into its final files. `prepare` draws the
 * marks on each document, `run` seals the envelope with the results, files the copies and
 * announces the end, and `giveUp` notes the failure on the envelope. `marksOn` decides what is
 * drawn for each field.
 */
import { fileSignedCopies } from '#service/areas/sign/agreements/signed-copies.ts';
import {
  envelopesOf,
  recipientIn,
  type StoredDocument,
  type StoredEnvelope,
  saveEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { announceEnd } from '#service/areas/sign/sending/invitations.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sealEnvelope } from './seal.ts';
import type { Mark } from './signed-pdf.ts';

export const sealing = defineJob({
  name: 'sign/seal',
  async prepare(company, { envelopeId }: { envelopeId: string }) {
    const envelope = envelopesOf(company).get(envelopeId);
    // Sources and marks are all read before the first `await`, so they show the envelope at one
    // moment.
    const drawings = envelope.documents.map((document) => ({
      source: company.bytes.read(document.source),
      marks: marksOn(company, envelope, document),
    }));
    // On first use, so that the service starts quickly.
    const { drawSignedPdf } = await import('./signed-pdf.ts');
    // The files come back in the order of the documents, and one failed drawing fails them all.
    return Promise.all(drawings.map(({ source, marks }) => drawSignedPdf(source, marks)));
  },
  run(company, { envelopeId }, signedFiles) {
    // Reads the envelope afresh instead of keeping the one from `prepare`. The later steps need
    // the sealed one that this returns.
    const completed = sealEnvelope(company, envelopesOf(company).get(envelopeId), signedFiles);
    fileSignedCopies(company, completed);
    announceEnd(company, completed, 'completed');
  },
  giveUp(company, { envelopeId }) {
    saveEnvelope(company, {
      ...envelopesOf(company).get(envelopeId),
      finalizationError: 'SIGN_SEAL_FAILED',
    });
  },
});

function marksOn(
  company: CompanyContext,
  envelope: StoredEnvelope,
  document: StoredDocument,
): Mark[] {
  const fields = envelope.fields.filter(({ documentId }) => documentId === document.id);
  return fields.flatMap((box): Mark[] => {
    const { type, value } = box;
    // Only the exact text 'true' leaves a mark.
    if (type === 'checkbox' || type === 'radio')
      return value === 'true' ? [{ box, kind: type }] : [];
    if (type !== 'signature' && type !== 'initials')
      return value ? [{ box, kind: 'text', text: value }] : [];
    // An adopted signature is drawn only in boxes that were signed, and a picture goes before a
    // typed name.
    const adopted = box.signed ? recipientIn(envelope, box.recipientId).adopted[type] : undefined;
    if (adopted?.image) return [{ box, kind: 'picture', png: company.bytes.read(adopted.image) }];
    return adopted?.typedText ? [{ box, kind: 'name', text: adopted.typedText }] : [];
  });
}
