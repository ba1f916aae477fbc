/**
 * Holds support wordings as pairs, English first and Arabic second, so the order inside a pair
 * must not change. Many keys join a short prefix to a state value: the ticket history passes 'st'
 * or 'pr' with the value to supportTextKey, so a status of open is meant to meet st_open. A search
 * for such a key may therefore find no direct use, and a new status or priority needs its own
 * entry here. The {n} in ticketNumber must stay in both languages, and `as const` keeps the keys
 * and texts as readonly literal types.
 */
export const SUPPORT_COMMON_WORDS = {
  unknown: ['—', '—'],
  supportLead: [
    'Every customer conversation in one place: website chat, WhatsApp, Instagram, Messenger and email.',
    'كل محادثات العملاء في مكان واحد: دردشة الموقع وواتساب وإنستغرام وماسنجر والبريد.',
  ],
  ticketNumber: ['Ticket #{n}', 'تذكرة #{n}'],

  cs_new: ['New', 'جديدة'],
  cs_open: ['Open', 'مفتوحة'],
  cs_pending: ['Pending', 'معلّقة'],
  cs_waiting_customer: ['Waiting on customer', 'بانتظار العميل'],
  cs_resolved: ['Resolved', 'محلولة'],
  cs_closed: ['Closed', 'مغلقة'],

  st_open: ['Open', 'مفتوحة'],
  st_in_progress: ['In progress', 'قيد المعالجة'],
  st_waiting: ['Waiting', 'بالانتظار'],
  st_resolved: ['Resolved', 'محلولة'],
  st_closed: ['Closed', 'مغلقة'],

  pr_low: ['Low', 'منخفضة'],
  pr_normal: ['Normal', 'عادية'],
  pr_high: ['High', 'مرتفعة'],
  pr_urgent: ['Urgent', 'عاجلة'],

  sla_none: ['No SLA', 'بلا اتفاقية خدمة'],
  sla_healthy: ['On track', 'ضمن الوقت'],
  sla_at_risk: ['At risk', 'معرّضة للتأخر'],
  sla_breached: ['Breached', 'متجاوزة'],
  sla_paused: ['Paused', 'متوقفة مؤقتاً'],
  sla_met: ['Met', 'مُنجزة'],

  dl_none: ['', ''],
  dl_received: ['Received', 'مستلمة'],
  dl_queued: ['Queued', 'في الانتظار'],
  dl_sending: ['Sending', 'جارٍ الإرسال'],
  dl_sent: ['Sent', 'أُرسلت'],
  dl_delivered: ['Delivered', 'وصلت'],
  dl_read: ['Read', 'قُرئت'],
  dl_failed: ['Not delivered', 'لم تصل'],

  ag_online: ['Online', 'متاح'],
  ag_away: ['Away', 'بعيد'],
  ag_busy: ['Busy', 'مشغول'],
  ag_offline: ['Offline', 'غير متصل'],

  chs_connected: ['Connected', 'متصلة'],
  chs_not_configured: ['Not configured', 'غير مهيأة'],
  chs_needs_attention: ['Needs attention', 'تحتاج انتباهاً'],
  chs_disconnected: ['Disconnected', 'مفصولة'],
  chs_provider_unavailable: ['Provider unavailable', 'المزوّد غير متاح'],
} as const;
