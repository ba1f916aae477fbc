export const SUPPORT_INBOX_WORDS = {
  ixUnnamed_web: ['Website visitor', 'زائر الموقع'],
  ixUnnamed_whatsapp: ['WhatsApp customer', 'عميل واتساب'],
  ixUnnamed_instagram: ['Instagram customer', 'عميل إنستغرام'],
  ixUnnamed_messenger: ['Messenger customer', 'عميل ماسنجر'],
  ixUnnamed_email: ['Email sender', 'مرسل بريد'],

  ibViewMine: ['Mine', 'محادثاتي'],
  ibViewUnassigned: ['Unassigned', 'غير مسندة'],
  ibViewOpen: ['All open', 'كل المفتوحة'],
  ibViewWaiting: ['Waiting', 'بالانتظار'],
  ibViewSlaRisk: ['SLA risk', 'معرّضة للتأخر'],
  ibViewOverdue: ['Overdue', 'متأخرة'],
  ibViewResolved: ['Resolved', 'محلولة'],
  ibViewClosed: ['Closed', 'مغلقة'],
  ibViewAll: ['All', 'الكل'],
} as const;
