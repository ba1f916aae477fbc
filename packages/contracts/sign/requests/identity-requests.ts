/*
 * Schemas for how a recipient is identified and reached, for the delegation switch of an envelope,
 * and for files asked of a recipient. Phone numbers are tidied before they are checked; access
 * codes must already have the right form.
 */
import { z } from 'zod';
import { text } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { compactPhone, INTERNATIONAL_PHONE } from '#contracts/phone-number.ts';
import {
  ACCESS_CODE_FORM,
  ATTACHMENT_KINDS,
  IDENTITY_METHODS,
  LINK_CHANNELS,
} from '#contracts/sign/identity.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { Id, Version } from './values.ts';

/**
 * The overwrite must come before the pattern, or spaces and brackets would fail it: " +44 (7700)
 * 900-123" is checked and returned as "+447700900123".
 */
const Phone = z
  .string()
  .overwrite(compactPhone)
  .regex(INTERNATIONAL_PHONE, 'Use the international format, e.g. +44 7700 900123.');

/**
 * From 4 to 20 characters by IDENTITY_LIMITS; "ab_cd" is long enough but fails on its underscore.
 */
const AccessCode = text(IDENTITY_LIMITS.accessCodeMax)
  .min(IDENTITY_LIMITS.accessCodeMin)
  .regex(ACCESS_CODE_FORM, 'Use letters, digits and hyphens.');

/** Null removes a value; what is absent stays as it is. */
export const IdentityOptionsRequest = z.strictObject({
  authMethod: z.enum(IDENTITY_METHODS).nullish(),
  accessCode: AccessCode.nullish(),
  phone: Phone.nullish(),
  linkChannel: z.enum(LINK_CHANNELS).nullish(),
  inPerson: z.boolean().optional(),
  hostUserId: Id.nullish(),
  witnessFor: Id.nullish(),
});

export const EnvelopeOptionsRequest = z.strictObject({
  version: Version,
  allowDelegation: z.boolean(),
});

export const NewAttachmentRequest = z.strictObject({
  recipientId: Id,
  label: visibleName({ max: 120 }),
  required: z.boolean().default(true),
  accept: z.enum(ATTACHMENT_KINDS).default('any'),
});
