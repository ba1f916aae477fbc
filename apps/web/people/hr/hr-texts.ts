/*
 * Holds the English and Arabic wording for the HR screens and gives components access to it. The
 * shared words are combined with the HR ones into a single table, and the hook, the error
 * describer and the leave type names draw on that one table. A component reads texts through the
 * hook, which also hands out the current language for dates and names that are formatted outside
 * the table.
 */
import type { Language } from '#contracts/language.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { presenceWords } from '#rules/office/presence.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first and Arabic second. Placeholders in braces must have the same
 * name in both, because one set of values fills either: usedOf with used 5 and total 21 reads "5
 * used of 21" in English. Prefixes such as status_, held_ and err_ mark families whose second half
 * is a code, so renaming such a key can break a lookup that builds it from that code. The spread
 * presence words come before meeting, offline and private, so on a shared key the entries written
 * after the spread win.
 */
const { words } = gatherWords(SHARED_WORDS).and({
  profile: ['Job profile', 'الملف الوظيفي'],
  editProfile: ['Edit job profile', 'تعديل الملف الوظيفي'],
  jobTitle: ['Job title', 'المسمّى الوظيفي'],
  department: ['Department', 'القسم'],
  noDepartment: ['No department', 'بلا قسم'],
  manager: ['Manager', 'الإدارة المباشرة'],
  noManager: ['No manager', 'بلا إدارة مباشرة'],
  location: ['Work location', 'مكان العمل'],
  employmentType: ['Employment', 'نوع التوظيف'],
  type_full_time: ['Full time', 'دوام كامل'],
  type_part_time: ['Part time', 'دوام جزئي'],
  type_contractor: ['Contractor', 'عقد خارجي'],
  type_intern: ['Intern', 'تدريب'],
  startedOn: ['Started on', 'تاريخ المباشرة'],
  employeeNumber: ['Employee number', 'الرقم الوظيفي'],

  leave: ['Leave', 'الإجازات'],
  approvals: ['Approvals', 'الموافقات'],
  departments: ['Departments', 'الأقسام'],
  groupTeam: ['Team', 'الفريق'],
  groupManage: ['Manage', 'الإدارة'],
  now: ['Now', 'الآن'],
  presence_available: ['Available', 'على اتصال'],
  ...presenceWords('amongPeople'),
  presence_meeting: ['In a meeting', 'في اجتماع'],
  presence_offline: ['Offline', 'بلا اتصال'],
  presence_private: ['Hidden', 'الحالة مخفية'],
  inRoom: ['In {room}', 'في {room}'],
  confirmRemove: [
    'Remove {name} from the company? They lose access straight away.',
    'هل تريد إزالة {name} من الشركة؟ ستتوقف صلاحية الدخول فورًا.',
  ],
  stillHolds: [
    'Still in their hands – {things}. Hand these over first where it matters who gets them.',
    'ما زال في عهدة هذا الشخص: {things}. يحسن تسليمها أولًا إن كان يهمّ من يتولّاها.',
  ],
  heldNotKnown: [
    'What is still in their hands is not known yet.',
    'لم يُعرف بعد ما تبقّى في عهدة هذا الشخص.',
  ],
  heldTasks: ['open tasks', 'المهام المفتوحة'],
  heldDeals: ['open deals', 'الصفقات المفتوحة'],
  heldBookings: ['appointments ahead', 'المواعيد القادمة'],
  held_tickets: ['open tickets', 'التذاكر المفتوحة'],
  held_agreements: ['agreements under way', 'الاتفاقيات الجارية'],
  held_signingLinks: ['public signing links', 'روابط التوقيع العامة'],
  held_invoices: ['open invoices', 'الفواتير المفتوحة'],
  held_meetings: ['planned meetings', 'الاجتماعات المخطط لها'],
  held_groups: ['groups that nobody else manages', 'المجموعات التي لا يديرها غيره'],
  held_mailboxes: ['shared mailboxes', 'صناديق البريد المشتركة'],
  held_recipes: ['automations in their name', 'الأتمتة المفعّلة باسمه'],
  manageTitle: ['Manage', 'الإدارة'],
  roleFor: ['Role for {name}', 'دور {name}'],
  sendMessage: ['Send a message', 'إرسال رسالة'],
  everyone: ['Everyone', 'الجميع'],
  offline: ['Offline', 'بلا اتصال'],
  nobodyHere: ['Nobody is here', 'لا أحد هنا'],
  localTime: ['Local time', 'التوقيت المحلي'],
  workingHours: ['Working hours', 'ساعات العمل'],
  contact: ['Contact', 'التواصل'],

  requestLeave: ['Request leave', 'طلب إجازة'],
  leaveSent: ['Your request was sent, and waits for a decision.', 'أُرسل طلبك، وهو بانتظار القرار.'],
  leaveStands: [
    'Your leave is approved. Nobody else could decide on it.',
    'إجازتك معتمدة، إذ لا يوجد غيرك من يبتّ فيها.',
  ],
  leaveType: ['Leave type', 'نوع الإجازة'],
  firstDay: ['First day', 'اليوم الأول'],
  lastDay: ['Last day', 'اليوم الأخير'],
  reason: ['Reason', 'السبب'],
  workingDays: ['{n} working days', 'أيام العمل: {n}'],
  oneWorkingDay: ['1 working day', 'يوم عمل واحد'],
  remaining: ['{n} left', 'المتبقي {n}'],
  notTracked: ['Not counted', 'بلا رصيد محدد'],
  pendingDays: ['{n} waiting for approval', '{n} بانتظار الموافقة'],
  myRequests: ['My requests', 'طلباتي'],
  noRequests: ['No leave requests this year.', 'لا توجد طلبات إجازة هذا العام.'],
  awaySoon: ['Away in the coming weeks', 'في إجازة خلال الأسابيع القادمة'],
  nobodyAway: [
    'Nobody has approved leave in the coming weeks.',
    'لا توجد إجازات معتمدة في الأسابيع القادمة.',
  ],
  status_draft: ['Draft', 'مسودة'],
  status_submitted: ['Waiting for approval', 'بانتظار الموافقة'],
  status_approved: ['Approved', 'معتمدة'],
  status_rejected: ['Not approved', 'لم تُعتمد'],
  status_cancelled: ['Cancelled', 'ملغاة'],
  cancelRequest: ['Cancel request', 'إلغاء الطلب'],
  cancelApproved: [
    'This leave is approved. Once cancelled, it has to be requested and approved anew.',
    'هذه الإجازة معتمدة. بعد إلغائها لا بد من طلبها واعتمادها من جديد.',
  ],
  keepLeave: ['Keep it', 'الإبقاء عليها'],
  decidedBy: ['Decided by {name}', 'بقرار من {name}'],
  dates: ['Dates', 'التواريخ'],
  days: ['Days', 'الأيام'],

  inboxEmpty: ['Nothing is waiting for your decision.', 'لا شيء ينتظر قرارك.'],
  leaveToDecide: ['Leave requests', 'طلبات الإجازة'],
  otherApprovals: ['Other approvals', 'موافقات أخرى'],
  approve: ['Approve', 'موافقة'],
  reject: ['Decline', 'رفض'],
  note: ['Note to the person (optional)', 'ملاحظة على الطلب (اختياري)'],
  rejectReason: ['Reason', 'السبب'],
  requestedBy: ['Requested by {name}', 'بطلب من {name}'],
  aiApprovals: [
    'Ailune and AI employee actions waiting for approval are in AI approvals.',
    'إجراءات Ailune وموظفي الذكاء الاصطناعي التي تنتظر الموافقة تجدها في موافقات الذكاء الاصطناعي.',
  ],
  openAiApprovals: ['Open AI approvals', 'فتح موافقات الذكاء الاصطناعي'],
  entity_expenses: ['Expense', 'مصروف'],
  entity_payroll_runs: ['Payroll run', 'مسيّر رواتب'],
  entity_tasks: ['Task', 'مهمة'],
  entity_ai_agent_actions: ['AI action', 'إجراء ذكاء اصطناعي'],
  head: ['Head', 'رئاسة القسم'],
  parentDepartment: ['Part of', 'يتبع'],

  err_LEAVE_OVERLAP: [
    'You already have leave on some of these days.',
    'لديك إجازة في بعض هذه الأيام.',
  ],
  err_LEAVE_BALANCE_EXCEEDED: [
    'Not enough days left for this leave type this year.',
    'رصيد هذا النوع من الإجازات لا يكفي هذا العام.',
  ],
  err_LEAVE_NO_WORKING_DAYS: [
    'These dates have no working days.',
    'لا توجد أيام عمل في هذه الفترة.',
  ],
  err_LEAVE_DATES_INVALID: [
    'The last day must be on or after the first day.',
    'يجب ألا يسبق اليومُ الأخير اليومَ الأول.',
  ],
  err_LEAVE_NOT_PENDING: ['This request was already decided.', 'سبق البتّ في هذا الطلب.'],
  err_LEAVE_NOT_CANCELLABLE: [
    'Leave that has started or was declined cannot be cancelled.',
    'لا يمكن إلغاء إجازة بدأت أو رُفضت.',
  ],
  err_SELF_APPROVAL: ['You cannot decide your own request.', 'لا يمكنك البتّ في طلبك بنفسك.'],
  err_MANAGER_CYCLE: [
    'This would make a reporting loop.',
    'هذا الاختيار يجعل التسلسل الإداري حلقة مغلقة.',
  ],
  err_DEPARTMENT_CYCLE: ['A department cannot sit inside itself.', 'لا يمكن أن يتبع القسم نفسه.'],
  err_IN_USE: [
    'Move the people in it to another department first.',
    'انقل موظفيه إلى قسم آخر أولًا.',
  ],

  leaveType_annual: ['Annual leave', 'إجازة سنوية'],
  leaveType_sick: ['Sick leave', 'إجازة مرضية'],
  leaveType_unpaid: ['Unpaid leave', 'إجازة بلا راتب'],
  daysLeft: ['days left', 'متبقية من الرصيد'],
  usedOf: ['{used} used of {total}', 'استُخدم {used} من {total}'],
  leftAfter: ['Left after this request: {n}', 'المتبقي بعد هذا الطلب: {n}'],
  notEnough: ['Not enough days left: you have {n}.', 'الرصيد لا يكفي: المتبقي لك {n}.'],
  inviteFirst: [
    'Your team lives here. Invite your first colleague.',
    'هنا يجتمع فريقك. ادعُ أول زملائك.',
  ],
  allDepartments: ['All departments', 'كل الأقسام'],
  filterDepartment: ['Department', 'القسم'],
  invitesOpen: ['Waiting', 'قيد الانتظار'],
  invitesAll: ['All', 'الكل'],
  noOpenInvites: ['No invitation is waiting.', 'لا توجد دعوات قيد الانتظار.'],
  correctionsToDecide: ['Attendance corrections', 'تصحيحات الحضور'],
  correctionReject: ['Reason for declining', 'سبب الرفض'],
  person: ['Person', 'الموظف'],
});

/**
 * The one table behind everything exported below. Its key type is derived from the words above, so
 * a key that is removed there fails type checking where it is used by name.
 */
export const HR_TEXTS = defineTexts(words);

/**
 * Links the English names of the built-in leave types to their text keys. The left side is
 * compared with the name a leave type carries, so it must match that name letter for letter and is
 * not itself a display text: rewording the English entry in the table must leave this side alone.
 * The key type makes sure that each right side exists in the table.
 */
const BUILT_IN_LEAVE_TYPES = new Map<string, TextKey<typeof HR_TEXTS>>([
  ['Annual leave', 'leaveType_annual'],
  ['Sick leave', 'leaveType_sick'],
  ['Unpaid leave', 'leaveType_unpaid'],
]);

/**
 * Translates the name of a built-in leave type and returns any other name as it is. 'Sick leave'
 * becomes the Arabic sick leave text when the language is Arabic, while a name such as 'Study
 * leave' reads the same in both languages. The match is exact, so 'sick leave' in lower case
 * counts as a custom name. The language is a parameter and not read from a hook, so this can be
 * called outside a component and inside loops.
 */
export function leaveTypeName(name: string, language: Language): string {
  const key = BUILT_IN_LEAVE_TYPES.get(name);
  return key ? HR_TEXTS.text(language, key) : name;
}

/**
 * Made once when the module loads and tied to the HR table, so error texts for HR screens belong
 * in that table. It is no hook and can be passed around as a plain value.
 */
export const describeHrError = errorDescriber(HR_TEXTS);

/**
 * Follows the rules of hooks, since it reads the language preference. Here h looks up a text in
 * the current language, and has is the table's own check for a key, useful before showing a text
 * whose key is built from a code. The language is returned for helpers that take it as an
 * argument, such as leaveTypeName and the date formatting in LeaveDates.
 */
export function useHrText() {
  const language = useLanguage();
  return { h: useTexts(HR_TEXTS), has: HR_TEXTS.has, language };
}
