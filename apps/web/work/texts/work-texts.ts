/*
 * Holds the wording of the work area as pairs of English and Arabic, and hands it to components as
 * a lookup function. The words are first gathered on top of the shared ones, then turned into a
 * text table, from which the type of the valid keys is derived. The gathered words are exported
 * apart from the table, because the texts for projects, calendar and activity build a larger table
 * from the same words. Components get the lookup function and the language from the hook; plain
 * functions such as `dueLabel` take both as arguments.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import {
  defineTexts,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';

export const { words: WORK_AND_SHARED_WORDS } = gatherWords(SHARED_WORDS).and({
  wkGreetingMorning: ['Good morning, {name}', 'صباح الخير، {name}'],
  wkGreetingEvening: ['Good evening, {name}', 'مساء الخير، {name}'],
  wkOverdue: ['Overdue', 'متأخرة'],
  wkThisWeek: ['This week', 'هذا الأسبوع'],
  wkLater: ['Later', 'لاحقًا'],
  wkReschedule: ['Move all to today', 'نقل الكل إلى اليوم'],
  wkRescheduling: ['Moving {done} of {total}…', 'جارٍ نقل {done} من {total}…'],
  wkNothingToday: ['Nothing due today.', 'لا شيء مستحق اليوم.'],
  wkAllDone: ['You are all caught up.', 'أنجزت كل ما عليك.'],
  wkCompletedToday: ['{n} done today', 'المنجز اليوم: {n}'],
  wkShowAll: ['All my tasks', 'كل مهامي'],

  wkToday: ['Today', 'اليوم'],
  wkTomorrow: ['Tomorrow', 'غدًا'],
  wkNextWeek: ['Next week', 'الأسبوع القادم'],
  wkPickDate: ['Pick a date…', 'اختر تاريخًا…'],
  wkClearDate: ['No date', 'بلا تاريخ'],
  wkNoDate: ['No date', 'بلا تاريخ'],
  wkLateDay: ['1 day late', 'متأخرة يومًا'],
  wkLateDays: ['{n} days late', 'أيام التأخير: {n}'],
  wkSetDate: ['Set date', 'تحديد التاريخ'],
  wkDue: ['Due', 'الاستحقاق'],
  wkStart: ['Start', 'البداية'],

  wkCompleted: ['Completed “{name}”', 'اكتملت «{name}»'],
  wkMoved: ['Moved “{name}” to {status}', 'نُقلت «{name}» إلى {status}'],
  wkCantMove: [
    'This task cannot move to {status} directly.',
    'لا يمكن نقل هذه المهمة إلى {status} مباشرةً.',
  ],
  wkBulkDone: ['{n} tasks updated', 'المهام المحدَّثة: {n}'],
  wkBulkDone_one: ['{n} task updated', 'المهام المحدَّثة: {n}'],
  wkBulkFailed: ['{n} tasks were not changed: {reason}', 'لم تتغيّر {n} من المهام: {reason}'],
  wkBulkFailed_one: ['{n} task was not changed: {reason}', 'لم تتغيّر {n} من المهام: {reason}'],
  wkCalledOff: ['Called off', 'توقف العمل عليها'],
  wkUndo: ['Undo', 'تراجع'],
  wkUndone: ['Undone.', 'تم التراجع.'],
  wkOpen: ['Open', 'فتح'],
  wkQuickAdded: ['Added “{name}”', 'أُضيفت «{name}»'],
  wkLinkCopied: ['Link copied', 'تم نسخ الرابط'],

  wkComplete: ['Mark complete', 'تعيين كمكتملة'],
  wkReopen: ['Mark not done', 'تعيين كغير مكتملة'],
  wkSetAssignee: ['Assign', 'إسناد'],
  wkNoProject: ['No project', 'بلا مشروع'],

  wkQuickAdd: ['Add a task…', 'أضف مهمة…'],
  wkQuickAddHint: [
    'tomorrow, @person, #project, !high',
    'غدًا، \u200e@شخص، \u200e#مشروع، \u200e!عالية',
  ],
  wkWhichOne: ['Which “{typed}” do you mean?', 'ما المقصود بـ «{typed}»؟'],
  wkNoneOfThem: ['Leave as text', 'إبقاؤه نصًا'],
  wkNotAdded: ['Perhaps not added:', 'ربما لم تُضف:'],
  wkQuickAddLabel: ['Quick add task', 'إضافة مهمة سريعة'],
  wkAdd: ['Add', 'إضافة'],

  wkList: ['List', 'قائمة'],
  wkBoard: ['Board', 'لوحة'],
  wkViewMode: ['View', 'العرض'],
  wkFilters: ['Filters', 'التصفية'],
  wkMe: ['Me', 'أنا'],
  wkEveryone: ['Everyone', 'الجميع'],
  wkMyProjects: ['My projects', 'مشاريعي'],
  wkAddTo: ['Add to {column}', 'إضافة إلى {column}'],

  wkPanel: ['Task', 'المهمة'],
  wkExpand: ['Expand', 'توسيع'],
  wkCollapse: ['Collapse', 'تصغير'],
  wkCopyLink: ['Copy link', 'نسخ الرابط'],
  wkMore: ['More', 'المزيد'],
  wkFieldStatus: ['Status', 'الحالة'],
  wkFieldAssignees: ['Assignees', 'المكلَّفون'],
  wkFieldDates: ['Dates', 'التواريخ'],
  wkFieldPriority: ['Priority', 'الأولوية'],
  wkFieldProject: ['Project', 'المشروع'],
  wkFieldMilestone: ['Milestone', 'المرحلة'],
  wkFieldLabels: ['Labels', 'الوسوم'],
  wkFieldCreated: ['Created', 'أُنشئت'],
  wkAddPerson: ['Add', 'إضافة'],
  wkAddLabel: ['Add label', 'إضافة وسم'],
  wkNewLabel: ['New label', 'وسم جديد'],
  wkDescription: ['Description', 'الوصف'],
  wkDescriptionEmpty: ['Add more detail…', 'أضف مزيدًا من التفاصيل…'],
  wkSavedMeanwhile: ['Saved by a colleague meanwhile:', 'ما حفظه الفريق في هذه الأثناء:'],
  wkSubtasks: ['Subtasks', 'المهام الفرعية'],
  wkAddSubtask: ['Add a subtask…', 'أضف مهمة فرعية…'],
  wkWaitingOn: ['Waiting on', 'بانتظار مهام أخرى'],
  wkBlocks: ['Blocks', 'تتوقف عليها'],
  wkAddDependency: ['Add', 'إضافة'],
  wkFiles: ['Files', 'الملفات'],
  wkAttach: ['Attach', 'إرفاق'],
  wkActivity: ['Comments and activity', 'التعليقات والنشاط'],
  wkCommentsOnly: ['Comments', 'التعليقات'],
  wkAll: ['All', 'الكل'],
  wkComment: ['Write a comment… (@ to mention)', 'اكتب تعليقًا… (@ للإشارة إلى زميل)'],
  wkSend: ['Send', 'إرسال'],
  wkCommentSent: ['Comment sent.', 'أُرسل التعليق.'],
  wkArchiveTask: ['Archive task', 'أرشفة المهمة'],
  wkArchiveTaskConfirm: [
    'Archive “{name}”? It leaves every list. An admin can restore it.',
    'أرشفة «{name}»؟ ستختفي من كل القوائم، ويمكن لمسؤول الشركة استعادتها.',
  ],
  wkArchived: ['Archived', 'المؤرشفة'],
  wkNotSaved: ['Written here and not saved:', 'نص كُتب هنا ولم يُحفظ:'],
  wkTaskArchived: [
    'This task is archived. Restore it to work on it again.',
    'هذه المهمة مؤرشفة. استعدها لمتابعة العمل عليها.',
  ],
  wkRestore: ['Restore', 'استعادة'],
  wkRestored: ['Restored “{name}”', 'استُعيدت «{name}»'],
  wkNoMilestone: ['No milestone', 'بلا مرحلة'],
  wkFromMeeting: ['From meeting', 'من اجتماع'],

  wkArchive: ['Archive', 'أرشفة'],
  wkCancel: ['Cancel', 'إلغاء'],
  wkClose: ['Close', 'إغلاق'],
  wkArchiveProject: ['Archive project', 'أرشفة المشروع'],
  wkArchiveProjectConfirm: [
    'Archive “{name}”? Its tasks stay, the project leaves every list.',
    'أرشفة «{name}»؟ تبقى مهامه، ويختفي المشروع من كل القوائم.',
  ],
  wkArchiveProjectOpen: [
    '{n} of them are still open. Their reminders stop.',
    'المفتوح منها: {n}، ولن يُذكَّر بها أحد بعد ذلك.',
  ],
  wkArchiveProjectOpen_one: [
    'One of them is still open. Its reminders stop.',
    'المفتوح منها: {n}، ولن يُذكَّر بها أحد بعد ذلك.',
  ],
  wkArchiveGoal: ['Archive', 'أرشفة'],
  wkArchiveGoalConfirm: ['Archive “{name}”?', 'أرشفة «{name}»؟'],

  wkShortcuts: ['Keyboard shortcuts', 'اختصارات لوحة المفاتيح'],
  wkShortcutAdd: ['Add a task', 'إضافة مهمة'],
  wkShortcutSearch: ['Search', 'بحث'],
  wkShortcutClose: ['Close panel', 'إغلاق اللوحة الجانبية'],
  wkShortcutView: ['List ↔ Board', 'قائمة ↔ لوحة'],
  wkShortcutHelp: ['Show shortcuts', 'عرض الاختصارات'],

  wkHealth: ['Health', 'الوضع'],
  wkOnTrack: ['On track', 'على المسار'],
  wkAtRisk: ['At risk', 'معرّض للتأخير'],
  wkOffTrack: ['Off track', 'خارج المسار'],
  wkNoHealth: ['No update', 'بلا تحديث'],
  wkLastUpdate: ['Last update', 'آخر تحديث'],
  wkUpdateStale: ['Update due', 'حان التحديث'],
  wkWriteUpdate: ['Write update', 'كتابة تحديث'],
  wkUpdates: ['Updates', 'التحديثات'],
  wkUpdatePlaceholder: [
    'What happened since the last update? What is next?',
    'ماذا جرى منذ آخر تحديث؟ وما الخطوة التالية؟',
  ],
  wkPost: ['Post update', 'نشر التحديث'],
  wkNoUpdates: ['No updates yet.', 'لا تحديثات بعد.'],
  wkActive: ['Active', 'النشطة'],
  wkDone: ['Done', 'منجز'],

  wkUnscheduled: ['Unscheduled', 'غير مجدولة'],
  wkDragHint: ['Drag a task to a day to set its date.', 'اسحب مهمة إلى يوم لتحديد تاريخها.'],
  wkOverCapacity: ['Over capacity: {n}', 'فوق الطاقة: {n}'],
  wkUnassignedCount: ['Unassigned tasks: {n}', 'مهام غير مسندة: {n}'],

  wkTargetAboveZero: ['Enter a number above 0.', 'أدخل رقمًا أكبر من 0.'],
  wkEditGoal: ['Edit goal', 'تعديل الهدف'],

  wkExport: ['Export', 'تصدير'],
} as const);

/** What tasks and goals say, shared words included. A company's first page loads it too. */
export const WORK_TEXTS = defineTexts(WORK_AND_SHARED_WORDS, { missingValue: 'keep' });

/**
 * Derived from the table, so the list of keys needs no upkeep of its own: renaming or removing an
 * entry above makes the callers that still use the old key fail to compile.
 */
type WorkTextKey = TextKey<typeof WORK_TEXTS>;
/**
 * The type for functions that word something but are not components or hooks, and so cannot call
 * `useWorkText` themselves. `values` fills the placeholders, as in `w('wkLateDays', { n: 3 })` for
 * "3 days late", and is left out for texts without any. A lookup function that knows more keys
 * than these can be passed here too.
 */
export type WorkText = (key: WorkTextKey, values?: TextValues) => string;

/**
 * Gives the language along with the words because many labels need both: `dueLabel` takes its
 * words from `w` but has its weekdays and dates formatted for `language`. Taking the two from one
 * call keeps them from being mixed from different sources. As a hook, it must be called
 * unconditionally while rendering.
 */
export function useWorkText() {
  const language = useLanguage();
  // The returned object is new on every render, so a dependency list should name `w` or `language`
  // and not the object that holds them.
  return { w: useTexts(WORK_TEXTS), language };
}
