/*
 * Declares the calls that build an envelope up to its sending: documents, recipients, fields,
 * options and requested attachments. Most of them go through one helper, so that they answer with
 * the same EnvelopeAnswer and a page can handle each change alike. The types above the table
 * describe which message channels can be used and how far a file's request has come.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { LinkChannel } from './identity.ts';
import {
  DocumentOrderRequest,
  DocumentUploadRequest,
  EnvelopeCreateRequest,
  EnvelopeUpdateRequest,
  FieldsSaveRequest,
  RecipientRequest,
  RecipientUpdateRequest,
  SelfRecipientRequest,
  SendRequest,
} from './requests/envelope-requests.ts';
import {
  EnvelopeOptionsRequest,
  IdentityOptionsRequest,
  NewAttachmentRequest,
} from './requests/identity-requests.ts';
import type { EnvelopeAnswer, EnvelopeStatus } from './sign.ts';

export interface ChannelAvailability {
  available: boolean;
  /**
   * Both a missing reason and null are allowed, so test for a value and not for the key.
   */
  reason?:
    | 'not_configured'
    | 'disabled'
    | 'platform_not_configured'
    | 'no_channel'
    | 'channel_needs_attention'
    | 'templates_missing'
    | null;
  /** Only verified numbers receive messages. */
  sandbox?: boolean;
}

/**
 * A channel may have no entry at all, so a lookup can give undefined. VerificationView has the
 * same record with both channels required.
 */
export type PhoneAvailability = Partial<Record<LinkChannel, ChannelAvailability>>;

/** Of the newest request that was made from a company file. */
export interface FileSignStatus {
  fileId: string;
  status: EnvelopeStatus;
}

/**
 * The type parameter keeps the exact schema, so each entry below stays typed by its own request
 * and not by a general ZodType.
 */
const change = <Schema extends z.ZodType>(schema: Schema) => takes(schema).gives<EnvelopeAnswer>();
/**
 * A body without a password still parses, with the default filled in. Other keys are refused, and
 * so are more than 1024 characters.
 */
const HostProof = z.strictObject({ password: z.string().max(1024).default('') });

export const DRAFT_CALLS = {
  'POST sign/envelopes': change(EnvelopeCreateRequest),
  'PATCH sign/envelopes/:id': change(EnvelopeUpdateRequest),
  'PUT sign/envelopes/:id/options': change(EnvelopeOptionsRequest),
  'PUT sign/envelopes/:id/fields': change(FieldsSaveRequest),
  'POST sign/envelopes/:id/send': change(SendRequest),

  'POST sign/envelopes/:id/documents/upload': change(DocumentUploadRequest),
  'PUT sign/envelopes/:id/documents/order': change(DocumentOrderRequest),
  'DELETE sign/envelopes/:id/documents/:documentId': gives<EnvelopeAnswer>(),
  'GET sign/file-statuses': gives<{ items: FileSignStatus[] }>(),

  'POST sign/envelopes/:id/recipients': change(RecipientRequest),
  'POST sign/envelopes/:id/recipients/self': change(SelfRecipientRequest),
  'PATCH sign/envelopes/:id/recipients/:recipientId': change(RecipientUpdateRequest),
  'DELETE sign/envelopes/:id/recipients/:recipientId': gives<EnvelopeAnswer>(),

  'GET sign/phone-availability': gives<PhoneAvailability>(),
  'PUT sign/envelopes/:id/recipients/:recipientId/identity': change(IdentityOptionsRequest),
  'POST sign/envelopes/:id/recipients/:recipientId/in-person': takes(HostProof).gives<{
    sessionToken: string;
  }>(),

  'POST sign/envelopes/:id/attachment-requests': change(NewAttachmentRequest),
  'DELETE sign/envelopes/:id/attachment-requests/:requestId': gives<EnvelopeAnswer>(),
};

export type DraftCalls = typeof DRAFT_CALLS;
