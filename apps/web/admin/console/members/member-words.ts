/*
 * Holds the wording of the notification rules page and the guest access page, each entry as an
 * English text followed by its Arabic one. The table is plain data: a page looks a text up by key
 * and fills in placeholders such as {rule} itself.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The tnAbout_ keys are put together at run time from a category's name, so a search for the whole
 * key finds no use. Renaming one drops its line from the page without an error. A placeholder must
 * be spelled the same in both languages. The satisfies check keeps the literal keys while testing
 * the table's shape.
 */
export const MEMBER_WORDS = {
  tnLead: ['How news reaches the members of your company.', 'كيف تصل الإشعارات إلى أعضاء شركتك.'],
  tnEmailOff: ['Email is not set up', 'البريد غير مُعَدّ'],
  tnEmailOffHint: [
    'Until it is, notifications arrive in the app only.',
    'إلى أن يُعَدّ، تصل الإشعارات داخل التطبيق فقط.',
  ],
  tnEveryone: ['Everyone', 'الجميع'],
  tnEveryoneLead: [
    'A rule here replaces each member’s own choice.',
    'تحلّ القاعدة هنا محلّ اختيار كل عضو.',
  ],
  tnMemberChooses: ['Each member chooses', 'يختار كل عضو بنفسه'],
  tnOneMember: ['One member', 'عضو محدّد'],
  tnOneMemberLead: [
    'A rule for one member goes before the rule for everyone.',
    'لقاعدة العضو الأولوية على قاعدة الجميع.',
  ],
  tnChooseMember: ['Member', 'العضو'],
  tnNoMembers: ['The company has no members yet.', 'ليس في الشركة أعضاء بعد.'],
  tnAsEveryone: ['As everyone ({rule})', 'مثل الجميع ({rule})'],
  tnTheirChoice: ['Their choice ({rule})', 'حسب الاختيار الشخصي ({rule})'],
  tnEmail: ['App and email', 'التطبيق والبريد'],
  tnApp: ['App only', 'التطبيق فقط'],
  tnOff: ['Off', 'متوقفة'],
  tnAbout_tasks: ['Assignments, comments and due dates', 'الإسناد والتعليقات ومواعيد الاستحقاق'],
  tnAbout_approvals: ['Requests to decide, and decisions', 'الطلبات التي تنتظر قرارًا، والقرارات'],
  tnAbout_chat: ['Mentions, threads and reminders', 'الإشارات وسلاسل الردود والتذكيرات'],
  tnAbout_meetings: ['Invitations and changes', 'الدعوات والتغييرات'],
  tnAbout_support: ['Assigned conversations and replies', 'المحادثات المسندة والردود'],

  guestPoliciesLead: [
    'Whether guests may visit, and what each link allows.',
    'السماح بزيارات الضيوف، وما يتيحه كل رابط.',
  ],
  adGuestAccess: ['Guest access', 'دخول الضيوف'],
  adGuestAccessLead: [
    'People from outside can visit an office by a guest link.',
    'يستطيع أشخاص من خارج الشركة زيارة مكتب عبر رابط ضيف.',
  ],
  adGuestLinks: ['Guest links', 'روابط الضيوف'],
} as const satisfies Words;
