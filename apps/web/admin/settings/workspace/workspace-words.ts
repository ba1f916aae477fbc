/*
 * Holds the words of the company settings and connections pages as pairs, English first and Arabic
 * second. Nothing here runs: texts are looked up by key, so renaming a key means changing its
 * callers, such as the s('companyProfile') call in the workspace section.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The order inside a pair carries the language, so swapping the two strings would show Arabic to
 * English readers. "as const" keeps the literal keys and strings in the type, and "satisfies
 * Words" checks the shape without widening it to Words, so a mistyped key can still be caught
 * where this type is used.
 */
export const WORKSPACE_WORDS = {
  companyProfile: ['Company', 'الشركة'],
  modulesEnabled: ['Modules turned on', 'الوحدات المفعَّلة'],
  manageMembers: ['Manage members', 'إدارة الأعضاء'],
  worlds: ['Offices', 'المكاتب'],
  worldsSettingsLead: [
    'The places where your company meets.',
    'الأماكن التي يلتقي فيها فريق شركتك.',
  ],
  guestVisits: ['Guest visits', 'زيارات الضيوف'],
  guestVisitsLead: [
    'Admit those who wait, end a visit or take a guest on.',
    'اسمح للمنتظرين بالدخول، أو أنهِ زيارة، أو ضمّ ضيفًا إلى الشركة.',
  ],
  guestAccess: ['Guest access', 'دخول الضيوف'],
  guestAccessLead: [
    'Let people from outside visit an office by link.',
    'اسمح لأشخاص من خارج الشركة بزيارة مكتب عبر رابط.',
  ],
  guestOn: ['Guests may visit', 'الزيارة متاحة للضيوف'],
  guestOff: ['No guests', 'لا يُستقبل الضيوف'],
  disallowGuests: ['Stop guest visits', 'إيقاف زيارات الضيوف'],
  stopGuestsTitle: ['Stop all guest visits?', 'هل تريد إيقاف كل زيارات الضيوف؟'],
  stopGuestsNote: [
    'Guests who are inside now have to leave at once. Allowing guests again does not bring them back.',
    'ستنتهي فورًا زيارة كل ضيف موجود الآن، ولن يعيدهم السماح بالضيوف لاحقًا.',
  ],
  switchWorld: ['Office', 'المكتب'],
  guestLinkUnnamed: ['Link without a name', 'رابط بلا اسم'],
  statusActiveLink: ['Active', 'سارية'],
  statusUsedUp: ['Used up', 'مستنفدة'],
  lastUsed: ['Last used', 'آخر استخدام'],
  neverUsed: ['Never used', 'لم تُستخدم بعد'],
  noGuestLinks: ['This office has no guest links yet.', 'لا روابط ضيوف لهذا المكتب بعد.'],

  connectionsLead: ['What this company is connected to.', 'ما ترتبط به هذه الشركة.'],
  connected: ['Connected', 'مربوط'],
  apiAccess: ['API access', 'الوصول عبر الواجهة البرمجية'],
  webhooks: ['Webhooks', 'خطافات الويب'],
  connectionsNote: [
    'Connected drives, repositories, chat channels and signature webhooks are listed in Administration, under Integrations.',
    'ما رُبط من مساحات تخزين ومستودعات وقنوات محادثة وخطافات ويب للتوقيع مُدرَج في الإدارة، ضمن «التكاملات».',
  ],
} as const satisfies Words;
