/*
 * Holds the wording for the data export and for closing the account, as pairs with English first
 * and Arabic second. The table does nothing by itself: `settings-texts.ts` gathers it with the
 * other tables into `SETTINGS_TEXTS`, and components then read an entry by its key through `s`.
 * Names in braces are filled from the object given with the key, so `s('privacyExportRequestedOn',
 * { date })` fills `{date}`.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * `as const` keeps the exact keys, and `satisfies` checks the shape without widening them to plain
 * strings, so they can become part of `SettingsKey`. A placeholder has to carry the same name in
 * both languages and at the caller: `{days}` in `privacyExportPreparingNote` matches the `days`
 * that `DataExportCard` passes. The `export…` entries are reached through `STATUS_LOOKS` in that
 * card, except `exportFinished`, which is its fallback.
 */
export const PRIVACY_WORDS = {
  privacyExportTitle: ['A copy of your data', 'نسخة من بياناتك'],
  privacyExportLead: [
    'One file with your profile, sign-ins, memberships and notifications.',
    'ملف واحد يضم ملفك الشخصي وتسجيلات دخولك وعضوياتك وإشعاراتك.',
  ],
  privacyExportScope: [
    'Tasks, messages and files belong to your company and are not in it.',
    'المهام والرسائل والملفات ملك لشركتك ولا تدخل فيه.',
  ],
  privacyExportNone: ['You have not asked for a copy yet.', 'لم تطلب نسخة بعد.'],
  privacyExportAvailableUntil: ['Available until {date}', 'متاحة حتى {date}'],
  privacyExportRequestedOn: ['Requested on {date}', 'طُلبت في {date}'],
  privacyExportDownload: ['Download', 'تنزيل'],
  privacyExportPreparingNote: [
    'This takes {days} at most. We will tell you when it is ready.',
    'سنخبرك حين تجهز. أقصى مدة للانتظار {days}.',
  ],
  privacyExportRequest: ['Request a copy', 'طلب نسخة'],
  privacyExportRequesting: ['Requesting…', 'جارٍ الطلب…'],
  exportRequested: ['Requested', 'مطلوبة'],
  exportProcessing: ['Being prepared', 'قيد التجهيز'],
  exportReady: ['Ready', 'جاهزة'],
  exportExpired: ['Expired', 'منتهية'],
  exportFailed: ['Failed', 'تعذّر تجهيزها'],
  exportFinished: ['Finished', 'انتهت'],

  privacyCloseTitle: ['Close your account', 'إغلاق حسابك'],
  privacyCloseLead: [
    'You leave all your companies and can no longer sign in.',
    'ستغادر جميع شركاتك ولن تتمكن من تسجيل الدخول.',
  ],
  privacyCloseKeeps: [
    'What you made for a company, such as tasks and messages, stays with it.',
    'يبقى لدى الشركة ما أنجزته لها، كالمهام والرسائل.',
  ],
  privacyCloseScheduled: ['Your account will be closed on {date}.', 'سيُغلق حسابك في {date}.'],
  privacyCloseOnHold: ['The closure is on hold for now.', 'الإغلاق معلَّق حاليًا.'],
  privacyCloseCancel: ['Keep my account', 'الإبقاء على حسابي'],
  privacyCloseCanceled: ['Your account stays open.', 'سيبقى حسابك مفتوحًا.'],
  privacyCloseManaged: [
    'This closure can no longer be cancelled here.',
    'لم يعد بالإمكان إلغاء هذا الإغلاق من هنا.',
  ],
  privacyCloseBlocked: [
    'Your last request to close the account could not be carried out.',
    'تعذّر تنفيذ طلبك الأخير لإغلاق الحساب.',
  ],
  privacyCloseSoleOwner: [
    'You are the only owner of {companies}. Make somebody else an owner first.',
    'ملكية {companies} لك وحدك. امنح شخصًا آخر دور «ملكية الشركة» أولًا.',
  ],
  privacyCloseGrace: ['You have {days} to change your mind.', 'أمامك {days} للتراجع عن قرارك.'],
  privacyClosePassword: ['Your password', 'كلمة مرورك'],
  privacyCloseAppleHint: [
    'First sign in with Apple again to confirm that it is you.',
    'سجّل الدخول بحساب Apple مجددًا أولًا لتأكيد هويتك.',
  ],
  privacyCloseGoogleHint: [
    'First sign in with Google again to confirm that it is you.',
    'سجّل الدخول بحساب Google مجددًا أولًا لتأكيد هويتك.',
  ],
  privacyCloseUnderstand: [
    'I understand that a closed account cannot be restored',
    'أفهم أن الحساب لا يمكن استعادته بعد إغلاقه',
  ],
  privacyCloseSubmit: ['Close my account', 'إغلاق حسابي'],
} as const satisfies Words;
