import { defineTexts } from '#rules/texts/text-table.ts';
import { HUD_WORDS } from '#world/page/hud/hud-texts.ts';

// Here, `people` are those in the office right now.
export const PEOPLE_TEXTS = defineTexts({
  ...HUD_WORDS,
  people: ['People here', 'الموجودون الآن'],
  guestPeopleLead: ['Everybody who is in the office right now.', 'كل من في المكتب الآن.'],
  demoPeopleLead: ['You have this office to yourself.', 'هذا المكتب لك وحدك.'],
  demoPeopleNote: [
    'In your company’s office, your colleagues appear here and you can walk over to them.',
    'في مكتب شركتك يظهر زملاؤك هنا، ويمكنك الذهاب إليهم.',
  ],
  demoLabel: ['Trying the demo', 'في العرض التجريبي'],
  npcNote: [
    'A character of this office, not a real person.',
    'شخصية من شخصيات هذا المكتب، وليست شخصًا حقيقيًا.',
  ],
  roomLabel: ['Room', 'الغرفة'],
  screenNote: ['What this screen shows right now.', 'ما تعرضه هذه الشاشة الآن.'],
  roomsLabel: ['Rooms', 'الغرف'],
  floorsLabel: ['Floors', 'الطوابق'],
  cmLivePresentation: ['Live presentation', 'عرض مباشر'],
  cmNoPresentationRoom: [
    'Nothing is being presented to you here. A screen that is shared in this room’s meeting appears once you have joined it.',
    'لا يُعرض عليك شيء هنا الآن. تظهر الشاشة التي تُشارَك في اجتماع هذه الغرفة بعد انضمامك إليه.',
  ],
  openMeetings: ['Open meetings', 'فتح الاجتماعات'],
});
