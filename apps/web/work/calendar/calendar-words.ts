import type { Words } from '#rules/texts/text-table.ts';

export const CALENDAR_WORDS = {
  agenda: ['Agenda', 'جدول'],
  layers: ['Shown in the calendar', 'المعروض في التقويم'],
  meetings: ['Meetings', 'الاجتماعات'],
  newAppointment: ['New appointment', 'موعد جديد'],
  leave: ['Leave', 'الإجازات'],
  allProjects: ['All projects', 'كل المشاريع'],
  starts: ['Starts: {name}', 'تبدأ: {name}'],
  away: ['is away', 'في إجازة'],
  more: ['{n} more', 'أخرى: {n}'],
  planned: ['Planned: {n}', 'المخطّط: {n}'],
  emptyDay: ['Nothing is planned for this day.', 'لا شيء مخطّط لهذا اليوم.'],
  emptyRange: ['Nothing is planned for these weeks.', 'لا شيء مخطّط لهذه الأسابيع.'],
  allScheduled: ['Every open task has a day.', 'لكل مهمة مفتوحة موعد.'],
  onlyFirstUndated: [
    'Only the first {shown} of {total} are shown. Choose a project to see its own.',
    'تظهر أول {shown} فقط من أصل {total}. اختر مشروعًا لرؤية مهامه.',
  ],
} as const satisfies Words;
