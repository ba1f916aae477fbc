import type { DraftAttachmentRef, DraftKind, MailAddress } from '#contracts/mailbox/mail.ts';
import { mailAddressRule } from '#contracts/mailbox/mailbox-fields.ts';
import { MAILBOX_LENGTHS, MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { sameAddress } from '#mailbox/kit/address-rules.ts';
import { formatSize } from '#mailbox/kit/formats.ts';
import { readRecipients } from '#rules/reading/recipients.ts';

export const RECIPIENT_FIELDS = ['to', 'cc', 'bcc'] as const;
export type RecipientFieldName = (typeof RECIPIENT_FIELDS)[number];
export type PendingTexts = Record<RecipientFieldName, string>;

export interface ComposeAttachment {
  key: string;
  filename: string;
  sizeBytes: number;
  status: 'uploading' | 'ready' | 'error';
  ref?: DraftAttachmentRef;
  /** Kept, since an upload belongs to one draft, and another From needs another draft. */
  file?: File;
  draftId?: string;
}

export interface ComposeFields extends Record<RecipientFieldName, MailAddress[]> {
  fromId: string | undefined;
  kind: DraftKind;
  sourceMessageId: string | null;
  subject: string;
  bodyHtml: string;
  attachments: ComposeAttachment[];
}

/** Worded when shown, so that it follows the language. */
export interface ComposeProblem {
  key:
    | 'invalidAddress'
    | 'needRecipient'
    | 'tooManyRecipients'
    | 'subjectTooLong'
    | 'tooManyAttachments'
    | 'attachmentTooLarge'
    | 'attachmentGone'
    | 'bodyTooLarge';
  values?: Record<string, string | number>;
}

export function withRecipient(list: MailAddress[], one: MailAddress): MailAddress[] {
  return list.some(({ address }) => sameAddress(address, one.address)) ? list : [...list, one];
}

/** The chips with what was typed beside them, and the pieces that are no address. */
export function addTyped(chips: MailAddress[], text: string) {
  const { people, rest } = readRecipients(text, isMailAddress);
  const typed = people.map(({ name, address }) => ({
    address: address.toLowerCase(),
    name: name.slice(0, MAILBOX_LENGTHS.displayName),
  }));
  // A comma would make a name of two people once an address follows.
  return { list: typed.reduce(withRecipient, chips), invalid: rest, left: rest.join('; ') };
}

function isMailAddress(text: string): boolean {
  return mailAddressRule.safeParse(text).success;
}

/** A pasted picture counts with every byte. The service takes neither draft nor mail beyond this. */
export function isBodyTooLarge({ bodyHtml }: ComposeFields): boolean {
  return bodyHtml.length > MAILBOX_LIMITS.maxBodyBytes;
}

export function validateCompose(fields: ComposeFields, pending: PendingTexts) {
  const { maxRecipients, maxSubjectLength } = MAILBOX_LIMITS;
  const problems: ComposeProblem[] = [];
  const [to = [], cc = [], bcc = []] = RECIPIENT_FIELDS.map((name) => {
    const { list, invalid } = addTyped(fields[name], pending[name]);
    for (const value of invalid) problems.push({ key: 'invalidAddress', values: { value } });
    return list;
  });
  const count = to.length + cc.length + bcc.length;
  if (count === 0) problems.push({ key: 'needRecipient' });
  if (count > maxRecipients)
    problems.push({ key: 'tooManyRecipients', values: { n: maxRecipients } });
  if (fields.subject.length > maxSubjectLength || /[\r\n]/.test(fields.subject))
    problems.push({ key: 'subjectTooLong' });
  if (isBodyTooLarge(fields)) problems.push({ key: 'bodyTooLarge' });
  // Only the service had it. One from this device is uploaded again before the mail leaves.
  for (const { filename: name, status, file } of fields.attachments)
    if (status === 'error' && !file) problems.push({ key: 'attachmentGone', values: { name } });
  // A forwarded mail may bring more than one may send.
  problems.push(...attachmentProblems(fields.attachments, []));
  return { problems, lists: { to, cc, bcc } };
}

export function attachmentProblems(
  entries: readonly { sizeBytes: number }[],
  files: readonly { size: number }[],
): ComposeProblem[] {
  const { maxAttachmentsPerMessage: n, maxAttachmentBytes } = MAILBOX_LIMITS;
  const sizes = [...entries.map(({ sizeBytes }) => sizeBytes), ...files.map(({ size }) => size)];
  if (sizes.length > n) return [{ key: 'tooManyAttachments', values: { n } }];
  if (sizes.reduce((sum, size) => sum + size, 0) <= maxAttachmentBytes) return [];
  return [{ key: 'attachmentTooLarge', values: { size: formatSize(maxAttachmentBytes) } }];
}
