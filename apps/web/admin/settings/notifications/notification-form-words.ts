/*
 * Holds the words of the notification settings, each a pair of English and Arabic in that order.
 * They are joined with the other areas' lists into the one settings table, where the np prefix
 * helps to keep their keys apart. The push panel picks its chips and notes from here by state,
 * except for the 'notConfigured' chip, whose word stands in the settings' own list.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * `as const` keeps the exact keys, and `satisfies` checks the shape without widening them, so a
 * mistyped key in the push panel's LOOKS is a type error. Names in braces are filled in by the
 * caller and have to be spelled alike in both languages: the push panel passes `count` with every
 * note, and npPushHint is the one that uses it, so a count of 2 reads 'Browsers with push on: 2.'
 */
export const NOTIFICATION_FORM_WORDS = {
  npLead: ['Choose how news from this company reaches you.', 'اختر كيف تصلك إشعارات هذه الشركة.'],
  npCategory_tasks: ['Tasks and projects', 'المهام والمشاريع'],
  npCategory_approvals: ['Approvals and leave', 'الموافقات والإجازات'],
  npCategory_chat: ['Mentions, replies and personal messages', 'الإشارات والردود والرسائل الشخصية'],
  npCategory_meetings: ['Meetings', 'الاجتماعات'],
  npCategory_support: ['Customer support', 'دعم العملاء'],
  npByCompany: ['Set by your company', 'حدّدته شركتك'],
  npInApp: ['In the app', 'في التطبيق'],
  npEmail: ['Email', 'البريد'],
  npPush: ['Push', 'إشعار فوري'],
  npEmailTo: ['Emails go to {address}.', 'تُرسل الرسائل إلى {address}.'],
  npAlways: [
    'Calls, urgent messages, reminders that you set, customers’ bookings and notices about your account always reach you in the app.',
    'تصلك دائمًا في التطبيق المكالمات والرسائل العاجلة والتذكيرات التي ضبطتها وحجوزات العملاء وتنبيهات حسابك.',
  ],
  npPushTitle: ['Push in this browser', 'الإشعارات الفورية في هذا المتصفح'],
  npPushNotConfigured: [
    'Push has not been set up for this service.',
    'لم تُجهَّز الإشعارات الفورية لهذه الخدمة.',
  ],
  npPushUnsupported: ['Not supported', 'غير مدعومة'],
  npPushUnsupportedHint: [
    'This browser cannot receive push notifications.',
    'لا يستطيع هذا المتصفح استقبال الإشعارات الفورية.',
  ],
  npPushBlocked: ['Blocked', 'محظورة'],
  npPushBlockedHint: [
    'Allow notifications for this site in your browser’s settings, then come back.',
    'اسمح بإشعارات هذا الموقع من إعدادات المتصفح، ثم عُد إلى هنا.',
  ],
  npPushHint: [
    'Reaches you while Velkari is closed. Browsers with push on: {count}.',
    'تصلك حتى عندما يكون فيلكاري مغلقًا. المتصفحات المفعَّلة: {count}.',
  ],
  npPushEnable: ['Turn on push', 'تفعيل الإشعارات الفورية'],
  npPushDisable: ['Turn off push', 'إيقاف الإشعارات الفورية'],
  npPushRefused: [
    'This browser could not reach its push service. Private windows often have none.',
    'تعذّر على المتصفح الوصول إلى خدمة الإشعارات الفورية. وهي لا تتوفر غالبًا في النوافذ الخاصة.',
  ],
  on: ['On', 'مفعَّلة'],
  npOff: ['Off', 'متوقفة'],
  npDigest: ['Daily digest', 'الملخّص اليومي'],
  npDigestHint: ['One email a day with what you have not read.', 'رسالة واحدة يوميًا بما لم تقرأه.'],
  npDigestNotConfigured: [
    'Email has not been set up for this service.',
    'لم يُجهَّز البريد الإلكتروني لهذه الخدمة.',
  ],
  npDigestHour: ['Send at', 'وقت الإرسال'],
  npTimezone: ['Time zone', 'المنطقة الزمنية'],
  npTimezoneCompany: ['Company ({zone})', 'توقيت الشركة ({zone})'],
} as const satisfies Words;
