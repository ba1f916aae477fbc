/**
 * Supplies the headings, explanations and button words for features or records that cannot be
 * opened, and for copying a link. In each pair English comes first and Arabic second; swapping
 * them would exchange the languages. `as const` keeps the pairs as fixed, read-only tuples.
 */
export const RESOURCE_WORDS = {
  notEnabled: ['Not switched on', 'غير مفعّل'],
  notEnabledLead: [
    'This feature is switched off for your company. An administrator can tell you more.',
    'هذه الميزة غير مفعّلة لشركتك. راجع المسؤول لمعرفة المزيد.',
  ],
  notAvailableYet: ['Not available yet', 'غير متاح بعد'],
  notAvailableYetLead: [
    'This feature is not available for your company yet.',
    'هذه الميزة غير متاحة لشركتك بعد.',
  ],
  foundationPaused: ['Paused for now', 'متوقف مؤقتًا'],
  foundationPausedLead: [
    'Your company’s records are paused. Nothing has been lost.',
    'سجلات شركتك متوقفة مؤقتًا، ولم يُفقد منها شيء.',
  ],
  notPermitted: ['You do not have access', 'ليست لديك صلاحية الوصول'],
  notPermittedLead: [
    'Ask an administrator of your company if you need it.',
    'اطلب الصلاحية من مسؤول شركتك إن كنت تحتاجها.',
  ],
  copyLink: ['Copy link', 'نسخ الرابط'],
} as const;
