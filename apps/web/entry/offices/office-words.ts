import type { Words } from '#rules/texts/text-table.ts';

export const OFFICE_WORDS = {
  addOffice: ['Add an office', 'إضافة مكتب'],
  addOfficeLead: [
    'Another place for your people to work and meet.',
    'مكان آخر يعمل فيه فريقك ويجتمع.',
  ],
  chooseTemplateLead: [
    'Start from a template. You can move every wall and chair later.',
    'ابدأ من قالب، ويمكنك لاحقًا تحريك كل جدار وكرسي.',
  ],
  worldExists: [
    'Your company has an office already. Add another only if you need one.',
    'لشركتك مكتب بالفعل. أضف مكتبًا آخر إن احتجت إليه.',
  ],
  previewTemplate: ['Template', 'قالب'],
  templateTeam: ['in the team', 'في الفريق'],
  templateCapacity: ['at once', 'في آن واحد'],
  templateRooms: ['rooms', 'الغرف'],
  templateFloors: ['floors', 'الطوابق'],
  templateOneFloor: ['1 floor', 'طابق واحد'],
  worldName: ['Office name', 'اسم المكتب'],
  createWorld: ['Create office', 'إنشاء المكتب'],
  creatingWorld: ['Creating the office…', 'جارٍ إنشاء المكتب…'],
  noTemplates: ['No template is on offer right now.', 'لا توجد قوالب متاحة حاليًا.'],
  worldCreateUnavailable: [
    'You cannot create an office right now. Ask the owner of your company.',
    'لا يمكنك إنشاء مكتب حاليًا. تواصل مع مالك الشركة.',
  ],
  close: ['Close', 'إغلاق'],
  cancel: ['Cancel', 'إلغاء'],
} as const satisfies Words;
