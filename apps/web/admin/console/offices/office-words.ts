/*
 * Holds the English and Arabic wording of the office pages, in that order within each entry. The
 * texts are plain data, looked up by key, and {name} is filled in by the caller with the name of
 * an office.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * Several keys serve more than one place, so a new wording must fit them all: selectWorld labels
 * the selector and heads the name column, while floors and rooms appear in tables, tiles and
 * figures. The floors page also looks up floors, rooms, zones and entities by the kind it counts,
 * so these four keys must match its list.
 */
export const OFFICE_WORDS = {
  worldsLead: ['The offices of your company.', 'مكاتب شركتك.'],
  noWorlds: ['This company has no office yet', 'ليس لهذه الشركة مكتب بعد'],
  selectWorld: ['Office', 'المكتب'],
  floor: ['Floor', 'الطابق'],
  floors: ['Floors', 'الطوابق'],
  rooms: ['Rooms', 'الغرف'],
  adWorldDeleted: ['{name} was deleted.', 'حُذف المكتب {name}.'],
  adDeleteWorld: ['Delete office', 'حذف المكتب'],
  adDeleteWorldTitle: ['Delete {name}?', 'هل تريد حذف {name}؟'],
  adDeleteWorldNote: [
    'The office and its design are deleted for good.',
    'سيُحذف المكتب وتصميمه نهائيًا.',
  ],
  adDeleteWorldPeople: ['Everybody inside is shown out.', 'سيخرج منه كل من فيه الآن.'],
  adDeleteWorldGuests: ['Its guest links stop working.', 'ستتوقف روابط الضيوف الخاصة به.'],
  adDeleteWorldDesks: ['Its desks are no longer assigned.', 'سيُلغى تخصيص مكاتب العمل فيه.'],
  adDeleteWorldKept: [
    'Members, tasks, chats and files are kept.',
    'سيبقى الأعضاء والمهام والمحادثات والملفات.',
  ],
  adDeleteWorldLast: [
    'This is your only office. Nobody can enter until a new one is made.',
    'هذا مكتبك الوحيد، ولن يتمكن أحد من الدخول حتى يُنشأ مكتب جديد.',
  ],
  adDeleteWorldType: ['Type {name} to confirm', 'اكتب {name} للتأكيد'],

  floorsLead: ['What each office is made of.', 'مما يتكوّن كل مكتب.'],
  building: ['Building', 'المبنى'],
  buildings: ['Buildings', 'المباني'],
  zones: ['Zones', 'المناطق'],
  entities: ['Furniture and objects', 'الأثاث والعناصر'],
  level: ['Level', 'المستوى'],
  roomsLead: ['The rooms of each office.', 'غرف كل مكتب.'],
  adSearchRooms: ['Search rooms', 'ابحث في الغرف'],
  environmentsLead: [
    'The templates that a new office can start from.',
    'القوالب التي يمكن أن يبدأ منها مكتب جديد.',
  ],
} as const satisfies Words;
