/*
 * Schemas for three groups of a company's signing settings: general rules, verification, and
 * delivery of mail. Each is a strict object that carries a `version` and expects the whole group,
 * so a key without a value is sent as null where that is allowed, not left out. Two of them also
 * check one key against another.
 */
import { z } from 'zod';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { text, whole } from '#contracts/fields.ts';
import { REPLY_ADDRESS_FORM } from '#contracts/sign/administration.ts';
import { SIGN_AUTH_METHODS } from '#contracts/sign/sign.ts';
import { Id, Locale, ReminderPlan, Version } from './values.ts';

const AuthMethod = z.enum(SIGN_AUTH_METHODS);

/**
 * The cap of 2 on the allowed methods equals the length of SIGN_AUTH_METHODS and has to grow with
 * it. Allowing only "email_otp" while the default is "standard" is refused.
 */
export const SignSettings = z
  .strictObject({
    version: Version,
    externalSigningEnabled: z.boolean(),
    defaultExpiryDays: whole(1, 365),
    reminders: ReminderPlan,
    allowedAuthMethods: z.array(AuthMethod).min(1).max(2),
    defaultAuthMethod: AuthMethod,
    completedDownload: z.enum(['all_parties', 'sender_only']),
    defaultLocale: Locale,
    creationPolicy: z.enum(['permission', 'admins_only']),
    declineReasonRequired: z.boolean(),
    manualLinkEnabled: z.boolean(),
  })
  .refine(
    ({ allowedAuthMethods, defaultAuthMethod }) => allowedAuthMethods.includes(defaultAuthMethod),
    'The default authentication method must be allowed.',
  );
export type SignSettings = z.output<typeof SignSettings>;

/**
 * Blanks around both values are trimmed before the patterns run. For the language, "en" and
 * "en_US" pass, but "en-US" and "EN" do not.
 */
const WhatsappTemplate = z.strictObject({
  name: z
    .string()
    .trim()
    .regex(/^[a-z0-9_]{1,512}$/),
  language: z
    .string()
    .trim()
    .regex(/^[a-z]{2,3}(_[A-Z]{2})?$/),
});

export const VerificationSettings = z.strictObject({
  version: Version,
  defaultAllowDelegation: z.boolean(),
  whatsapp: z.strictObject({
    channelId: Id.nullable(),
    otpTemplate: WhatsappTemplate.nullable(),
    linkTemplate: WhatsappTemplate.nullable(),
  }),
});
export type VerificationSettings = z.output<typeof VerificationSettings>;

/**
 * Lower-cases first and pipes the result into the pattern, so REPLY_ADDRESS_FORM meets no
 * capitals.
 */
const ReplyAddress = text(MAX_EMAIL_LENGTH)
  .toLowerCase()
  .pipe(z.string().regex(REPLY_ADDRESS_FORM));

/**
 * Here `version` may be 0, unlike the shared `Version`, which starts at 1. A null company address
 * is fine while replies go to the sender; otherwise the issue is placed on `companyReplyTo`, so
 * that a form can show it beside that input.
 */
export const SignDeliverySettings = z
  .strictObject({
    version: z.number().int().min(0),
    replyTo: z.enum(['sender', 'company']),
    companyReplyTo: ReplyAddress.nullable(),
    expiryWarningDays: whole(0, 30),
    senderId: Id.nullable(),
  })
  .refine(({ replyTo, companyReplyTo }) => replyTo !== 'company' || companyReplyTo !== null, {
    message: 'Enter the company address that receives replies.',
    path: ['companyReplyTo'],
  });
export type SignDeliverySettings = z.output<typeof SignDeliverySettings>;
