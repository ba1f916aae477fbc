/** Also for a campaign's own figures. */
export const ATTRIBUTION_WORDS = {
  attributionTitle: ['How attribution works', 'كيف تُنسب التحويلات'],
  attributionWindow: [
    'Window: {days} days before the conversion',
    'المدة قبل التحويل بالأيام: {days}',
  ],
  attributionRule_last: [
    'The last verified human click wins: a tracked link opened by a person, not a proxy or scanner, within the window.',
    'تُنسب إلى آخر نقرة بشرية مؤكدة: رابط متتبَّع فتحه شخص خلال المدة، لا وسيط ولا برنامج فحص.',
  ],
  attributionRule_assisted: [
    'Earlier distinct campaigns clicked in the window are “assisted” and reported separately.',
    'الحملات الأخرى التي نُقر فيها قبل ذلك خلال المدة تُعد «مساعِدة» وتُعرض على حدة.',
  ],
  attributionRule_opens: ['Opens never count, however many.', 'لا تُحتسب مرات الفتح مهما كثرت.'],
  attributionRule_replay: [
    'A replayed event id never adds revenue; refunds and cancellations are adjustments on the original.',
    'لا يضيف الحدث المكرر إيرادًا، والمبالغ المستردة والإلغاءات تعديلات على الأصل.',
  ],
  attributionRule_sources: [
    'Verified sources only: API key, WooCommerce, Shopify, Forms, Bookings.',
    'المصادر الموثّقة فقط: مفتاح API وWooCommerce وShopify والنماذج والحجوزات.',
  ],
} as const;

/**
 * The rules in the order in which the list shows them. A new rule needs its words above and its
 * key here, as words alone don't put it on the page. The title and the window text are left out
 * because they are shown by themselves, and the window text needs a value for `{days}`. `as const`
 * keeps the exact keys that `t` asks for, and `satisfies` makes a misspelt key a type error.
 */
export const ATTRIBUTION_RULES = [
  'attributionRule_last',
  'attributionRule_assisted',
  'attributionRule_opens',
  'attributionRule_replay',
  'attributionRule_sources',
] as const satisfies readonly (keyof typeof ATTRIBUTION_WORDS)[];
