import type { FilledField } from '#contracts/sign/sign.ts';
import { readUnchanged } from '#service/areas/sign/envelope/content.ts';
import {
  recipientIn,
  type StoredDocument,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import type { Mark } from '#service/areas/sign/pdf/field-drawing.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * The pages with all that stands already: what the sender locked, and the entries of everybody who
 * has finished. The fields of `viewerId` are left out, since the ceremony lays them over the pages.
 */
export function documentSoFar(
  company: CompanyContext,
  envelope: StoredEnvelope,
  document: StoredDocument,
  viewerId?: string,
): Promise<Uint8Array> {
  const stands = ({ recipientId, locked }: FilledField) =>
    recipientId !== viewerId &&
    (locked || recipientIn(envelope, recipientId).status === 'completed');
  const fields = envelope.fields.filter(stands);
  return drawnWith(company, { ...envelope, fields }, document);
}

/** With the entries in all fields of `envelope`. */
export async function drawnWith(
  company: CompanyContext,
  envelope: StoredEnvelope,
  document: StoredDocument,
): Promise<Uint8Array> {
  const source = readUnchanged(company, document.source);
  const marks = marksOn(company, envelope, document);
  // On first use, so that the service starts quickly.
  const { drawSignedPdf } = await import('#service/areas/sign/pdf/field-drawing.ts');
  return drawSignedPdf(source, marks);
}

function marksOn(
  company: CompanyContext,
  envelope: StoredEnvelope,
  document: StoredDocument,
): Mark[] {
  const fields = envelope.fields.filter(({ documentId }) => documentId === document.id);
  return fields.flatMap((box): Mark[] => {
    const { type, value } = box;
    if (type === 'checkbox' || type === 'radio')
      return value === 'true' ? [{ box, kind: type }] : [];
    if (type !== 'signature' && type !== 'initials')
      return value ? [{ box, kind: 'text', text: value }] : [];
    const adopted = box.signed ? recipientIn(envelope, box.recipientId).adopted[type] : undefined;
    if (adopted?.image) return [{ box, kind: 'picture', png: company.bytes.read(adopted.image) }];
    return adopted?.typedText ? [{ box, kind: 'name', text: adopted.typedText }] : [];
  });
}
