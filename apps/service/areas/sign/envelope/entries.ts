import type { StoredEnvelope, StoredRecipient } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { emptyField } from './drafts.ts';

/** For when somebody else takes this recipient's place. Removes their bytes, and saves nothing. */
export function withoutEntriesOf(
  { bytes }: CompanyContext,
  envelope: StoredEnvelope,
  { id, adopted }: StoredRecipient,
): StoredEnvelope {
  for (const { image } of Object.values(adopted)) if (image) bytes.remove(image);
  const attachmentRequests = envelope.attachmentRequests.map((request) => {
    if (request.recipientId !== id || !request.uploaded) return request;
    bytes.remove(request.uploaded.content);
    return { ...request, uploaded: null };
  });
  const fields = envelope.fields.map((field) =>
    field.recipientId === id && !field.locked ? emptyField(field) : field,
  );
  return { ...envelope, fields, attachmentRequests };
}
