import { defineTexts } from '#rules/texts/text-table.ts';
import { SUPPORT_WORLD_WORDS } from '#support/texts/world-words.ts';
import { HUD_WORDS } from '#world/page/hud/hud-texts.ts';

// Its `noNotificationsLead` speaks of the office alone.
export const NOTICE_TEXTS = defineTexts({
  ...HUD_WORDS,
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

  ...SUPPORT_WORLD_WORDS,
});
