/*
 * Completes an envelope under a signature and later shows whether what was signed still holds.
 * `sealEnvelope` keeps the signed files, takes the last step and signs a manifest that includes
 * the hash of the newest event. `evidenceOf` does not rely on the stored manifest: it builds the
 * text again from the present envelope and verifies that against the stored signature. Both
 * therefore depend on `manifestOf` giving the same text for the same data. One key pair, shared by
 * all companies, signs and verifies.
 */
import { createHash, generateKeyPairSync, sign, verify } from 'node:crypto';
import type { EnvelopeEvidence, EvidenceSettings } from '#contracts/sign/evidence.ts';
import {
  advance,
  historyOf,
  isUnbroken,
  type StoredEvent,
} from '#service/areas/sign/envelope/history.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';

/** Above the companies, because a visitor asks by the verification id alone, which is its `id`. */
export interface Seal {
  id: string;
  organizationId: string;
  envelopeId: string;
  /** The very text that was signed. */
  manifest: string;
  /** ECDSA P-256 over SHA-256, in Base64. */
  signature: string;
  /**
   * Hash of the newest event at the sealing. It is also inside the manifest, so the signature
   * covers it.
   */
  eventChainRoot: string;
}

export const sealsIn = sharedCollection<Seal>('sign-seals', { indexes: [['envelopeId']] });
const keysIn = sharedCollection<{ id: 'local'; publicKey: string; privateKey: string }>(
  'sign-keys',
);

/** Completes an envelope with the signed files, one for each document and in their order. */
export function sealEnvelope(
  company: CompanyContext,
  envelope: StoredEnvelope,
  signedFiles: readonly Uint8Array[],
): StoredEnvelope {
  // Runs before `advance`, so a missing file throws while the envelope is still finalizing, with
  // no event and no seal written.
  const documents = envelope.documents.map((document, index) => {
    const signed = signedFiles[index];
    if (!signed) throw new Error(`The document ${document.id} has no signed file.`);
    return { ...document, final: company.bytes.keep(signed) };
  });
  const completed = advance(company, { ...envelope, documents }, { kind: 'seal' });
  // Read only after `advance`, so that the root covers the `envelope.completed` event as well.
  const eventChainRoot = historyOf(company, envelope.id).at(-1)?.hash ?? '';
  // Takes `completed` and not `envelope`, because the step has just set `completedAt` on the
  // envelope and on those who get a copy. With the older values the later check would fail.
  const manifest = manifestOf(completed, eventChainRoot);
  const signature = sign('sha256', Buffer.from(manifest), sealingKey(company).privateKey).toString(
    'base64',
  );
  sealsIn(company).save({
    id: randomSecret(),
    organizationId: company.organizationId,
    envelopeId: envelope.id,
    manifest,
    signature,
    eventChainRoot,
  });
  return completed;
}

/**
 * Undefined until the envelope is sealed, which makes `evidenceOf` answer null.
 */
export function findSeal(context: ServiceContext, envelopeId: string): Seal | undefined {
  return sealsIn(context).where({ envelopeId })[0];
}

/** Checked anew each time, against the envelope, its files and the history as they are stored now. */
export function evidenceOf(
  company: CompanyContext,
  envelope: StoredEnvelope,
): EnvelopeEvidence | null {
  const seal = findSeal(company, envelope.id);
  if (!seal) return null;
  const { publicKey } = sealingKey(company);
  const { eventChainRoot } = seal;
  const history = historyOf(company, envelope.id);
  // Once the content is deleted the bytes are not compared. The hashes kept in the envelope must
  // still agree with the signature.
  const isIntact =
    envelope.contentDeletedAt !== null ||
    (envelope.documents.every(({ final }) => final && company.bytes.isIntact(final)) &&
      areUploadsIntact(company, envelope, history));
  // A title, name or address changed after the sealing gives another text here, and the signature
  // no longer fits.
  const present = Buffer.from(manifestOf(envelope, eventChainRoot));
  // The sealed root may stand anywhere in the history, since events can follow the sealing. It has
  // to be looked for, because a history cut short at its end would still pass `isUnbroken`.
  return {
    sealValid:
      isIntact &&
      verify('sha256', present, publicKey, Buffer.from(seal.signature, 'base64')) &&
      isUnbroken(history) &&
      history.some(({ hash }) => hash === eventChainRoot),
    verificationId: seal.id,
    manifestSha256: sha256(seal.manifest),
    eventChainRoot,
    keyFingerprint: sha256(publicKey),
    verificationUrl: `${company.origin}/sign/verify/${seal.id}`,
    trust: { signatureLevel: 'none', certificate: null, trustedTimestamp: null },
    contentDeletedAt: envelope.contentDeletedAt,
  };
}

/** The history, which the seal covers, has the SHA-256 of each. Only older ones lack it. */
function areUploadsIntact(
  { bytes }: CompanyContext,
  { attachmentRequests }: StoredEnvelope,
  history: readonly StoredEvent[],
): boolean {
  // As soon as one event carries a hash, every upload must be found among them. With none at all,
  // intact bytes are enough.
  const known = new Set(history.map(({ summary }) => summary.sha256).filter(Boolean));
  return attachmentRequests.every(
    ({ uploaded }) =>
      !uploaded ||
      (bytes.isIntact(uploaded.content) &&
        (known.size === 0 || known.has(uploaded.content.sha256))),
  );
}

export function evidenceSettings(context: ServiceContext): EvidenceSettings {
  return {
    ready: true,
    provider: 'local_test',
    fingerprint: sha256(sealingKey(context).publicKey),
    trustedTimestamp: 'none',
    trust: { pades: { ready: false, certificate: null }, tsa: { configured: false, host: null } },
  };
}

/** Made at its first use and kept in the data file: a test key, without legal standing. */
export function sealingKey(context: ServiceContext) {
  const kept = keysIn(context).find('local');
  if (kept) return kept;
  // PEM texts can be stored in a record and handed to `sign` and `verify` as they are.
  const pair = generateKeyPairSync('ec', {
    namedCurve: 'P-256',
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  });
  return keysIn(context).save({ id: 'local', ...pair });
}

/**
 * Key order and indentation belong to the signed text. Adding, renaming or moving a key here would
 * invalidate the seals made before.
 */
function manifestOf(envelope: StoredEnvelope, eventChainRoot: string): string {
  const { id, reference, title, completedAt } = envelope;
  const documents = envelope.documents.map(({ name, source, final }) => ({
    name,
    sourceSha256: source.sha256,
    finalSha256: final?.sha256,
  }));
  const recipients = envelope.recipients.map(({ name, email, role, completedAt }) => ({
    name,
    email,
    role,
    completedAt,
  }));
  return JSON.stringify(
    { id, reference, title, completedAt, documents, recipients, eventChainRoot },
    null,
    2,
  );
}

function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
