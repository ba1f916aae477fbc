import { defineTexts } from '#rules/texts/text-table.ts';
import { SUPPORT_WORLD_WORDS } from '#support/texts/world-words.ts';

export const NOTICE_TEXTS = defineTexts({
  noNotifications: ['Nobody is waiting for you', 'لا أحد بانتظارك'],
  noNotificationsLead: [
    'Visitors and colleagues who knock show up here.',
    'يظهر هنا الزوار والزملاء الذين يطرقون الباب.',
  ],
  guestRequest: ['asks to enter the office', 'بانتظار الإذن بدخول المكتب'],
  approve: ['Approve', 'موافقة'],
  denyVisit: ['Decline', 'رفض'],
  knockRequest: ['is knocking', 'عند الباب'],
  accept: ['Let in', 'السماح بالدخول'],
  deny: ['Not now', 'ليس الآن'],
  open: ['Open', 'فتح'],

  ...SUPPORT_WORLD_WORDS,
});
