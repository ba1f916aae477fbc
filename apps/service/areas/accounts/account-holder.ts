import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { endAllSessions } from '#service/frame/sessions.ts';
import { passwordTries } from './password-tries.ts';
import { revokeResetLinks } from './reset-links.ts';

const MAIL = defineTexts({
  subject: ['Google now opens your Velkari account', 'يمكن الآن فتح حسابك في فيلكاري عبر Google'],
  text: [
    'The Google account {google} was connected to your Velkari account and can sign in to it. If this was not you, reset your password and disconnect it under Settings, Security and access.',
    'تم ربط حساب Google {google} بحسابك في فيلكاري، ويمكن تسجيل الدخول به. إذا لم يكن ذلك منك، فيُرجى إعادة تعيين كلمة المرور وفصل الحساب من الإعدادات، قسم الأمان والصلاحيات.',
  ],
  noPassword: [
    ' The account has no password now. You can set one there, too.',
    ' ليس للحساب كلمة مرور الآن، ويمكن تعيينها من القسم نفسه.',
  ],
});

/**
 * For whoever has just proven to hold the account’s address: every other way in ends, since somebody
 * else may have signed up under it, or linked an identity of their own.
 */
export function handToHolder(
  context: ServiceContext,
  accountId: string,
  passwordHash: string | null,
): void {
  const { email, googleEmail } = accountsIn(context).get(accountId);
  accountsIn(context).update(accountId, {
    passwordHash,
    addressProven: true,
    googleEmail: googleEmail === email ? email : null,
  });
  revokeResetLinks(context, accountId);
  endAllSessions(context, accountId);
  passwordTries.forget(context, email);
}

/** Tells the account’s address, as the owner may not be the one who did it. */
export function linkGoogle(context: ServiceContext, accountId: string, google: string): void {
  const { email, googleEmail, addressProven, passwordHash } = accountsIn(context).get(accountId);
  if (googleEmail === google) return;
  accountsIn(context).update(accountId, {
    googleEmail: google,
    addressProven: addressProven || google === email,
  });
  const language = languageOf(context, accountId);
  sendOut(context, {
    channel: 'mail',
    to: email,
    subject: MAIL.text(language, 'subject'),
    text:
      MAIL.text(language, 'text', { google }) +
      (passwordHash ? '' : MAIL.text(language, 'noPassword')),
  });
}

/** The language in which an account is written to. */
export function languageOf(context: ServiceContext, accountId: string) {
  return membershipsOf(context, accountId)[0]?.company.locale ?? 'en';
}
