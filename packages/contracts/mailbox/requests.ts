/*
 * Checks what clients send about mailboxes: connecting them, reading, acting on mail and writing
 * drafts. The call tables attach these schemas to paths, and the limits come from one shared
 * place. Objects are strict, so an unknown field is an error. Defaults fill in what is left out
 * before the refinements run, which can therefore count lists without looking for undefined.
 */
import { z } from 'zod';
import { DRAFT_KINDS, MAIL_ACTIONS, SYSTEM_VIEWS } from './mail.ts';
import { ImapSettings, isSingleLine, mailAddressRule, singleLineText } from './mailbox-fields.ts';
import {
  MAILBOX_LENGTHS,
  MAILBOX_LIMITS,
  MAX_THREADS_PER_ACTION,
  THREADS_PER_PAGE,
} from './mailbox-limits.ts';
import { MAILBOX_PROVIDERS, MAILBOX_ROLES } from './mailboxes.ts';

const Id = z.guid();
/**
 * Both values are non-empty strings and thus truthy, so compare with "1" instead of testing the
 * flag itself.
 */
const Flag = z.enum(['0', '1']);
const DisplayName = singleLineText(MAILBOX_LENGTHS.displayName);
/**
 * Query values arrive as text and are turned into numbers. A missing limit takes the usual value,
 * while "abc", "0" or one above the maximum is refused, not cut down.
 */
const limitUpTo = (max: number, usual: number) =>
  z.coerce.number().int().min(1).max(max).default(usual);

export const EmptyBody = z.strictObject({});

// Connecting and settings

export const OAuthCompletion = z.strictObject({ flowId: Id });

export const AddressBody = z.strictObject({ address: mailAddressRule });

/**
 * The password is not trimmed, since spaces may belong to it.
 */
export const PersonalImapConnect = z.strictObject({
  address: mailAddressRule,
  password: z.string().min(1).max(500).refine(isSingleLine, 'Invalid password'),
  displayName: DisplayName.default(''),
  manual: ImapSettings.optional(),
});

const Members = z
  .array(
    z.strictObject({
      userId: Id,
      role: z.enum(MAILBOX_ROLES).default('member'),
      notify: z.boolean().default(true),
    }),
  )
  .max(200);

export const CompanyMailboxCreate = z.strictObject({
  address: mailAddressRule,
  displayName: DisplayName.default(''),
  provider: z.enum(MAILBOX_PROVIDERS),
  members: Members.default([]),
  connectUserId: Id.nullable().default(null),
});

/**
 * No field has a default here: one would turn a name that was left out into an empty one.
 */
export const CompanyMailboxUpdate = z
  .strictObject({
    displayName: DisplayName,
    signatureHtml: z.string().max(20_000),
    signatureEnabled: z.boolean(),
  })
  .partial();

/**
 * The list has no default, so leaving it out is an error and not the same as sending an empty one.
 */
export const CompanyMailboxMembers = z.strictObject({ members: Members });

export const ConnectionRequest = z.strictObject({ userId: Id });

/**
 * Added after partial(), notify needs its own optional().
 */
export const MailboxSettings = CompanyMailboxUpdate.extend({ notify: z.boolean().optional() });

export const FolderRole = z.strictObject({
  specialUse: z.enum(['inbox', 'sent', 'drafts', 'trash', 'spam', 'archive', 'custom']),
});

// Reading

export const ThreadListQuery = z.strictObject({
  folderId: Id.optional(),
  view: z.enum(SYSTEM_VIEWS).optional(),
  unread: Flag.optional(),
  hasAttachments: Flag.optional(),
  q: z.string().trim().max(200).optional(),
  cursor: z.string().max(200).optional(),
  limit: limitUpTo(100, THREADS_PER_PAGE),
});

export const MailboxSearchQuery = z.strictObject({
  q: z.string().trim().min(1).max(200),
  mode: z.enum(['provider', 'local']).default('provider'),
  limit: limitUpTo(50, 25),
});

export const ShortSearchQuery = z.strictObject({
  q: z.string().trim().min(2).max(200),
  limit: limitUpTo(20, 8),
});

export const BodyQuery = z.strictObject({ images: Flag.default('0') });

/**
 * A folderId is accepted with other actions too, but only "move" fails without it.
 */
export const MailActionRequest = z
  .strictObject({
    action: z.enum(MAIL_ACTIONS),
    messageIds: z.array(Id).max(200).default([]),
    threadIds: z.array(Id).max(MAX_THREADS_PER_ACTION).default([]),
    folderId: Id.optional(),
  })
  .refine(
    ({ messageIds, threadIds }) => messageIds.length + threadIds.length > 0,
    'Select at least one message',
  )
  .refine(({ action, folderId }) => action !== 'move' || !!folderId, 'Choose a folder');

// Writing

const Recipients = z
  .array(z.strictObject({ address: mailAddressRule, name: DisplayName.default('') }))
  .max(MAILBOX_LIMITS.maxRecipients)
  .default([]);

/**
 * Both shapes are strict, so an object that mixes uploadId with messageId matches neither.
 */
const AttachmentRef = z.union([
  z.strictObject({ uploadId: Id }),
  z.strictObject({ messageId: Id, attachmentId: Id }),
]);

/**
 * The limit on recipients holds for each list and again for the three together. A missing kind
 * becomes "new" first, and so needs no sourceMessageId.
 */
export const DraftRequest = z
  .strictObject({
    kind: z.enum(DRAFT_KINDS).default('new'),
    sourceMessageId: Id.nullable().default(null),
    to: Recipients,
    cc: Recipients,
    bcc: Recipients,
    subject: singleLineText(MAILBOX_LIMITS.maxSubjectLength).default(''),
    bodyHtml: z.string().max(MAILBOX_LIMITS.maxBodyBytes).default(''),
    attachments: z.array(AttachmentRef).max(MAILBOX_LIMITS.maxAttachmentsPerMessage).default([]),
    version: z.number().int().positive().optional(),
  })
  .refine(
    ({ to, cc, bcc }) => to.length + cc.length + bcc.length <= MAILBOX_LIMITS.maxRecipients,
    'Too many recipients',
  )
  .refine(
    ({ kind, sourceMessageId }) => kind === 'new' || sourceMessageId !== null,
    'Replies and forwards need the original message',
  );

/**
 * Base64 turns three bytes into four characters. For 20971520 bytes the formula gives 27962027,
 * one less than the padded text of 27962028, and the extra 8 makes room for it. This bounds the
 * text and is no exact count of bytes.
 */
export const AttachmentUpload = z.strictObject({
  filename: singleLineText(255).min(1),
  contentType: z
    .string()
    .max(200)
    .regex(/^[\w.+-]+\/[\w.+-]+$/)
    .default('application/octet-stream'),
  base64: z
    .string()
    .min(1)
    .max(Math.ceil((MAILBOX_LIMITS.maxAttachmentBytes * 4) / 3) + 8),
});
