/*
 * Holds the texts of the administration pages for members, invitations, departments and working
 * hours, in English and Arabic. It is one flat table, so a key must be unique across all of these
 * pages and not only within its group. The components ask for a text by its key through `ta`, and
 * blank lines part the groups roughly by page.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * English comes first in each pair and Arabic second. `{name}` marks the place of a value from the
 * caller: with the name Design, 'Archive {name}?' becomes 'Archive Design?', so the mark must be
 * spelled alike in both languages and match the property passed. `satisfies Words` checks the
 * shape without widening the literal keys. Some keys are not written at the place of use: the
 * weekday ones are listed in the table of days on the working hours page, and renaming one means
 * changing it there too.
 */
export const PEOPLE_ADMIN_WORDS = {
  adKeep: ['Keep', 'إبقاء'],
  emptyRows: ['Nothing here yet.', 'لا شيء هنا بعد.'],
  adNoMatches: ['Nothing matches this search.', 'لا نتائج تطابق هذا البحث.'],
  hoursInvalid: [
    'Open at least one day, and let each open day end after it starts.',
    'اختر يوم عمل واحدًا على الأقل، واجعل نهاية كل يوم بعد بدايته.',
  ],
  readOnly: [
    'You can see this, but not change it here.',
    'يمكنك الاطلاع على هذا، لا تعديله من هنا.',
  ],

  membersLead: ['Who belongs to the company, and with which role.', 'أعضاء الشركة وأدوارهم.'],
  adSearchMembers: ['Search by name or email', 'ابحث بالاسم أو البريد'],
  adRole: ['Role', 'الدور'],
  adAllRoles: ['All roles', 'كل الأدوار'],
  noRoleOptions: ['No role that you can hand out', 'لا يوجد دور يمكنك منحه'],
  adDeactivate: ['Deactivate', 'إيقاف العضوية'],
  adDeactivateTitle: ['Deactivate {name}?', 'إيقاف عضوية {name}؟'],
  adEffectAccess: [
    'They lose access to the company straight away.',
    'تتوقف صلاحية الدخول إلى الشركة على الفور.',
  ],
  adEffectData: ['Their work and messages stay.', 'تبقى الأعمال والرسائل محفوظة.'],
  adEffectReturn: ['You can invite them again later.', 'يمكنك إرسال دعوة جديدة في وقت لاحق.'],

  invitationsLead: [
    'Who is invited, and whether the email arrived.',
    'المدعوون وحالة وصول رسائلهم.',
  ],
  adPending: ['Pending', 'بانتظار الرد'],
  adAll: ['All', 'الكل'],
  adRevokeTitle: ['Revoke the invitation of {name}?', 'سحب دعوة {name}؟'],
  adRevokeConfirm: ['Revoke invitation', 'سحب الدعوة'],
  adRevokeNote: [
    'The link stops working. You can invite them again later.',
    'سيتوقف الرابط عن العمل، ويمكنك إرسال دعوة جديدة في وقت لاحق.',
  ],

  departmentsLead: [
    'How the company is divided, and who heads each part.',
    'أقسام الشركة ومن يرأس كلًّا منها.',
  ],
  newDepartment: ['New department', 'قسم جديد'],
  noDepartments: ['No departments yet.', 'لا توجد أقسام بعد.'],
  noDepartmentsLead: [
    'Create one, then choose it in people’s job profiles.',
    'أنشئ قسمًا، ثم اختره في الملفات الوظيفية لأعضائه.',
  ],
  departmentName: ['Department name', 'اسم القسم'],
  head: ['Head', 'رئاسة القسم'],
  adArchiveTitle: ['Archive {name}?', 'أرشفة {name}؟'],
  adArchiveNote: [
    'It leaves the list and can no longer be chosen.',
    'سيختفي القسم من القائمة ولن يمكن اختياره.',
  ],

  workingHoursLead: [
    'The week that holds for everyone without a schedule of their own.',
    'أسبوع العمل لكل من ليس له جدول خاص.',
  ],
  scheduleTitle: ['Company week', 'أسبوع عمل الشركة'],
  notSaved: [
    'These hours are a suggestion: they have not been saved yet.',
    'هذه الساعات مقترحة ولم تُحفظ بعد.',
  ],
  timezone: ['Time zone', 'المنطقة الزمنية'],
  adDay: ['Day', 'اليوم'],
  from: ['From', 'من'],
  to: ['To', 'إلى'],
  closed: ['Closed', 'مغلق'],
  dayMon: ['Monday', 'الاثنين'],
  dayTue: ['Tuesday', 'الثلاثاء'],
  dayWed: ['Wednesday', 'الأربعاء'],
  dayThu: ['Thursday', 'الخميس'],
  dayFri: ['Friday', 'الجمعة'],
  daySat: ['Saturday', 'السبت'],
  daySun: ['Sunday', 'الأحد'],
} as const satisfies Words;
