/*
 * Holds the wording for each error code, English first and Arabic second, in the table that
 * `defineTexts` makes. `errors.tsx` looks rows up by code, for failures of requests and for codes
 * from a page's address, and asks `has` first, so a renamed key quietly loses its text and more
 * general words appear. RATE_LIMITED is also read for an answer with status 429, whatever its
 * code, unless the failure explains itself. RECORD_IN_USE ends in a colon because
 * `withWhatIsInTheWay` can attach the records that still rely on the thing.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * Shared by SESSION_EXPIRED and AUTHENTICATION_REQUIRED, so people read the same sentence
 * whichever code arrives; an edit here changes both rows. If the two should ever differ, give one
 * of them its own pair. `as const` keeps this a pair of fixed strings in the order of the other
 * rows, English then Arabic, where a plain array would have the type of a list of any length.
 */
const SESSION_ENDED = [
  'Your session has ended. Sign in again.',
  'انتهت جلستك. سجّل الدخول مرة أخرى.',
] as const;

/**
 * What people read for the service's error codes. A code without a row shows the generic message
 * and a reference. The entry pages load this table: codes that only one area meets belong in that
 * area's own texts.
 */
export const ERROR_CODE_MESSAGES = defineTexts({
  RATE_LIMITED: [
    'Too many attempts. Wait a moment and try again.',
    'محاولات كثيرة. انتظر قليلًا ثم حاول مرة أخرى.',
  ],
  SERVER_BUSY: [
    'Velkari is busy right now. Try again in a moment.',
    'فيلكاري مشغول الآن. حاول بعد قليل.',
  ],
  NETWORK_UNAVAILABLE: [
    'You seem to be offline. Check your connection and try again.',
    'يبدو أن الاتصال بالإنترنت منقطع. تحقّق منه وحاول مرة أخرى.',
  ],
  VALIDATION_ERROR: [
    'Some details are not valid. Check them and try again.',
    'بعض البيانات غير صحيحة. راجعها وحاول مرة أخرى.',
  ],
  NOT_FOUND: [
    'This could not be found. It may have been removed.',
    'تعذّر العثور على هذا العنصر. ربما حُذف.',
  ],
  VERSION_CONFLICT: [
    'This was changed elsewhere in the meantime. Reload it and try again.',
    'تغيّر هذا العنصر في مكان آخر في الأثناء. أعد تحميله وحاول مرة أخرى.',
  ],
  INVALID_TRANSITION: [
    'This step is not possible in the current state.',
    'هذه الخطوة غير ممكنة في الحالة الحالية.',
  ],
  APPROVAL_REQUIRED: ['This needs an approval first.', 'يلزم الحصول على موافقة أولًا.'],
  DEPENDENCY_CYCLE: [
    'These tasks would end up waiting for each other.',
    'ستنتظر هذه المهام بعضها بعضًا، فلن تبدأ أيٌّ منها.',
  ],
  DEPENDENCY_OUTSIDE_PROJECT: [
    'A task can only wait for a task of the same project.',
    'لا يمكن أن تنتظر المهمة إلا مهمة من المشروع نفسه.',
  ],
  PROJECT_ARCHIVED: [
    'This project is archived. Choose another one.',
    'هذا المشروع مؤرشف. اختر مشروعًا آخر.',
  ],
  CUSTOMER_ARCHIVED: [
    'This customer is archived. Choose another one.',
    'هذا العميل مؤرشف. اختر عميلًا آخر.',
  ],
  FILE_TOO_LARGE: ['This file is too large.', 'حجم هذا الملف أكبر من المسموح.'],
  FILE_TYPE_REJECTED: ['This type of file is not accepted.', 'هذا النوع من الملفات غير مقبول.'],

  FORBIDDEN: ['You do not have permission to do this.', 'ليست لديك صلاحية لهذا الإجراء.'],
  CLASSIFICATION_DENIED: [
    'This record is confidential and not open to you.',
    'هذا السجل سرّي وغير متاح لك.',
  ],
  ORGANIZATION_RESTRICTED: [
    'This company’s account is restricted. Contact its owner.',
    'حساب هذه الشركة مقيَّد. تواصل مع مالكها.',
  ],
  MODULE_UNAVAILABLE: [
    'This feature is not available for your company yet.',
    'هذه الميزة غير متاحة لشركتك بعد.',
  ],
  FOUNDATION_DISABLED: [
    'This feature is paused for your company.',
    'هذه الميزة متوقفة مؤقتًا لشركتك.',
  ],
  AI_DISABLED_BY_COMPANY: ['Ailune is turned off for your company.', 'Ailune متوقفة في شركتك.'],

  INVALID_CREDENTIALS: [
    'The email or password is not correct.',
    'البريد الإلكتروني أو كلمة المرور غير صحيحة.',
  ],
  SESSION_EXPIRED: SESSION_ENDED,
  AUTHENTICATION_REQUIRED: SESSION_ENDED,
  CSRF_INVALID: [
    'This page is out of date. Reload it and try again.',
    'هذه الصفحة قديمة. أعد تحميلها وحاول مرة أخرى.',
  ],
  PAYLOAD_TOO_LARGE: ['This is too large to send.', 'الحجم أكبر من أن يُرسل.'],
  EMAIL_TAKEN: [
    'An account with this email already exists. Sign in instead.',
    'يوجد حساب بهذا البريد الإلكتروني. سجّل الدخول به.',
  ],
  SANDBOX_EXPIRED: [
    'Your trial has ended. Reload this page to start a new one.',
    'انتهت تجربتك. أعد تحميل الصفحة لتبدأ تجربة جديدة.',
  ],
  SANDBOX_CLAIMED: [
    'Your trial is a company now. Sign in to continue.',
    'أصبحت تجربتك شركة. سجّل الدخول للمتابعة.',
  ],
  RESET_LINK_INVALID: [
    'This reset link was already used or has expired. Request a new one.',
    'رابط إعادة التعيين مستخدم أو منتهي الصلاحية. اطلب رابطًا جديدًا.',
  ],
  INVITATION_INVALID: [
    'This invitation link is no longer valid. Ask your company to send a new one.',
    'لم يعد رابط الدعوة صالحًا. اطلب من شركتك إرسال دعوة جديدة.',
  ],
  INVITATION_EXPIRED: ['This invitation has expired.', 'انتهت صلاحية هذه الدعوة.'],
  INVITATION_REVOKED: ['This invitation was withdrawn.', 'سُحبت هذه الدعوة.'],
  INVITATION_ACCEPTED: ['This invitation was already accepted.', 'سبق قبول هذه الدعوة.'],
  INVITATION_EMAIL_MISMATCH: [
    'This invitation was sent to a different email address.',
    'أُرسلت هذه الدعوة إلى بريد إلكتروني آخر.',
  ],
  ALREADY_MEMBER: ['This person is already a member.', 'لهذا الشخص عضوية في الشركة بالفعل.'],
  LAST_OWNER: [
    'The company must keep at least one owner.',
    'يجب أن يبقى للشركة مالك واحد على الأقل.',
  ],
  HANDOFF_EXPIRED: [
    'This link was already used or has expired. Open it again from the desktop app.',
    'هذا الرابط مستخدم أو منتهي الصلاحية. افتحه مجددًا من تطبيق سطح المكتب.',
  ],
  GOOGLE_CANCELLED: ['Signing in with Google was cancelled.', 'أُلغي تسجيل الدخول بحساب Google.'],
  GOOGLE_NO_ACCOUNT: [
    'No Velkari account uses this Google address. Create a company or ask for an invitation.',
    'لا يوجد حساب في فيلكاري بعنوان Google هذا. أنشئ شركة أو اطلب دعوة.',
  ],
  GOOGLE_ALREADY_LINKED: [
    'This Google address belongs to another Velkari account.',
    'عنوان Google هذا مرتبط بحساب آخر في فيلكاري.',
  ],
  GOOGLE_FAILED: [
    'Signing in with Google did not finish. Please try again.',
    'لم يكتمل تسجيل الدخول بحساب Google. حاول مرة أخرى.',
  ],
  GOOGLE_EXCHANGE_FAILED: [
    'Google could not confirm your sign-in. Please try again.',
    'تعذّر على Google تأكيد تسجيل دخولك. حاول مرة أخرى.',
  ],
  OAUTH_STATE_INVALID: [
    'This sign-in attempt has expired. Start it again.',
    'انتهت صلاحية محاولة تسجيل الدخول هذه. ابدأ من جديد.',
  ],
  PROVIDER_NOT_CONFIGURED: ['This provider has not been set up yet.', 'لم يُجهَّز هذا المزوّد بعد.'],
  SLUG_TAKEN: ['This address is already taken.', 'هذا العنوان مستخدم بالفعل.'],
  SLUG_RESERVED: [
    'This address is reserved. Choose another one.',
    'هذا العنوان محجوز. اختر عنوانًا آخر.',
  ],

  WORLD_ACCESS_DENIED: [
    'You do not have access to this office.',
    'ليست لديك صلاحية دخول هذا المكتب.',
  ],
  WORLD_FULL: [
    'This office is full right now. Try again shortly.',
    'هذا المكتب ممتلئ الآن. حاول بعد قليل.',
  ],
  RECORD_IN_USE: [
    'This is still needed. Change what uses it first:',
    'ما زالت هناك حاجة إلى هذا. عدّل أولًا ما يستخدمه:',
  ],
  VISITORS_PAUSED: [
    'Visitors are not being admitted right now.',
    'لا يُستقبل الزوار في الوقت الحالي.',
  ],
  GUEST_LINK_EXPIRED: [
    'This guest link has expired. Ask your host for a new one.',
    'انتهت صلاحية رابط الضيف. اطلب رابطًا جديدًا ممن دعاك.',
  ],
  GUEST_LINK_EXHAUSTED: [
    'This guest link has been used up. Ask your host for a new one.',
    'استُنفد رابط الضيف. اطلب رابطًا جديدًا ممن دعاك.',
  ],
  GUESTS_DISABLED: [
    'This office does not receive guests right now.',
    'لا يستقبل هذا المكتب ضيوفًا حاليًا.',
  ],
});
