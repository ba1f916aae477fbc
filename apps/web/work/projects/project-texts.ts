/*
 * Holds the wording of the project screens in English and Arabic, and the hook that hands it to
 * components. The table is defined once, when the module loads; the hook reads it through useTexts
 * and returns it beside the general dictionary and the words of Work. A component thus makes one
 * call and picks the source by the function it uses. Text that only projects need belongs in this
 * table, and a new entry needs both languages.
 */
import { useText } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

/**
 * The order inside a pair carries the meaning: English first, Arabic second. Placeholders such as
 * {n} and {percent} are filled by name, so both languages must spell them alike, though each may
 * place them where its grammar wants: with percent given as "25%", percentComplete reads "25%
 * complete" in English, while the Arabic puts the figure last. Entries with the same wording in
 * one language stay separate when the other differs: viewAll and fitView are one phrase in Arabic
 * but "View all" and "Fit" in English. Merging them would spoil the English.
 */
const PROJECT_TEXTS = defineTexts({
  searchProjects: ['Search projects', 'ابحث في المشاريع'],
  sortProgress: ['Progress', 'التقدّم'],
  view: ['View', 'العرض'],
  list: ['List', 'قائمة'],
  grid: ['Cards', 'بطاقات'],
  noMatchingProjects: ['No project matches', 'لا توجد مشاريع مطابقة'],
  noProjectsYet: ['No projects yet', 'لا مشاريع بعد'],
  onlyFirstProjects: [
    'The list ends after {n} projects. Search to find the others.',
    'أقصى عدد للمشاريع في القائمة: {n}. ابحث للوصول إلى البقية.',
  ],

  editProject: ['Edit project', 'تعديل المشروع'],
  world: ['Office', 'المكتب'],
  projectRoomHint: [
    'Whoever walks into this room sees the project there.',
    'من يدخل هذه الغرفة يجد المشروع أمامه.',
  ],
  currentLink: ['As linked now', 'الارتباط الحالي'],

  overview: ['Overview', 'نظرة عامة'],
  created: ['Created', 'تاريخ الإنشاء'],
  progressFormula: [
    'Completed tasks out of all tasks. Cancelled ones do not count.',
    'نسبة المهام المكتملة من مجموع المهام، دون الملغاة.',
  ],
  taskSummary: ['Task summary', 'ملخص المهام'],
  total: ['Total', 'الإجمالي'],
  viewAll: ['View all', 'عرض الكل'],
  upcomingWork: ['Upcoming work', 'العمل القادم'],
  noOpenTasks: ['No open tasks', 'لا مهام مفتوحة'],
  addTask: ['Add task', 'إضافة مهمة'],
  recentActivity: ['Recent activity', 'آخر النشاطات'],
  projectTeam: ['Project team', 'فريق المشروع'],
  addMember: ['Add member', 'إضافة عضو'],
  projectOwner: ['Project owner', 'إدارة المشروع'],
  projectMember: ['Member', 'عضوية المشروع'],
  chooseOwner: ['Choose an owner', 'اختيار مسؤول'],
  noMembersYet: ['Nobody is on the team yet.', 'لا أحد في الفريق بعد.'],
  linkedBusiness: ['Customer and deal', 'العميل والصفقة'],
  openCrm: ['Open customer', 'فتح العميل'],
  noLinkedBusiness: ['No customer or deal is linked.', 'لا عميل ولا صفقة مرتبطان بالمشروع.'],
  linkedBusinessHidden: [
    'Shown to those who may see customers.',
    'يظهر لمن يملك صلاحية الاطلاع على العملاء.',
  ],
  goToProjectRoom: ['Go to the room', 'الانتقال إلى الغرفة'],
  noProjectRoom: ['No room and project are linked here.', 'لا ارتباط هنا بين غرفة ومشروع.'],
  linkedMeetings: ['Meetings', 'الاجتماعات'],
  quickActions: ['Quick actions', 'إجراءات سريعة'],

  milestonesLead: [
    'The dates that the project works towards.',
    'المواعيد التي يسير المشروع نحوها.',
  ],
  addMilestone: ['Add milestone', 'إضافة مرحلة'],
  newMilestone: ['New milestone', 'مرحلة جديدة'],
  editMilestone: ['Edit milestone', 'تعديل المرحلة'],
  noMilestones: ['No milestones yet', 'لا مراحل بعد'],
  noMilestonesLead: [
    'Mark the dates that matter, and plan tasks towards them.',
    'حدّد المواعيد المهمة، ثم خطّط المهام للوصول إليها.',
  ],
  tasksCounted: ['tasks', 'المهام'],
  noLinkedTasks: ['No tasks linked', 'لا مهام مرتبطة'],
  reopen: ['Reopen', 'إعادة فتح'],
  edit: ['Edit', 'تعديل'],
  milestoneSummary: ['Summary', 'الملخص'],
  nextMilestone: ['Next milestone', 'المرحلة التالية'],

  searchFiles: ['Search files', 'ابحث في الملفات'],
  filesCanonicalNote: [
    'These are kept with the company’s files.',
    'تُحفظ هذه الملفات ضمن ملفات الشركة.',
  ],
  size: ['Size', 'الحجم'],
  uploadedBy: ['Uploaded by', 'بواسطة'],
  updated: ['Updated', 'آخر تحديث'],
  linkedTo: ['Linked to', 'السجل المرتبط'],
  noProjectFiles: ['No files found', 'لا توجد ملفات'],
  noProjectFilesLead: [
    'What is uploaded here or attached to a task of the project appears in this list.',
    'يظهر في هذه القائمة ما يُرفع هنا وما يُرفق بمهام المشروع.',
  ],

  flow: ['Flow', 'المسار'],
  flowGraph: ['Dependencies between tasks', 'الاعتماديات بين المهام'],
  zoomIn: ['Zoom in', 'تكبير'],
  zoomOut: ['Zoom out', 'تصغير'],
  fitView: ['Fit', 'عرض الكل'],
  dependencyDetails: ['Details', 'التفاصيل'],
  openTask: ['Open task', 'فتح المهمة'],
  pickDependentTask: ['Pick the waiting task', 'اختر المهمة المنتظِرة'],
  linkingHint: [
    'Choose the task that has to wait for this one.',
    'اختر المهمة التي يجب أن تنتظر هذه المهمة.',
  ],
  dependsOn: ['depends on', 'تعتمد على'],
  removeDependency: ['Remove dependency', 'إزالة الاعتمادية'],
  flowSelectHint: [
    'Choose a task or an arrow. Drag to move, scroll to zoom.',
    'اختر مهمة أو سهمًا. اسحب للتحريك، ومرّر للتكبير.',
  ],
  flowEmpty: [
    'Add tasks, and see here which waits for which.',
    'أضف مهامّ لترى هنا أيّها ينتظر الآخر.',
  ],

  timeline: ['Timeline', 'الجدول الزمني'],
  zoom: ['Zoom', 'المدى'],
  quarter: ['Quarter', 'ربع سنة'],
  timelineEmpty: [
    'Give a task or a milestone a date to see it here.',
    'حدّد تاريخًا لمهمة أو مرحلة لتظهر هنا.',
  ],
  undatedTasks: ['Without a date', 'بلا تاريخ'],

  myProjectTasks: ['My tasks in this project', 'مهامي في هذا المشروع'],
  percentComplete: ['{percent} complete', 'أُنجز {percent}'],
  openFullProject: ['Open project', 'فتح المشروع'],
  openBoard: ['Open board', 'فتح اللوحة'],
  liveView: ['Live view', 'عرض مباشر'],
});

/** `t` is the dictionary, `w` the words of Work, `text` those of projects. */
export function useProjectText() {
  // The spread comes first, so `w` and `text` would win over fields of the same name from useText,
  // while everything else it returns passes through. The three lookups stay separate on purpose of
  // their keys: a key may exist in more than one table, and text('overview') reads the entry above
  // whatever `w` holds under that name. All three hooks run on every call, in the same order,
  // which React requires; none may be put behind a condition.
  return { ...useText(), w: useWorkText().w, text: useTexts(PROJECT_TEXTS) };
}
