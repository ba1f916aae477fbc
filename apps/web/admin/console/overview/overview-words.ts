/*
 * Holds the wording of the overview page and its cards, each entry as a pair of English and Arabic
 * under the key that the code asks for. Some keys are also named as plain data, such as the text
 * of a set-up step, so renaming one means changing it there too.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The literal type keeps the exact keys, while satisfies checks the shape against Words. Names in
 * braces are filled in at display time and must be the same in both languages: with n 2 and total
 * 5, the progress reads "2 of 5 done".
 */
export const OVERVIEW_WORDS = {
  nowTitle: ['Right now', 'الآن'],
  adActiveMembers: ['Active members', 'الأعضاء النشطون'],
  adPendingInvites: ['Open invitations', 'الدعوات المعلّقة'],
  guestsWaiting: ['Guests waiting', 'ضيوف في الانتظار'],
  adOnlineNow: ['Online now', 'متصلون الآن'],
  adInMeetings: ['in meetings', 'في اجتماعات'],
  presenceUnavailable: [
    'Who is online cannot be told at the moment.',
    'تتعذّر معرفة المتصلين في الوقت الحالي.',
  ],

  adSetupTitle: ['Set up your company', 'جهّز شركتك'],
  adSetupProgress: ['{n} of {total} done', 'اكتمل {n} من {total}'],
  adSetupDone: ['Done', 'تم'],
  adSetupInvite: ['Invite your team', 'ادعُ فريقك'],
  adSetupWorld: ['Open an office', 'افتح مكتبًا'],
  adSetupLogo: ['Add your logo', 'أضف شعارك'],
  adSetupHours: ['Set the working hours', 'حدّد ساعات العمل'],
  adSetupDomain: ['Connect your own domain', 'اربط نطاقك الخاص'],

  attentionTitle: ['Needs attention', 'يحتاج إلى انتباهك'],
  allClear: ['Nothing needs your attention.', 'لا شيء يحتاج إلى انتباهك.'],
  noOffice: ['The company has no office', 'ليس للشركة مكتب'],
  channelsStopped: ['Chat channels that stopped receiving', 'قنوات محادثة توقف الإرسال إليها'],
  invitationsExpired: ['Invitations that have expired', 'دعوات انتهت صلاحيتها'],
  domainsUnverified: ['Domains that are not active yet', 'نطاقات لم تُفعَّل بعد'],

  todayTitle: ['Today', 'اليوم'],
  pendingApprovals: ['Approvals waiting', 'موافقات في الانتظار'],
  upcomingMeetings: ['Upcoming meetings', 'الاجتماعات القادمة'],
  noMeetingsToday: ['No more meetings today.', 'لا اجتماعات أخرى اليوم.'],
  workspaceTitle: ['Offices', 'المكاتب'],
} as const satisfies Words;
