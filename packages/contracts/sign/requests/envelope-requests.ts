/*
 * Zod schemas for what envelope and template requests may carry, from creating a draft through its
 * documents, recipients and fields to sending, correcting and voiding. Bodies are strict objects,
 * so an unknown key is refused, while the list query is a plain object that drops unknown keys.
 * Create bodies fill in defaults; update bodies leave absent keys absent, so that an edit of one
 * value can't reset the others. Shared value shapes come from `values.ts`, and the caps on lists
 * and pages from `SIGN_LIMITS`.
 */
import { z } from 'zod';
import { text, whole } from '#contracts/fields.ts';
import {
  AGREEMENT_VIEWS,
  SIGN_AUTH_METHODS,
  SIGN_CLASSIFICATIONS,
  SIGN_FIELD_TYPES,
  SIGN_RECIPIENT_ROLES,
  SIGN_VALIDATION_FORMATS,
} from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import {
  base64Text,
  Email,
  FileName,
  Id,
  Locale,
  Name,
  Reason,
  ReminderPlan,
  Title,
  Version,
} from './values.ts';

/** Fractions are rounded to six decimals, so a field at the edge may end just beyond it. */
const PAGE_EDGE = 1.000001;

/**
 * The type is 2 to 71 characters long: one lower-case letter, then letters or underscores. Digits
 * and hyphens are refused.
 */
export const RecordLink = z.strictObject({ type: z.string().regex(/^[a-z][a-z_]{1,70}$/), id: Id });

export const EnvelopeCreateRequest = z.strictObject({
  title: Title,
  subject: text(200).default(''),
  message: text(4000).default(''),
  locale: Locale.optional(),
  classification: z.enum(SIGN_CLASSIFICATIONS).default('confidential'),
  senderLocale: Locale.optional(),
  folderId: Id.optional(),
  fileId: Id.optional(),
  links: z.array(RecordLink).max(10).default([]),
});

/**
 * Only `version` is required. Defaults like those of EnvelopeCreateRequest would blank the subject
 * and message of an envelope whose title alone was edited.
 */
export const EnvelopeUpdateRequest = z.strictObject({
  version: Version,
  title: Title.optional(),
  subject: text(200).optional(),
  message: text(4000).optional(),
  locale: Locale.optional(),
  authMethod: z.enum(SIGN_AUTH_METHODS).optional(),
  expiresInDays: whole(1, 365).optional(),
  reminders: ReminderPlan.optional(),
});

/**
 * Four base64 characters carry three bytes, so 14,000,000 characters hold up to 10,500,000 bytes.
 * That leaves room for a file of `maxPdfBytes` (10,485,760), which needs 13,981,016 characters.
 */
export const DocumentUploadRequest = z.strictObject({
  name: FileName,
  base64: base64Text(14_000_000),
});
export const DocumentOrderRequest = z.strictObject({
  version: Version,
  order: z.array(Id).min(1).max(SIGN_LIMITS.maxDocuments),
});

/**
 * The shared base must stay free of defaults. Zod applies a default even inside an optional key,
 * so a default order here would move a recipient to 1 whenever an update left the order out.
 */
const Recipient = z.strictObject({
  role: z.enum(SIGN_RECIPIENT_ROLES),
  name: Name,
  email: Email,
  userId: Id.optional(),
  routingOrder: whole(1, SIGN_LIMITS.maxRecipients),
  locale: Locale.optional(),
});

/**
 * Takes the range from the base and adds the default only for new recipients: absent becomes 1,
 * and 0 or 51 is refused.
 */
export const RecipientRequest = Recipient.extend({
  routingOrder: Recipient.shape.routingOrder.default(1),
});
export const RecipientUpdateRequest = Recipient.partial();
export const SelfRecipientRequest = z.strictObject({
  order: z.enum(['last', 'first']).default('last'),
});

/**
 * With every key optional, `{}` is valid and serves as the default below. Null is not accepted,
 * which is why `fieldToSave` turns a null validation into `{}` and leaves out an empty group key.
 */
const FieldValidation = z.strictObject({
  format: z.enum(SIGN_VALIDATION_FORMATS).optional(),
  maxLength: whole(1, 2000).optional(),
  min: z.number().optional(),
  max: z.number().optional(),
});

/**
 * Place and size are fractions of the page, and pages count from 0, so the last of 500 is 499.
 * Each side may reach 1 by itself, hence the extra check on the sums: x 0.5 with width 0.5000005
 * ends at 1.0000005 and passes, while width 0.501 ends at 1.001 and is refused.
 */
export const SignFieldInput = z
  .strictObject({
    id: Id.optional(),
    documentId: Id,
    recipientId: Id,
    type: z.enum(SIGN_FIELD_TYPES),
    page: whole(0, SIGN_LIMITS.maxPdfPages - 1),
    x: z.number().min(0).max(1),
    y: z.number().min(0).max(1),
    width: z.number().positive().max(1),
    height: z.number().positive().max(1),
    required: z.boolean().default(true),
    label: text(120).default(''),
    options: z.array(text(80).min(1)).max(30).default([]),
    validation: FieldValidation.default({}),
    groupKey: z
      .string()
      .regex(/^[a-z0-9_-]{1,40}$/)
      .optional(),
  })
  .refine(
    ({ x, y, width, height }) => x + width <= PAGE_EDGE && y + height <= PAGE_EDGE,
    'A field must stay inside its page.',
  );

export const FieldsSaveRequest = z.strictObject({
  version: Version,
  fields: z.array(SignFieldInput).max(SIGN_LIMITS.maxFields),
});

export const SendRequest = z.strictObject({ version: Version, senderLocale: Locale.optional() });
export const ResendRequest = z.strictObject({
  recipientId: Id,
  rotate: z.boolean().default(false),
});
export const CorrectRecipientRequest = z.strictObject({
  recipientId: Id,
  name: Name,
  email: Email,
  locale: Locale.optional(),
  reason: Reason,
});
export const VoidRequest = z.strictObject({ reason: Reason });
export const CopyLinkRequest = z.strictObject({ recipientId: Id });
export const ShareRequest = z.strictObject({ userId: Id });

/**
 * Query values arrive as text, so `limit` is coerced before its range is checked: "50" becomes 50,
 * "0" and "101" are refused, and an absent one becomes 25.
 */
export const EnvelopeListQuery = z.object({
  view: z.enum(AGREEMENT_VIEWS).default('all'),
  q: text(100).default(''),
  limit: z.coerce.number().int().min(1).max(100).default(25),
  cursor: z.string().max(200).optional(),
  linkedTo: Id.optional(),
});

export const TemplateCreateRequest = z.strictObject({
  envelopeId: Id,
  name: Name,
  description: text(1000).default(''),
});
export const TemplateUpdateRequest = z.strictObject({
  version: Version,
  name: Name.optional(),
  description: text(1000).optional(),
  fromEnvelopeId: Id.optional(),
});

/** Who takes one role of a template. A member is named by `userId`, with the placeholder address. */
export const SignFixedRecipient = z.strictObject({
  roleId: Id,
  name: Name,
  email: Email,
  userId: Id.optional(),
  locale: Locale.optional(),
});
export type SignFixedRecipient = z.output<typeof SignFixedRecipient>;

export const TemplateUseRequest = z.strictObject({
  title: Title.optional(),
  recipients: z.array(SignFixedRecipient).min(1).max(SIGN_LIMITS.maxRecipients),
});
