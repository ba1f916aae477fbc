/*
 * Holds the wording for visitors in two languages and builds the formatter for the times shown
 * beside it. Each entry is a pair, English first and Arabic second, and the order carries the
 * meaning, since nothing in a pair names its language. The entry for the other language is crossed
 * on purpose: the English side shows the Arabic name and the reverse. Prefixes group the keys for
 * form fields, booking news and errors, with a general error text at the end. The zone placeholder
 * has to stay in both sentences of its pair.
 */
import type { Language } from '#contracts/language.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** What visitors read, on the public pages and in their mails. */
export const VISITOR_TEXTS = defineTexts({
  book: ['Book an appointment', 'احجز موعدًا'],
  otherLanguage: ['العربية', 'English'],
  nothingOffered: ['Nothing can be booked right now.', 'لا يوجد ما يمكن حجزه الآن.'],
  gone: ['This page is not available', 'هذه الصفحة غير متاحة'],
  goneLead: [
    'The link may have expired. Ask for a new one.',
    'ربما انتهت صلاحية الرابط. اطلب رابطًا جديدًا.',
  ],
  velkari_meeting: ['Video meeting', 'اجتماع مرئي'],
  velkari_world: [
    'In our virtual office, on a computer or tablet',
    'في مكتبنا الافتراضي، عبر حاسوب أو جهاز لوحي',
  ],
  in_person: ['In person', 'حضوريًا'],
  phone: ['Phone call', 'مكالمة هاتفية'],
  custom: ['Location', 'المكان'],
  host: ['With', 'مع'],
  anyHost: ['Whoever is free', 'أي مضيف متاح'],
  chooseTime: ['Choose a time', 'اختر وقتًا'],
  inZone: ['Times are in your time zone, {zone}.', 'الأوقات حسب منطقتك الزمنية، {zone}.'],
  noTimes: ['No time is free on these days.', 'لا يوجد وقت متاح في هذه الأيام.'],
  earlier: ['Earlier', 'أيام سابقة'],
  later: ['Later', 'أيام لاحقة'],
  yourDetails: ['Your details', 'بياناتك'],
  field_name: ['Name', 'الاسم'],
  field_email: ['Email', 'البريد الإلكتروني'],
  field_phone: ['Phone', 'الهاتف'],
  field_company: ['Company', 'الشركة'],
  field_notes: ['Anything we should know', 'ما تودّ أن نعرفه'],
  optional: ['(optional)', '(اختياري)'],
  send: ['Book', 'احجز'],
  join: ['Join', 'انضمام'],
  move: ['Choose another time', 'اختيار وقت آخر'],
  moveNow: ['Move booking', 'نقل الحجز'],
  cancel: ['Cancel this booking', 'إلغاء هذا الحجز'],
  cancelNow: ['Yes, cancel it', 'نعم، ألغِ الحجز'],
  reason: ['Reason', 'السبب'],
  news_pending: ['Waiting for confirmation', 'بانتظار التأكيد'],
  news_unanswered: ['Nobody confirmed this in time', 'لم يُؤكَّد هذا الحجز في الوقت المناسب'],
  news_confirmed: ['Your booking is confirmed', 'تم تأكيد حجزك'],
  news_cancelled: ['Your booking is cancelled', 'تم إلغاء حجزك'],
  news_rescheduled: ['Your booking has moved', 'تغيّر موعد حجزك'],
  news_handed_over: ['Somebody else will see you', 'سيستقبلك شخص آخر في الموعد نفسه'],
  news_reminder: ['Reminder', 'تذكير'],
  news_completed: ['Thank you for coming', 'شكرًا لحضورك'],
  news_no_show: ['We missed you', 'افتقدناك في الموعد'],
  err_SLOT_UNAVAILABLE: [
    'That time is no longer free. Choose another.',
    'لم يعد هذا الوقت متاحًا. اختر وقتًا آخر.',
  ],
  err_VALIDATION_ERROR: ['Choose a time and check your details.', 'اختر وقتًا وراجع بياناتك.'],
  err_PHONE_WITHOUT_DIGITS: ['Enter your phone number in digits.', 'أدخل رقم هاتفك بالأرقام.'],
  err_RATE_LIMITED: [
    'You have booked several times within the hour. Please wait a while before the next one.',
    'أُجريت عدة حجوزات خلال ساعة واحدة. يُرجى الانتظار قليلًا قبل الحجز التالي.',
  ],
  err_NOT_FOUND: ['This is no longer available.', 'لم يعد هذا متاحًا.'],
  err_TOO_LATE: [
    'This can no longer be changed here. Please contact us.',
    'لم يعد التعديل ممكنًا من هنا. يرجى التواصل معنا.',
  ],
  err_NOT_NOW: [
    'You can join from 15 minutes before the start until the end.',
    'يمكنك الانضمام من 15 دقيقة قبل البداية حتى النهاية.',
  ],
  err_MEETING_ENDED: [
    'This meeting has ended. Please contact us.',
    'انتهى هذا الاجتماع. يرجى التواصل معنا.',
  ],
  err_NO_PUBLISHED_WORLD: [
    'Our virtual office is closed right now. Please contact us.',
    'مكتبنا الافتراضي مغلق الآن. يرجى التواصل معنا.',
  ],
  err_GUESTS_DISABLED: [
    'Guests cannot join right now. Please contact us.',
    'لا يمكن للضيوف الانضمام الآن. يرجى التواصل معنا.',
  ],
  err_other: [
    'That did not work. Check your connection and try again.',
    'لم تنجح العملية. تحقق من اتصالك وحاول مجددًا.',
  ],
});

/**
 * Returns a formatter rather than a finished text, so one can serve a whole list of times. The
 * options decide which parts appear; without any, the platform shows just the date. An unknown
 * time zone throws a RangeError here, before any time is formatted. For example, 13:30 UTC in
 * Asia/Baghdad, in English with hour and minute asked for, reads 4:30 PM.
 */
export function timeFormat(
  language: Language,
  timeZone: string,
  options: Intl.DateTimeFormatOptions,
) {
  // The zone and the digits come after the spread, so the caller's options cannot replace them.
  // Latin digits are set because Arabic formats may otherwise use Arabic-Indic ones, depending on
  // the locale data.
  return new Intl.DateTimeFormat(language, { ...options, timeZone, numberingSystem: 'latn' });
}
