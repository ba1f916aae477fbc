/*
 * Lists the calls with which people manage their own account, each keyed by its HTTP method and
 * path. `takes` receives a zod schema, which exists at run time, while `gives` receives only a
 * type, so nothing here describes the shape of an answer at run time.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { AccountPrivacy, AccountSecurity, EmailChangeState } from './account.ts';
import { EmailAddress } from './account-fields.ts';
import { NewPassword } from './new-password.ts';
import { MAX_PASSWORD_LENGTH } from './password-length.ts';

/**
 * May be left out, since an account can be without a password, as `configured` in AccountSecurity
 * shows. No shortest length applies: that rule is for choosing a password, not for proving one.
 */
const KnownPassword = z.string().max(MAX_PASSWORD_LENGTH).optional();

const PasswordBody = z.object({
  currentPassword: KnownPassword,
  newPassword: NewPassword,
});

const EmailBody = z.object({
  currentPassword: KnownPassword,
  newEmail: EmailAddress,
  locale: z.enum(['en', 'ar']),
});

/**
 * `confirm` accepts nothing but true, so a body with false or without the field fails to parse.
 */
const ClosureBody = z.object({ password: KnownPassword, confirm: z.literal(true) });

/** Below `product/`: what a person does to their own account. */
export const ACCOUNT_CALLS = {
  'GET auth/security': gives<AccountSecurity>(),
  'POST auth/password': takes(PasswordBody).gives<Unread>(),
  'POST auth/google/disconnect': gives<Unread>(),
  'GET auth/email': gives<EmailChangeState>(),
  'POST auth/email/start': takes(EmailBody).gives<Unread>(),
  'POST auth/email/confirm': takes(z.object({ code: z.string() })).gives<{ email: string }>(),
  'POST auth/email/cancel': gives<Unread>(),
  'GET account/privacy': gives<AccountPrivacy>(),
  'POST account/privacy/export': gives<Unread>(),
  'POST account/privacy/closure': takes(ClosureBody).gives<Unread>(),
  'POST account/privacy/closure/cancel': gives<Unread>(),
};

export type AccountCalls = typeof ACCOUNT_CALLS;
