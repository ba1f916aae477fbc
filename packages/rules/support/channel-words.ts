/**
 * Pairs the key of each support channel with its English and Arabic label, in that order.
 */
export const SUPPORT_CHANNEL_WORDS = {
  ch_web: ['Website chat', 'دردشة الموقع'],
  ch_whatsapp: ['WhatsApp', 'واتساب'],
  ch_instagram: ['Instagram', 'إنستغرام'],
  ch_messenger: ['Messenger', 'ماسنجر'],
  ch_email: ['Email', 'البريد'],
  ch_manual: ['Manual', 'يدوي'],
  ch_live: ['Live support', 'دعم مباشر'],
} as const;
