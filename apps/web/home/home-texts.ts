/*
 * Supplies the wording of the home page in English and Arabic, with the number formats that go
 * with it. An entry is a pair, English first and Arabic second. The shared words are spread in
 * before the home entries, so a key that is repeated here overrides the shared one, and moving the
 * spread to the end would undo that. The hook binds the table to the current language, so
 * components ask for a text by key and do not choose a language themselves. Texts with a
 * placeholder such as {n} or {date} need that value from the caller.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { countOf, formatCount } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

// Home says `openWork` more briefly than the shared word.
const HOME_TEXTS = defineTexts({
  ...SHARED_WORDS,
  homeGreeting: ['Hello', 'أهلًا'],
  homeLeadClear: ['No task is waiting for you', 'لا مهام بانتظارك'],
  roleOpensNothing: ['Your role does not open anything yet', 'دورك لا يتيح شيئًا بعد'],
  roleOpensNothingLead: [
    'Whoever manages the roles of your company can add permissions to it.',
    'يمكن لمن يدير الأدوار في شركتك إضافة الصلاحيات إليه.',
  ],
  upcoming: ['Upcoming', 'قادمة'],
  oneTask: ['1 task', 'مهمة واحدة'],
  openWork: ['Open', 'مفتوحة'],
  viewAll: ['View all', 'عرض الكل'],
  dueToday: ['For today', 'مهام اليوم'],
  myOpenTasks: ['My open tasks', 'مهامي المفتوحة'],
  activeProjects: ['Active projects', 'المشاريع النشطة'],
  completedToday: ['Completed today', 'أُنجزت اليوم'],
  myTasksToday: ['My tasks', 'مهامي'],
  allCaughtUp: ['You are all caught up', 'أنجزت كل ما عليك'],
  allCaughtUpLead: ['Tasks that are given to you show up here.', 'تظهر هنا المهام التي تُسند إليك.'],
  needsAttention: ['Needs attention', 'تحتاج إلى متابعة'],
  needsAttentionLead: ['Blocked and overdue across the team', 'المتعثّر والمتأخر لدى الفريق'],
  needsAttentionEmptyTitle: ['Nothing is blocked or overdue', 'لا شيء متعثّر أو متأخر'],
  waitingForYou: ['Waiting for you', 'بانتظارك'],
  waitingDecisions: ['{n} waiting for your decision', '{n} بانتظار قرارك'],
  waitingLead: ['Everything waiting for your decision.', 'كل ما ينتظر قرارك.'],
  approvals: ['Approvals', 'الموافقات'],
  awayUntil: ['Away until {date}', 'في إجازة حتى {date}'],
  awayToday: ['Away today', 'في إجازة اليوم'],
  projectProgress: ['Project progress', 'تقدّم المشاريع'],
  noProjectsYet: ['No active project', 'لا مشاريع نشطة'],
  noProjectsLead: ['A project gathers tasks around one goal.', 'يجمع المشروع المهام حول هدف واحد.'],
  companyOverview: ['The company', 'الشركة'],
  pendingInvitations: ['Pending invitations', 'دعوات معلّقة'],
  guestAccess: ['Guest access', 'دخول الضيوف'],
  guestOn: ['On', 'مفعّل'],
  guestOff: ['Off', 'متوقف'],
  unreadMessages: ['Unread messages', 'رسائل غير مقروءة'],
  caughtUp: ['Everything is read', 'قرأت كل شيء'],
  openChats: ['Open chats', 'فتح المحادثات'],
  recentActivity: ['Recent activity', 'آخر المستجدات'],
  noFilesYet: ['No files yet', 'لا ملفات بعد'],
  worlds: ['Offices', 'المكاتب'],
  worldUnavailableTitle: ['No office to enter', 'لا يوجد مكتب متاح'],
});

/**
 * The word for counted is put in lower case because the table stores words with a capital, ready
 * for use as labels: the label "Overdue" becomes "overdue" beside its number. Arabic has no letter
 * case and passes unchanged. Both formatters are created anew on each render, so as effect
 * dependencies they would make the effect run every time.
 */
export function useHomeText() {
  const language = useLanguage();
  const count = (n: number) => formatCount(n, language);
  const counted = (n: number, word: string) => countOf(n, word.toLowerCase(), language);
  return { h: useTexts(HOME_TEXTS), language, count, counted };
}
