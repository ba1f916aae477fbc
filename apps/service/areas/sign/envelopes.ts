import type { Language } from '#contracts/language.ts';
import type {
  AttachmentRequest,
  IdentityMethod,
  LinkChannel,
  PhoneDelivery,
} from '#contracts/sign/identity.ts';
import type { Envelope, EnvelopeRecipient, FilledField, PageSize } from '#contracts/sign/sign.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { type Account, accountsIn } from '#service/directory/accounts.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredEnvelope
  extends Pick<
    Envelope,
    | 'id'
    | 'reference'
    | 'title'
    | 'version'
    | 'status'
    | 'classification'
    | 'subject'
    | 'message'
    | 'locale'
    | 'authMethod'
    | 'reminders'
    | 'allowDelegation'
    | 'updatedAt'
    | 'sentAt'
    | 'completedAt'
    | 'expiresAt'
    | 'voidReason'
  > {
  senderId: string;
  senderName: string;
  senderLocale: Language;
  createdAt: string;
  archivedAt: string | null;
  /** Counted from the sending; until then `expiresAt` is null. */
  expiresInDays: number;
  folderId: string | null;
  /** The bulk send, public link or person that it was made for. */
  originId: string | null;
  sharedWith: string[];
  links: { type: string; id: string }[];
  documents: StoredDocument[];
  recipients: StoredRecipient[];
  fields: FilledField[];
  attachmentRequests: StoredAttachmentRequest[];
  finalizationError: string | null;
  contentDeletedAt: string | null;
}

/** Its bytes are its own: another record takes a `bytes.copy`. */
export interface StoredDocument {
  id: string;
  name: string;
  pages: PageSize[];
  source: StoredBytes;
  final: StoredBytes | null;
  isSignedFile?: boolean;
  /** The company file that it was made from. */
  fileId?: string;
}

export interface StoredRecipient extends Omit<EnvelopeRecipient, 'internal' | 'isMe' | 'identity'> {
  /** Null follows the envelope's. */
  authMethod: IdentityMethod | null;
  accessCodeHash: string | null;
  phone: string | null;
  /** As they were when the phone was entered, where their name or address was corrected since. */
  phoneOwner?: { name: string; email: string } | null;
  linkChannel: LinkChannel | null;
  phoneDelivery: PhoneDelivery | null;
  inPerson: boolean;
  hostUserId: string | null;
  /** The id of the signer. */
  witnessFor: string | null;
  /** Names of those who handed this part on, the first one first. */
  delegatedFrom: string[];
  invitedAt: string | null;
  adopted: Partial<Record<'signature' | 'initials', AdoptedSignature>>;
}

interface AdoptedSignature {
  method: 'draw' | 'type' | 'upload';
  typedText: string | null;
  /** A PNG. Without one the typed text is written. */
  image: StoredBytes | null;
}

export interface StoredAttachmentRequest extends Omit<AttachmentRequest, 'uploaded'> {
  uploaded: { id: string; name: string; type: string; content: StoredBytes } | null;
}

export const envelopesOf = companyCollection<StoredEnvelope>('sign-envelopes', {
  indexes: [['updatedAt'], ['originId', 'createdAt']],
});

/** Under the next version. A change of status goes through `advance` instead. */
export function saveEnvelope(company: CompanyContext, envelope: StoredEnvelope): StoredEnvelope {
  const updatedAt = timestamp(company.clock);
  return envelopesOf(company).save({ ...envelope, version: envelope.version + 1, updatedAt });
}

export function recipientIn(envelope: StoredEnvelope, recipientId: string): StoredRecipient {
  const recipient = envelope.recipients.find(({ id }) => id === recipientId);
  if (!recipient) throw notFound();
  return recipient;
}

/** Who hands their device to somebody who signs in person. */
export function hostOf(
  company: CompanyContext,
  { hostUserId }: Pick<StoredRecipient, 'hostUserId'>,
): Account | undefined {
  return hostUserId ? accountsIn(company).find(hostUserId) : undefined;
}

export const NOT_SENT = { state: 'not_sent', reason: null, at: null, retryable: false } as const;

/** Saves nothing. */
export function withRecipient(
  envelope: StoredEnvelope,
  recipientId: string,
  changes: Partial<StoredRecipient>,
): StoredEnvelope {
  const changed = { ...recipientIn(envelope, recipientId), ...changes };
  const recipients = envelope.recipients.map((one) => (one.id === recipientId ? changed : one));
  return { ...envelope, recipients };
}

export function inRoutingOrder<Item extends { routingOrder: number }>(
  recipients: readonly Item[],
): Item[] {
  return recipients.toSorted((one, other) => one.routingOrder - other.routingOrder);
}

/** Everybody but those who only get a copy. */
export function actingRecipients(envelope: Pick<StoredEnvelope, 'recipients'>): StoredRecipient[] {
  return inRoutingOrder(envelope.recipients.filter(({ role }) => role !== 'cc'));
}

export function activeRecipients(envelope: StoredEnvelope): StoredRecipient[] {
  return isOpen(envelope)
    ? actingRecipients(envelope).filter(({ status }) => status === 'active')
    : [];
}

export function isOpen({ status }: Pick<StoredEnvelope, 'status'>): boolean {
  return status === 'sent' || status === 'in_progress';
}
