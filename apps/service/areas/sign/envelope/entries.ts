import type { FilledField } from '#contracts/sign/sign.ts';
import { foldNames } from '#rules/texts/search-matching.ts';
import { soundOfName } from '#rules/texts/sound-of-name.ts';
import { isTitle } from '#service/areas/sign/distribution/recipient-list.ts';
import type { StoredEnvelope, StoredRecipient } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { emptyField } from './drafts.ts';

/**
 * For when `next` takes this recipient's place. Removes their bytes, and saves nothing. What the
 * sender filled in stays, unless the person before could change it, or is named by it.
 */
export function withoutEntriesOf(
  { bytes }: CompanyContext,
  envelope: StoredEnvelope,
  { id, adopted, name, email, viewedAt }: StoredRecipient,
  next: { name: string; email: string },
): StoredEnvelope {
  const isRenamed = name !== next.name;
  const former = [isRenamed && plain(name), email !== next.email && plain(email)];
  // "Fatma" who becomes "Fatima" at the same address keeps her title.
  const isSame = email === next.email && soundOrSpelling(name) === soundOrSpelling(next.name);
  const namesThem = (field: FilledField) =>
    former.includes(plain(field.value ?? '')) || (isRenamed && !isSame && isTitle(field));
  for (const { image } of Object.values(adopted)) if (image) bytes.remove(image);
  const attachmentRequests = envelope.attachmentRequests.map((request) => {
    if (request.recipientId !== id || !request.uploaded) return request;
    bytes.remove(request.uploaded.content);
    return { ...request, uploaded: null };
  });
  const isOutdated = (field: FilledField) => (viewedAt && !field.locked) || namesThem(field);
  const fields = envelope.fields.map((field) =>
    field.recipientId === id && isOutdated(field) ? emptyField(field) : field,
  );
  return { ...envelope, fields, attachmentRequests };
}

/**
 * Null where `next` is somebody else, also if name and address are replaced one after the other: their
 * link and codes must not go to the first person's phone.
 */
export function phoneOwnerFor(
  { phoneOwner, ...before }: StoredRecipient,
  next: { name: string; email: string },
): StoredRecipient['phoneOwner'] {
  const { name, email } = phoneOwner ?? before;
  // Not by sound: "Omar" and "Amira" have the same.
  const isRenamed = foldNames(plain(next.name)) !== foldNames(plain(name));
  return isRenamed && plain(next.email) !== plain(email) ? null : { name, email };
}

/** A name in Chinese or Russian has no sound here. */
function soundOrSpelling(name: string): string {
  return soundOfName(name) || plain(name);
}

/** However a list had it spaced. */
function plain(text: string): string {
  return text.trim().replace(/\s+/g, ' ').toLowerCase();
}
