/**
 * Holds the wording for the agents list, the photo controls and the reasons an AI Employee takes
 * no conversations. Each entry is a pair with English first and Arabic second, and as const keeps
 * the keys and pairs as literal types, so swapping the order would show the wrong language.
 * Placeholders in braces must be spelled the same in both halves: photoOf with action "Replace
 * photo" and name "Agent 1" reads "Replace photo: Agent 1". The aiReason_ keys end in a reason
 * code, as in aiReason_at_capacity, so a further code needs an entry of that shape.
 */
export const AGENT_WORDS = {
  pAgents: ['Agents', 'الوكلاء'],
  agentsLead: [
    'The people and AI Employees who answer conversations, and how busy they are now.',
    'الأشخاص وموظفو الذكاء الاصطناعي الذين يردّون على المحادثات، ومدى انشغالهم الآن.',
  ],
  noAgents: ['No agents yet', 'لا يوجد وكلاء بعد'],
  noAgentsLead: [
    'Add members to a queue, or give them a role that includes support.',
    'أضف أعضاء إلى طابور، أو امنحهم دوراً يشمل الدعم.',
  ],
  openAiEmployee: ['Open the AI Employee {name}', 'فتح موظف الذكاء الاصطناعي {name}'],
  agentType: ['Type', 'النوع'],
  typeAi: ['AI', 'ذكاء اصطناعي'],
  typeHuman: ['Person', 'شخص'],
  aiPaused: ['Paused', 'إيقاف مؤقت'],
  agentChoseOnline: [
    'Chose online, but is not connected.',
    'الحالة المختارة «متاح»، لكن الاتصال مقطوع.',
  ],
  agentLastSeen: ['Last seen', 'آخر ظهور'],
  activeConversations: ['Active', 'المحادثات النشطة'],
  capacity: ['Capacity', 'السعة'],
  noCapacityLimit: ['No limit', 'بلا حد'],
  noQueue: ['No queue', 'بلا طابور'],
  lastActivity: ['Last activity', 'آخر نشاط'],

  photo: ['Photo', 'الصورة'],
  aiNoPhoto: ['Shown with the AI mark', 'تظهر علامة الذكاء الاصطناعي'],
  photoSet: ['Photo set', 'توجد صورة'],
  photoOf: ['{action}: {name}', '{action}: {name}'],
  photoUpload: ['Upload photo', 'رفع صورة'],
  photoReplace: ['Replace photo', 'استبدال الصورة'],
  photoRemove: ['Remove photo', 'إزالة الصورة'],
  photoNote: [
    'Customers see this photo in the website chat.',
    'يرى العملاء هذه الصورة في دردشة الموقع.',
  ],
  photoSaved: ['The photo was saved.', 'تم حفظ الصورة.'],
  photoRemoved: ['The photo was removed.', 'تمت إزالة الصورة.'],

  aiReason_paused: [
    'It is paused in the AI Employee settings.',
    'إيقاف مؤقت من إعدادات موظفي الذكاء الاصطناعي.',
  ],
  aiReason_disabled: ['It is switched off.', 'تم التعطيل.'],
  aiReason_company_disabled: [
    'AI is switched off for this company.',
    'الذكاء الاصطناعي معطّل في هذه الشركة.',
  ],
  aiReason_no_queue: ['It works in no queue.', 'لم يُحدَّد أي طابور.'],
  aiReason_at_capacity: [
    'It has as many conversations as it can handle.',
    'بلغت المحادثات الحد الأقصى.',
  ],
  aiReason_outside_hours: ['It is outside its working hours.', 'خارج ساعات العمل الآن.'],
} as const;
