import { defineTexts } from '#core/texts/text-table.ts';

export const NOTICE_TEXTS = defineTexts({
  noNotifications: ['Nobody is waiting for you', 'لا أحد بانتظارك'],
  noNotificationsLead: [
    'Visitors and colleagues who knock show up here.',
    'يظهر هنا الزوار والزملاء الذين يطرقون الباب.',
  ],
  guestRequest: ['asks to enter the office', 'يطلب دخول المكتب'],
  approve: ['Approve', 'موافقة'],
  denyVisit: ['Decline', 'رفض'],
  knockRequest: ['is knocking', 'يطرق الباب'],
  accept: ['Let in', 'السماح بالدخول'],
  deny: ['Not now', 'ليس الآن'],
  open: ['Open', 'فتح'],

  swWorkAndSupport: ['Work and support', 'العمل والدعم'],
  supportTitle: ['Support', 'الدعم'],
  swSupportSource: ['Support', 'الدعم'],
  swN_support_assigned: ['Conversation assigned to you', 'أُسندت إليك محادثة'],
  swN_support_reply: ['New customer reply', 'رد جديد من العميل'],
  swN_support_new: ['New conversation', 'محادثة جديدة'],
  swN_support_sla_risk: ['SLA at risk', 'اقتربت مهلة الرد'],
  swN_support_sla_breach: ['SLA breached', 'انقضت مهلة الرد'],
  swN_support_transfer: ['Conversation transferred to you', 'حُوّلت إليك محادثة'],
  swN_support_mention: ['You were mentioned in a note', 'أُشير إليك في ملاحظة'],
});
