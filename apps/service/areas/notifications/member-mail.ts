/*
 * Words and addresses the mails that members get about their notifications. One function makes the
 * line saying who did what, in the language asked for; the other looks up the member's address and
 * the company's home and hands the finished mail to the outbox.
 */
import type { Language } from '#contracts/language.ts';
import { NOTICE_WORDS } from '#rules/notifications/notice-words.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { nameIn, startLinesIn } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const NOTICES = defineTexts(NOTICE_WORDS);

/** Who did what, as the list of notifications says it. */
export function occasionOf(
  language: Language,
  kind: string,
  actorName: string | null | undefined,
): string {
  // News without an actor is told in the name of the system, as the table of words calls it.
  const name = actorName ?? NOTICES.text(language, 'system');
  const what = NOTICES.text(language, notificationTextKey(kind));
  return startLinesIn(language, `${nameIn(language, name)} ${what}`);
}

/** `path` is relative to the company's home. Whoever has left the company gets nothing. */
export function mailMember(
  company: CompanyContext,
  accountId: string,
  { path = '', ...words }: { subject: string; text: string; path?: string | undefined },
): void {
  if (!findMember(company, accountId)) return;
  const { slug } = companiesIn(company).get(company.organizationId);
  const to = accountsIn(company).get(accountId).email;
  // `path` was split off above, so only subject and text are passed on. Left out, it gives a link
  // to the company's home, ending in a slash.
  sendOut(company, {
    channel: 'mail',
    to,
    ...words,
    link: `${company.origin}/app/${slug}/${path}`,
  });
}
