/*
 * Words the mails about an account's address, password link and Google identity in English or
 * Arabic, and puts them in the outbox. Four of them go through send, which finds subject and text
 * in one table by the name of the news. The mail about a newly linked Google account calls sendOut
 * itself, because its wording depends on whether there is a password. The language comes with the
 * request for a change of address, and otherwise from the account's first company.
 */
import type { Language } from '#contracts/language.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import type { Account } from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { resetLinks } from './reset-links.ts';

/**
 * Each entry holds the English text, then the Arabic one. Names in braces must match the keys of
 * the values passed in. The lifetimes are plain words here: the 15 minutes must follow
 * CODE_LIFETIME_MS in email-change-routes.ts if that changes.
 */
const MAILS = defineTexts({
  resetSubject: ['Reset your Velkari password', 'إعادة تعيين كلمة المرور في فيلكاري'],
  resetText: [
    'Hello {name},\nChoose a new password with this link. It works once, for 30 minutes.',
    'مرحبًا {name}،\nيمكن اختيار كلمة مرور جديدة عبر هذا الرابط. يعمل الرابط مرة واحدة ولمدة 30 دقيقة.',
  ],
  codeSubject: ['Confirm your new email address', 'تأكيد عنوان بريدك الجديد'],
  codeText: [
    'Your Velkari code is {code}. It works for 15 minutes.',
    'رمزك في فيلكاري هو {code}، وهو صالح لمدة 15 دقيقة.',
  ],
  changedSubject: ['Your Velkari email address has changed', 'تغيّر عنوان بريدك في فيلكاري'],
  changedText: [
    'From now on you sign in with {email}.',
    'من الآن يتم تسجيل الدخول بالعنوان {email}.',
  ],
  googleSubject: [
    'Google now opens your Velkari account',
    'يمكن الآن فتح حسابك في فيلكاري عبر Google',
  ],
  googleOnlySubject: [
    'Only Google now opens your Velkari account: it has no password',
    'لا يُفتح حسابك في فيلكاري الآن إلا عبر Google، فليست له كلمة مرور',
  ],
  googleText: [
    'The Google account {google} was connected to your Velkari account and can sign in to it. If this was not you, reset your password and disconnect it under Settings, Security and access.',
    'تم ربط حساب Google {google} بحسابك في فيلكاري، ويمكن تسجيل الدخول به. إذا لم يكن ذلك منك، فيُرجى إعادة تعيين كلمة المرور وفصل الحساب من الإعدادات، قسم الأمان والصلاحيات.',
  ],
  googleEndedSubject: [
    'A Google account no longer opens your Velkari account',
    'لم يعد حساب Google يفتح حسابك في فيلكاري',
  ],
  googleEndedText: [
    'The Google account {google} was disconnected from your Velkari account, because it has another address than the one you have just confirmed. If it is yours, sign in with your email and connect it again under Settings, Security and access.',
    'تم فصل حساب Google {google} عن حسابك في فيلكاري، لأن عنوانه غير العنوان الذي أكّدته للتو. إذا كان لك، فيمكن تسجيل الدخول بالبريد الإلكتروني ثم ربطه من جديد من الإعدادات، قسم الأمان والصلاحيات.',
  ],
  noPassword: [
    ' The account has no password now. You can set one there, too.',
    ' ليس للحساب كلمة مرور الآن، ويمكن تعيينها من القسم نفسه.',
  ],
});

interface Letter {
  to: string;
  language: Language;
  /**
   * Each name needs two entries in MAILS, since send appends the ending: 'reset' leads to
   * resetSubject and resetText.
   */
  news: 'reset' | 'code' | 'changed' | 'googleEnded';
  values: Record<string, string>;
  link?: string;
}

function send(context: ServiceContext, { to, language, news, values, link }: Letter): void {
  sendOut(context, {
    channel: 'mail',
    to,
    subject: MAILS.text(language, `${news}Subject`),
    text: mailText(MAILS, language, `${news}Text`, values),
    language,
    link,
  });
}

export function mailResetLink(context: ServiceContext, { id, name, email }: Account): void {
  // The token stands behind the #, a part that browsers do not send to the server, so it stays out
  // of request logs. Building the link issues a new token each time.
  const link = `${context.origin}/reset-password#token=${resetLinks.issue(context, id)}`;
  const language = languageOf(context, id);
  send(context, { to: email, language, news: 'reset', values: { name }, link });
}

/** To the new address, which the code proves. */
export function mailAddressCode(
  context: ServiceContext,
  { email, code, locale }: { email: string; code: string; locale: Language },
): void {
  send(context, { to: email, language: locale, news: 'code', values: { code } });
}

/** To the former address, as its owner may not be the one who changed it. */
export function mailAddressChanged(
  context: ServiceContext,
  to: string,
  { email, locale }: { email: string; locale: Language },
): void {
  send(context, { to, language: locale, news: 'changed', values: { email } });
}

/** The account's owner may not be the one who connected it. */
export function mailGoogleLinked(
  context: ServiceContext,
  { id, email, passwordHash }: Account,
  google: string,
): void {
  const language = languageOf(context, id);
  // The mail goes to the account's own address, not to the Google one. With a passwordHash of null
  // the subject becomes googleOnlySubject and noPassword is added to the text; that entry begins
  // with a space because it is joined on directly.
  sendOut(context, {
    channel: 'mail',
    to: email,
    subject: MAILS.text(language, passwordHash ? 'googleSubject' : 'googleOnlySubject'),
    text:
      mailText(MAILS, language, 'googleText', { google }) +
      (passwordHash ? '' : MAILS.text(language, 'noPassword')),
  });
}

/** Its holder would otherwise make a second, empty account with it. */
export function mailGoogleEnded(
  context: ServiceContext,
  { id, email }: Account,
  google: string,
): void {
  const language = languageOf(context, id);
  // Sent to the address that stays with the account; the one that was disconnected appears just in
  // the text.
  send(context, { to: email, language, news: 'googleEnded', values: { google } });
}

function languageOf(context: ServiceContext, accountId: string): Language {
  // With several companies the first in the list decides. An account that belongs to none gets
  // English.
  return membershipsOf(context, accountId)[0]?.company.locale ?? 'en';
}
