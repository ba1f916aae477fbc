/*
 * Holds the wording of the home page in two tables built by defineTexts, with each value an
 * English and Arabic pair in that order. One table serves the greeting and the office card, the
 * other is looked up by area in the directory. Since lookups go by position and key, a swapped
 * pair would show the wrong language without any type error.
 */
import { defineTexts } from '#core/texts/text-table.ts';

/**
 * The first three keys are the very strings timeOfDay returns, so a rename has to happen in both
 * places. Home fills {name}, which both languages must spell alike.
 */
export const HOME_TEXTS = defineTexts({
  morning: ['Good morning, {name}', 'صباح الخير يا {name}'],
  afternoon: ['Good afternoon, {name}', 'طاب يومك يا {name}'],
  evening: ['Good evening, {name}', 'مساء الخير يا {name}'],
  officeLead: [
    'See who is in, walk over to a colleague’s desk, or take a seat in a meeting room.',
    'اعرف من الحاضر، ومُرّ على مكتب زميلك، أو خذ مقعدك في غرفة اجتماعات.',
  ],
  otherOffices: ['Other offices', 'مكاتب أخرى'],
  noOffice: ['No office to enter', 'لا يوجد مكتب متاح'],
  noOfficeLead: [
    'An office that is open to you will show up here.',
    'سيظهر هنا أي مكتب يُتاح لك دخوله.',
  ],
});

/** One line on what each area is for. */
export const AREA_LEADS = defineTexts({
  people: ['Colleagues, teams and leave', 'الزملاء والفرق والإجازات'],
  messages: ['Direct and group chats', 'محادثات فردية وجماعية'],
  meetings: ['Calls and planned meetings', 'المكالمات والاجتماعات المجدولة'],
  work: ['Projects, tasks and goals', 'المشاريع والمهام والأهداف'],
  bookings: ['Let others book your time', 'أتِح للآخرين حجز وقتك'],
  files: ['The company’s documents', 'مستندات الشركة'],
  customers: ['Contacts and deals', 'جهات الاتصال والصفقات'],
  mail: ['Campaigns and audiences', 'الحملات والجماهير'],
  sign: ['Documents to be signed', 'مستندات بانتظار التوقيع'],
  support: ['Conversations and tickets', 'المحادثات والتذاكر'],
  email: ['Your mailboxes', 'صناديق بريدك'],
  finance: ['Invoices and expenses', 'الفواتير والمصروفات'],
  reports: ['The company in figures', 'الشركة بالأرقام'],
  ailune: ['Your assistant', 'مساعدك الذكي'],
  settings: ['Profile and preferences', 'ملفك وتفضيلاتك'],
  admin: ['Members, roles and offices', 'الأعضاء والأدوار والمكاتب'],
});
