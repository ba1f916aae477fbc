import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { AccountPrivacy, AccountSecurity, EmailChangeState } from './account.ts';
import { EmailAddress } from './account-fields.ts';
import { NewPassword } from './new-password.ts';
import { MAX_PASSWORD_LENGTH } from './password-length.ts';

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

const ClosureBody = z.object({ password: KnownPassword, confirm: z.literal(true) });

/** Below `product/`: what a person does to their own account. */
export const ACCOUNT_CALLS = {
  'GET auth/security': gives<AccountSecurity>(),
  'POST auth/password': takes(PasswordBody).gives<{ changed: true }>(),
  'POST auth/google/disconnect': gives<{ connected: false }>(),
  'GET auth/email': gives<EmailChangeState>(),
  'POST auth/email/start': takes(EmailBody).gives<EmailChangeState>(),
  'POST auth/email/confirm': takes(z.object({ code: z.string() })).gives<{ email: string }>(),
  'POST auth/email/cancel': gives<EmailChangeState>(),
  'GET account/privacy': gives<AccountPrivacy>(),
  'POST account/privacy/export': gives<AccountPrivacy>(),
  'POST account/privacy/closure': takes(ClosureBody).gives<AccountPrivacy>(),
  'POST account/privacy/closure/cancel': gives<AccountPrivacy>(),
};

export type AccountCalls = typeof ACCOUNT_CALLS;
