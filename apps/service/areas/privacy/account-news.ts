import { dayInZone } from '#contracts/time-zones.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { mailMember } from '#service/areas/notifications/member-mail.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';

const PRIVACY_PAGE = 'settings?section=privacy';

const NEWS = defineTexts({
  privacy_export_ready: ['Your data is ready to download', 'بياناتك جاهزة للتنزيل'],
  privacy_closure_scheduled: ['Your account will be closed on {day}', 'سيُغلق حسابك في {day}'],
  privacy_closure_canceled: ['Your account stays open', 'سيبقى حسابك مفتوحًا'],
  privacy_closure_blocked: ['Your account could not be closed', 'تعذّر إغلاق حسابك'],
});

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
  kind: TextKey<typeof NEWS>,
  at = '',
): void {
  for (const [index, { company }] of membershipsOf(context, accountId).entries()) {
    // Without an actor: nobody is told of what they did themselves.
    const system = { ...context, organizationId: company.id, account: undefined };
    const { locale, timezone } = company;
    const day = at && formatWorkDate(dayInZone(at, timezone), locale, { dateStyle: 'long' });
    const title = NEWS.text(locale, kind, { day });
    notify(system, [accountId], { kind, title, link: PRIVACY_PAGE });
    if (index === 0)
      mailMember(system, accountId, {
        subject: title,
        text: MORE.text(locale, kind, { day }),
        path: PRIVACY_PAGE,
      });
  }
}
