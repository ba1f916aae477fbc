/**
 * Holds the title of support, the command that opens its inbox and the headlines of its
 * notifications, English before Arabic. The swN_ keys end in the kind of notification, such as
 * support_reply, so a new kind needs its own entry.
 */
export const SUPPORT_WORLD_WORDS = {
  supportTitle: ['Support', 'الدعم'],
  swCommand: ['Open the support inbox', 'فتح صندوق الدعم'],
  swSupportSource: ['Support', 'الدعم'],
  swWorkAndSupport: ['Work and support', 'العمل والدعم'],

  swN_support_assigned: ['Conversation assigned to you', 'أُسندت إليك محادثة'],
  swN_support_reply: ['New customer reply', 'رد جديد من العميل'],
  swN_support_new: ['New conversation', 'محادثة جديدة'],
  swN_support_sla_risk: ['SLA at risk', 'SLA معرّض للتجاوز'],
  swN_support_sla_breach: ['SLA breached', 'تم تجاوز SLA'],
  swN_support_transfer: ['Conversation transferred to you', 'حُوّلت إليك محادثة'],
  swN_support_mention: ['You were mentioned in a note', 'أُشير إليك في ملاحظة'],
} as const;
