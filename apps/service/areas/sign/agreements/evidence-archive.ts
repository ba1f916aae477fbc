/*
 * Packs the seal, the events, the documents and the certificate of an envelope into one zip. The
 * seal is looked up first, and without it the request is refused before anything else is read. The
 * entry names and the event fields must match the instructions in the README, which lead a reader
 * through the check.
 */
import { readUnchanged } from '#service/areas/sign/envelope/content.ts';
import { historyOf } from '#service/areas/sign/envelope/history.ts';
import { findSeal, sealingKey } from '#service/areas/sign/envelope/seal.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { certificateOf } from './certificate.ts';

/**
 * Keep this in step with the entries below; a renamed file would break the command.
 */
const HOW_TO_CHECK = `manifest.json names the SHA-256 of every document, and the hash of the entry in events.json
at which the agreement was sealed. manifest.sig is its signature (ECDSA P-256 over SHA-256).
To check it:

  openssl dgst -sha256 -verify public-key.pem -signature manifest.sig manifest.json

The hash of each entry in events.json is the SHA-256 of the JSON array
[previous hash, seq, type, at, recipientName, summary]; the first starts from the envelope's id.
Where somebody uploaded a file, the summary has its SHA-256.

The key is a local test key. It has no legal standing.
`;

/** All that is needed to check the seal without this service. */
export async function evidenceArchiveOf(
  company: CompanyContext,
  envelope: StoredEnvelope,
): Promise<Uint8Array> {
  const seal = findSeal(company, envelope.id);
  if (!seal) throw notFound();
  // The id is dropped, as it is not among the hashed values that the README lists.
  const events = historyOf(company, envelope.id).map(({ id: _id, ...event }) => event);
  // The manifest is written as stored, since its signature covers the exact bytes. The signature
  // is decoded from base64 because openssl expects it in binary.
  const entries = {
    'README.txt': Buffer.from(HOW_TO_CHECK),
    'manifest.json': Buffer.from(seal.manifest),
    'manifest.sig': Buffer.from(seal.signature, 'base64'),
    'public-key.pem': Buffer.from(sealingKey(company).publicKey),
    'events.json': Buffer.from(JSON.stringify(events, null, 2)),
    ...documentEntries(company, envelope),
    'certificate.pdf': await certificateOf(company, envelope),
  };
  const { zipSync } = await import('fflate');
  // PDFs hardly shrink, and packing them would hold up every other request.
  return zipSync(entries, { level: 0 });
}

function documentEntries(company: CompanyContext, envelope: StoredEnvelope) {
  const entries: Record<string, Uint8Array> = {};
  // Once the content is deleted, the archive still has the seal, events and certificate, but no
  // documents.
  if (envelope.contentDeletedAt) return entries;
  // As the first document, "a/b.PDF" becomes "1-a_b.pdf", with the same name in both folders.
  for (const [index, { name, source, final }] of envelope.documents.entries()) {
    // The number tells equal names apart; no name may lead out of its folder.
    const fileName = `${index + 1}-${name.replace(/\.pdf$/i, '').replace(/[/\\:*?"<>|]/g, '_')}.pdf`;
    entries[`original/${fileName}`] = readUnchanged(company, source);
    if (final) entries[`signed/${fileName}`] = readUnchanged(company, final);
  }
  return entries;
}
