/*
 * Holds the wording of the personal settings in English and Arabic, covering the profile,
 * language, work views and the change of email address. It is plain data without logic: the cards
 * ask for a text by its key and fill in the placeholders.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The first text is English, the second Arabic. A name in braces has to be the same in both and
 * match what the caller passes, as `{email}` and `{count}` do in the code step. `emailCode` spells
 * out six digits, while the input takes its length from `EMAIL_CODE_LENGTH`, so the two have to
 * change together. `satisfies` checks the shape of the table, and `as const` keeps its exact keys
 * and texts in the type.
 */
export const PERSONAL_WORDS = {
  profile: ['Profile', 'الملف الشخصي'],
  ownProfileLead: [
    'How your colleagues see you, in every company you belong to.',
    'هكذا يراك زملاؤك في كل شركة تنتمي إليها.',
  ],
  stepAvatar: ['Character', 'الشخصية'],
  wardrobeHint: [
    'Clothes, hair and more can be changed inside the office.',
    'يمكنك تغيير الملابس والشعر وغيرهما من داخل المكتب.',
  ],
  keepCharacter: ['Keep my character', 'الإبقاء على شخصيتي'],
  languageRegion: ['Language and region', 'اللغة والمنطقة'],
  languageNote: [
    'Applies to this device. Dates and numbers follow it.',
    'تُطبَّق على هذا الجهاز، وتتبعها التواريخ والأرقام.',
  ],
  workPreferences: ['Work views', 'طرق عرض العمل'],
  workPreferencesLead: [
    'How pages first open on this device.',
    'كيف تُفتح الصفحات أول مرة على هذا الجهاز.',
  ],
  defaultProjectView: ['Projects', 'المشاريع'],
  defaultCalendarView: ['Calendar', 'التقويم'],
  grid: ['Cards', 'بطاقات'],
  list: ['List', 'قائمة'],
  agenda: ['Agenda', 'جدول'],

  changeEmail: ['Change email', 'تغيير البريد'],
  changeEmailLead: [
    'We send a code to the new address to make sure it is yours.',
    'نرسل رمزًا إلى العنوان الجديد للتأكد من أنه لك.',
  ],
  newEmail: ['New email', 'البريد الجديد'],
  currentPassword: ['Current password', 'كلمة المرور الحالية'],
  sendCode: ['Send code', 'إرسال الرمز'],
  emailCodeSent: ['We sent a code to {email}.', 'أرسلنا رمزًا إلى {email}.'],
  emailCode: ['Six-digit code', 'الرمز المكوَّن من 6 أرقام'],
  emailTriesLeft: ['Tries left: {count}', 'المحاولات المتبقية: {count}'],
  useAnotherEmail: ['Use another address', 'استخدام عنوان آخر'],
  confirmEmail: ['Confirm', 'تأكيد'],
  emailChanged: ['You now sign in with {email}.', 'صرت تسجّل الدخول بالعنوان {email}.'],
  emailChangeGoogleOnly: [
    'Your account has no password. Sign in with Google again to confirm that it is you.',
    'ليس لحسابك كلمة مرور. سجّل الدخول بحساب Google مجددًا لتأكيد هويتك.',
  ],
  err_INVALID_CREDENTIALS: ['This is not your current password.', 'هذه ليست كلمة مرورك الحالية.'],
  err_STEP_UP_REQUIRED: [
    'Sign in with Google again to confirm that it is you.',
    'سجّل الدخول بحساب Google مجددًا لتأكيد هويتك.',
  ],
  err_EMAIL_TAKEN: ['An account already uses this address.', 'هذا العنوان مستخدم في حساب قائم.'],
  err_EMAIL_CODE_INVALID: ['This code is not correct.', 'هذا الرمز غير صحيح.'],
  err_EMAIL_CODE_EXPIRED: [
    'This code no longer works. Ask for a new one.',
    'لم يعد هذا الرمز صالحًا. اطلب رمزًا جديدًا.',
  ],
} as const satisfies Words;
