/*
 * Checks the requests for bulk batches, public links, webhooks, retention and contracts for a
 * person. Requests that start from a template name one role to be filled from the batch, the
 * visitor or the person, and fixed recipients for the others. Updates extend a shared or creating
 * schema with a version.
 */
import { z } from 'zod';
import { text, whole } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { SIGN_WEBHOOK_EVENTS } from '#contracts/sign/sign-enterprise.ts';
import {
  SIGN_ENTERPRISE_LIMITS as LIMITS,
  MAX_NAME_LENGTH,
  SIGN_LIMITS,
} from '#contracts/sign/sign-limits.ts';
import { SignFixedRecipient } from './envelope-requests.ts';
import { Email, Id, Locale, Name, OneTimeCode, Reason, Title, Version } from './values.ts';

/**
 * One below the limit, which leaves a place for the role that is filled separately, such as
 * `bulkRoleId` or `publicRoleId`.
 */
const FixedRecipients = z
  .array(SignFixedRecipient)
  .max(SIGN_LIMITS.maxRecipients - 1)
  .default([]);

export const BulkBatchRequest = z.strictObject({
  templateId: Id,
  name: Title,
  bulkRoleId: Id,
  fixedRecipients: FixedRecipients,
  allowEdits: z.boolean().default(false),
  source: z.discriminatedUnion('kind', [
    z.strictObject({ kind: z.literal('csv'), csv: z.string().min(1).max(LIMITS.bulkMaxCsvBytes) }),
    z.strictObject({
      kind: z.literal('people'),
      userIds: z.array(Id).min(1).max(LIMITS.bulkMaxRows),
    }),
  ]),
});
export const BulkSendRequest = z.strictObject({ version: Version });
export const BulkVoidRequest = z.strictObject({ reason: Reason });

/**
 * The defaults hold for updates too: an update without `expiresAt` parses to null, and one without
 * `locale` to "en". Send the terms in full to keep them.
 */
const PublicLinkTerms = z.strictObject({
  name: Name,
  maxSubmissions: whole(1, 100_000).nullable().default(null),
  expiresAt: z.iso.datetime({ offset: true }).nullable().default(null),
  locale: Locale.default('en'),
  intro: text(1000).default(''),
});

export const PublicLinkRequest = PublicLinkTerms.extend({
  templateId: Id,
  publicRoleId: Id,
  fixedRecipients: FixedRecipients,
});
export const PublicLinkUpdateRequest = PublicLinkTerms.extend({
  version: Version,
  status: z.enum(['active', 'paused']),
});
/**
 * `confirm` must be true; false or a missing value fails.
 */
export const PublicStartRequest = z.strictObject({
  name: visibleName({ min: 2, max: MAX_NAME_LENGTH }),
  email: Email,
  locale: Locale.optional(),
  confirm: z.literal(true),
});
export const PublicVerifyRequest = z.strictObject({ requestId: Id, code: OneTimeCode });

export const SignWebhookRequest = z.strictObject({
  url: text(2048).startsWith('https://', 'Webhook URLs must use https').pipe(z.url()),
  description: text(300).default(''),
  events: z.array(z.enum(SIGN_WEBHOOK_EVENTS)).min(1).max(SIGN_WEBHOOK_EVENTS.length),
  enabled: z.boolean().default(true),
});
export const SignWebhookUpdateRequest = SignWebhookRequest.extend({ version: Version });

/**
 * `years` and `noticeDays` are required in the "keep" mode as well. Version 0 is accepted.
 */
export const RetentionPolicyRequest = z.strictObject({
  version: z.number().int().min(0),
  mode: z.enum(['keep', 'delete_after']),
  years: whole(LIMITS.retentionMinYears, LIMITS.retentionMaxYears),
  noticeDays: whole(1, 365),
});
export const LegalHoldRequest = z.strictObject({ reason: Reason });

export const PersonContractRequest = z.strictObject({
  templateId: Id,
  roleId: Id,
  fixedRecipients: FixedRecipients,
  title: Title.optional(),
  senderSigns: z.boolean().default(true),
});
