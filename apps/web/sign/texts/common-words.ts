/** Said on the main as well as the enterprise screens, so both tables take them. */
export const COMMON_WORDS = {
  back: ['Back', 'رجوع'],
  cancel: ['Cancel', 'إلغاء'],
  close: ['Close', 'إغلاق'],
  save: ['Save', 'حفظ'],
  saving: ['Saving…', 'جارٍ الحفظ…'],
  sending: ['Sending…', 'جارٍ الإرسال…'],
  remove: ['Remove', 'إزالة'],
  email: ['Email', 'البريد الإلكتروني'],
  reason: ['Reason', 'السبب'],
  externalPerson: ['Someone outside the company', 'شخص من خارج الشركة'],
  bulk: ['Bulk send', 'الإرسال الجماعي'],
  links: ['Public links', 'الروابط العامة'],
} as const;
