/*
 * Answers questions about a sealed envelope from people who hold its verification id. Both calls
 * go through findSealed, which leads from the seal to its company, the envelope and the evidence.
 * One reports on the seal, the other tells whether a given hash belongs to one of the final
 * documents.
 */
import type { Hono } from 'hono';
import { PUBLIC_SIGN_CALLS } from '#contracts/sign/public-calls.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { evidenceOf, sealsIn } from '#service/areas/sign/envelope/seal.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

/** Anybody may ask, so the answers name neither the title nor a person. */
export function serveVerification(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_SIGN_CALLS);

  serve('GET product/sign/verify/:id', forAnybody, (c, { id }) => {
    const sealed = findSealed(c.var, id);
    // An unknown id is an ordinary answer here, kept apart from 'invalid', which means that a seal
    // was found but did not hold. The hash call throws notFound for both.
    if (!sealed) return { status: 'not_found', verified: false };
    const { envelope, evidence, brand } = sealed;
    const { sealValid, keyFingerprint } = evidence;
    return {
      status: sealValid ? 'verified' : 'invalid',
      verified: sealValid,
      contentDeleted: envelope.contentDeletedAt !== null,
      company: brand.name,
      brand,
      reference: envelope.reference,
      completedAt: envelope.completedAt,
      documentCount: envelope.documents.length,
      recipientCount: envelope.recipients.length,
      seal: { valid: sealValid, keyFingerprint, provider: 'local_test' as const },
      trustedTimestamp: 'none',
      trust: { signatureLevel: 'none', certificate: null, timestamp: null },
    };
  });

  serve('POST product/sign/verify/:id/hash', forAnybody, (c, { id, input }) => {
    const sealed = findSealed(c.var, id);
    if (!sealed?.evidence.sealValid) throw notFound();
    // Documents without a final file have no hash to compare. Positions count from 1: index 0 is
    // reported as 1, while -1 becomes null with matches false.
    const index = sealed.envelope.documents.findIndex(
      ({ final }) => final?.sha256 === input.sha256,
    );
    return { matches: index >= 0, documentPosition: index >= 0 ? index + 1 : null };
  });
}

function findSealed(context: ServiceContext, verificationId: string) {
  const seal = sealsIn(context).find(verificationId);
  if (!seal) return null;
  // The asker brings no company, so the seal supplies it for the envelope, the evidence and the
  // brand.
  const company = { ...context, organizationId: seal.organizationId };
  const envelope = envelopesOf(company).get(seal.envelopeId);
  const evidence = evidenceOf(company, envelope);
  // Without evidence its empty value is returned, which callers treat like a missing seal.
  return evidence && { envelope, evidence, brand: signBrandOf(company) };
}
