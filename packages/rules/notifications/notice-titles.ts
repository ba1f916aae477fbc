import type { Language } from '#contracts/language.ts';
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import { formatDayRange, formatPeriod } from '#rules/texts/formats.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';

/** Of notifications whose title is more than the name of what they are about. */
const TITLES = defineTexts({
  days: ['{about}', '{about}'],
  approved: ['{about}: approved', '{about}: تمت الموافقة'],
  approvedAlone: [
    '{about}: approved, as nobody else is left to decide',
    '{about}: تمت الموافقة، إذ لم يبقَ غيرك من يبتّ في الطلب',
  ],
  rejected: ['{about}: not approved', '{about}: لم تتم الموافقة'],
  draftInvoice: ['Draft invoice {about}', 'مسودة الفاتورة {about}'],
  atDoor: ['Waiting at the door: {about}', 'عند الباب بانتظار الإذن: {about}'],
  holidayBooked: [
    'Holiday on {about}: your customers are still booked',
    'عطلة {about}: مواعيد عملائك ما زالت محجوزة',
  ],
  withColleague: ['{about}: a colleague takes this one', '{about}: سيتولى زميل هذا الموعد'],
  missedCall: ['Missed call', 'مكالمة فائتة'],
  briefing: ['Daily briefing', 'الموجز اليومي'],
  checkin: ['Today’s update', 'تحديث اليوم'],
  teamUpdates: ['Team updates', 'تحديثات الفريق'],
  privacy_export_ready: ['Your data is ready to download', 'بياناتك جاهزة للتنزيل'],
  privacy_closure_scheduled: ['Your account will be closed on {about}', 'سيُغلق حسابك في {about}'],
  privacy_closure_canceled: ['Your account stays open', 'سيبقى حسابك مفتوحًا'],
  privacy_closure_blocked: ['Your account could not be closed', 'تعذّر إغلاق حسابك'],
});

/** The service gives it once in the company's language, and each page says it in its reader's. */
export interface NoticeTitle {
  says: TextKey<typeof TITLES>;
  about?: string;
  days?: readonly [first: string, last: string];
}

type Worded = Pick<NotificationRecord, 'title' | 'body' | 'facts'>;

export function noticeTitle({ title, facts }: Omit<Worded, 'body'>, language: Language): string {
  if (!facts?.says || !TITLES.has(facts.says)) return title;
  const about = facts.days ? formatDayRange(facts.days, language) : facts.about;
  return TITLES.text(language, facts.says, { about });
}

/** A page names the time where its reader is; a mail, that of their settings. */
export function noticeBody(
  { body, facts }: Omit<Worded, 'title'>,
  language: Language,
  timeZone?: string,
) {
  const period = facts?.period;
  return period ? formatPeriod(period, language, timeZone ?? period.timeZone) : body;
}
