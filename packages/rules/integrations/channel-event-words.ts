import type { Words } from '#rules/texts/text-table.ts';

/** They name the switches, and head the posts. */
export const CHANNEL_EVENT_WORDS = {
  g_work: ['Work', 'العمل'],
  'e_task.completed': ['Task completed', 'اكتملت مهمة'],
  'e_project.completed': ['Project completed', 'اكتمل مشروع'],
  g_people: ['People', 'الأشخاص'],
  'e_member.joined': ['Member joined', 'انضمام إلى الشركة'],
} as const satisfies Words;
