import type { SignFieldType } from '#contracts/sign/sign.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { canWriteAmong } from '#service/areas/sign/pdf/demand-writable.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Fills in a person's contract. At the sending, because until then fields and people can change. */
export async function withPersonDetails(
  company: CompanyContext,
  draft: StoredEnvelope,
): Promise<StoredEnvelope> {
  const person = draft.recipients.find(({ userId }) => userId === draft.originId);
  if (!person?.userId) return draft;
  const known: Partial<Record<SignFieldType, string>> = {
    full_name: person.name,
    email: person.email,
    title: jobOf(company, person.userId).position,
  };
  const canWrite = await canWriteAmong(Object.values(known).join(''));
  const fields = draft.fields.map((field) => {
    const value = field.recipientId === person.id && known[field.type];
    // Else the person writes it, in letters that the signed file can show.
    return value && canWrite(value) ? { ...field, value, locked: true } : field;
  });
  return { ...draft, fields };
}
