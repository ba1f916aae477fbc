/**
 * Words for the company's signing rules, in English and then Arabic, merged into `SIGN_TEXTS`.
 * Keys such as `a_download_sender_only` and `a_creation_admins_only` consist of the setting's own
 * key and one of its choices. Where a key is put together that way, a choice without an entry here
 * shows as empty text through `signTextFor`, so a new choice needs its words too. The label of
 * `a_defaultExpiry` names days as the unit, so the number beside it must be in days. The
 * `err_SIGN_BULK_` entries at the end speak of a single row, while errors about a whole list are
 * in the enterprise error words.
 */
export const SETTINGS_WORDS = {
  a_title: ['Signing rules', 'قواعد التوقيع'],
  a_lead: [
    'How your company sends agreements, and who may sign them.',
    'كيف ترسل شركتك الاتفاقيات، ومن يحق له توقيعها.',
  ],
  a_external: ['Allow signers from outside the company', 'السماح بموقّعين من خارج الشركة'],
  a_externalHelp: [
    'When off, requests go to members only and public links are closed.',
    'عند الإيقاف تُرسل الطلبات إلى الأعضاء فقط وتُغلق الروابط العامة.',
  ],
  a_defaultExpiry: ['Requests expire after (days)', 'تنتهي مهلة الطلبات بعد (أيام)'],
  a_allowedAuth: ['Authentication that senders may choose', 'طرق التحقق المتاحة للمرسلين'],
  a_defaultAuth: ['Default authentication', 'طريقة التحقق الافتراضية'],
  reminders: ['Automatic reminders', 'التذكيرات التلقائية'],
  a_download: ['Who may download completed documents', 'من يحق له تنزيل المستندات المكتملة'],
  a_download_all_parties: ['All parties', 'جميع الأطراف'],
  a_download_sender_only: ['The sender only', 'المرسل فقط'],
  a_locale: ['Default language', 'اللغة الافتراضية'],
  a_creation: ['Who may create requests', 'من يحق له إنشاء الطلبات'],
  a_creation_permission: ['Members with the permission', 'الأعضاء الذين لديهم الصلاحية'],
  a_creation_admins_only: ['Administrators only', 'المسؤولون فقط'],
  a_declineReason: ['Signers must give a reason to decline', 'إلزام الموقّعين بذكر سبب الرفض'],
  a_manualLink: ['Senders may copy signing links', 'السماح للمرسلين بنسخ روابط التوقيع'],
  a_save: ['Save settings', 'حفظ الإعدادات'],
  a_saved: ['Settings saved.', 'حُفظت الإعدادات.'],
  a_emailState: ['Email', 'البريد الإلكتروني'],
  a_emailOn: ['Invitations are sent by email', 'تُرسل الدعوات بالبريد'],
  a_emailOff: ['Platform email is off', 'بريد المنصة متوقف'],
  a_retentionLead: [
    'How agreements are sealed, and how long their documents are kept.',
    'كيف تُختم الاتفاقيات، وكم تُحفظ مستنداتها.',
  ],

  err_SIGN_BULK_VALUE_INVALID: [
    'A value in this row does not fit its field.',
    'في هذا الصف قيمة لا تناسب حقلها.',
  ],
  err_SIGN_BULK_NOT_DELIVERED: [
    'The invitation was not delivered. Open the agreement to correct it.',
    'لم تصل الدعوة. افتح الاتفاقية لتصحيحها.',
  ],
  err_SIGN_BULK_STOPPED: ['The sending stopped before this row.', 'توقف الإرسال قبل هذا الصف.'],
} as const;
