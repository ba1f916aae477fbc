/*
 * Brings news of an account's exports and closure to the person behind it. `tellAccount` walks
 * their memberships, builds a company scope for each, files a notice there and sends the mail in
 * the first round only. Somebody without a membership is told nothing. `aboveCompanies` puts one
 * fixed id in the company's place, so that account jobs are scheduled and canceled under the same
 * id.
 */
import { dayInZone } from '#contracts/time-zones.ts';
import { type NoticeTitle, noticeTitle } from '#rules/notifications/notice-titles.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { mailMember } from '#service/areas/notifications/member-mail.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';

const PRIVACY_PAGE = 'settings?section=privacy';

/** What the mail adds. */
const MORE = defineTexts({
  privacy_export_ready: ['The file can be downloaded until {day}.', 'يمكن تنزيل الملف حتى {day}.'],
  privacy_closure_scheduled: [
    'Until then, this link lets you keep it.',
    'يمكن حتى ذلك الحين الإبقاء على الحساب عبر هذا الرابط.',
  ],
  privacy_closure_canceled: ['The closure was taken back.', 'أُلغي طلب الإغلاق.'],
  privacy_closure_blocked: [
    'Open the link to see what stands in the way.',
    'يبيّن هذا الرابط ما يمنع الإغلاق.',
  ],
});

/** Jobs are filed by company. These belong to none, and outlast every membership. */
export function aboveCompanies(context: ServiceContext): CompanyContext {
  return { ...context, organizationId: 'accounts' };
}

/** In each of the person's companies, and once by mail. */
export function tellAccount(
  context: ServiceContext,
  accountId: string,
  kind: TextKey<typeof MORE>,
  at = '',
): void {
  for (const [index, { company }] of membershipsOf(context, accountId).entries()) {
    // Without an actor: nobody is told of what they did themselves.
    const system = { ...context, organizationId: company.id, account: undefined };
    const { locale, timezone } = company;
    // One moment can be two dates: 22:30 UTC on 3 May is already 4 May in Riyadh. So the day is
    // worked out anew in each company's zone.
    const on = at && dayInZone(at, timezone);
    const title: NoticeTitle = { says: kind, ...(on && { days: [on, on] }) };
    notify(system, [accountId], { kind, title, link: PRIVACY_PAGE });
    const day = on && formatWorkDate(on, locale, { dateStyle: 'long' });
    // The first membership decides the mail's language and zone. Mailing in every round would
    // write to the same person once per company.
    if (index === 0)
      mailMember(system, accountId, {
        subject: noticeTitle({ title: kind, facts: title }, locale),
        text: MORE.text(locale, kind, { day }),
        path: PRIVACY_PAGE,
      });
  }
}
