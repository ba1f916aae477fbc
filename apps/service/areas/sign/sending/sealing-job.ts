/*
 * Turns a fully signed envelope into a completed one: the files are drawn first, then sealed,
 * filed and announced.
 */
import { drawnWith } from '#service/areas/sign/envelope/drawn-document.ts';
import { sealEnvelope } from '#service/areas/sign/envelope/seal.ts';
import { fileSignedCopies } from '#service/areas/sign/envelope/signed-copies.ts';
import { envelopesOf, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { announceEnd } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { defineJob } from '#service/jobs/job.ts';

export const sealing = defineJob({
  name: 'sign/seal',
  // The drawing is asynchronous and keeps the order of `documents`; if one drawing fails, the
  // whole step fails.
  async prepare(company, { envelopeId }: { envelopeId: string }) {
    const envelope = envelopesOf(company).get(envelopeId);
    return Promise.all(envelope.documents.map((one) => drawnWith(company, envelope, one)));
  },
  run(company, { envelopeId }, signedFiles) {
    // The later calls need the completed envelope that sealing returns, so sealing comes first.
    const completed = sealEnvelope(company, envelopesOf(company).get(envelopeId), signedFiles);
    fileSignedCopies(company, completed);
    announceEnd(company, completed, 'completed');
  },
  giveUp(company, { envelopeId }) {
    // The status stays as it was; just the error is added.
    saveEnvelope(company, {
      ...envelopesOf(company).get(envelopeId),
      finalizationError: 'SIGN_SEAL_FAILED',
    });
  },
});
