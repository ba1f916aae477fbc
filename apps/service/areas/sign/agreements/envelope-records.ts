/*
 * Shows stored envelopes in the general shape of company records, for code that knows records but
 * not envelopes. Listing and finding both pass through one conversion, so they cannot differ in
 * shape.
 */
import type { CompanyRecord } from '#contracts/records/records.ts';
import { maySee } from '#service/areas/sign/envelope/access.ts';
import { envelopesOf, type StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { defineRecordKind, type RecordKind } from '#service/records/record-kind.ts';

type EnvelopeRecord = CompanyRecord & { reference: string };

/** Envelopes as the search and other records' links see them. Nothing is written this way. */
export const envelopeRecords: RecordKind<EnvelopeRecord> = {
  ...defineRecordKind<EnvelopeRecord>({
    collection: 'sign_envelopes',
    noun: 'sign_envelope',
    toRead: 'sign.read',
    // The module is tested first; without it no envelope is looked up.
    isVisibleTo: (caller, { id }) =>
      caller.company.modules.includes('module.sign') && maySee(caller, envelopesOf(caller).get(id)),
    searchTexts: ({ reference }) => [reference],
  }),
  // Placed after the spread, so these two replace whatever the definition brings.
  all: (company) => envelopesOf(company).all().map(asRecord),
  find(company, id) {
    const envelope = envelopesOf(company).find(id);
    return envelope && asRecord(envelope);
  },
};

function asRecord(envelope: StoredEnvelope): EnvelopeRecord {
  // Being archived wins over the status: a completed envelope that was archived reads 'archived'.
  return {
    id: envelope.id,
    name: envelope.title,
    reference: envelope.reference,
    status: envelope.archivedAt ? 'archived' : envelope.status,
    version: envelope.version,
    created_at: envelope.createdAt,
    updated_at: envelope.updatedAt,
  };
}
