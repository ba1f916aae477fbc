/*
 * Holds the English and Arabic wording for the text keys that the maps in label-maps.ts point to,
 * plus `copy`. A code gets its text in two steps: `ended` becomes `mStatusEnded` there, and that
 * key has the pair `Ended` and `انتهى` here.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * English comes first and Arabic second in each pair. `as const` keeps the exact keys in the type
 * while `satisfies` checks the shape, so a misspelt key can be caught where it is used.
 */
export const ADMIN_LABEL_WORDS = {
  copy: ['Copy', 'نسخ'],

  mStatusDraft: ['Draft', 'مسودة'],
  mStatusScheduled: ['Scheduled', 'مجدول'],
  mStatusWaiting: ['Waiting', 'في الانتظار'],
  mStatusActive: ['In progress', 'جارٍ الآن'],
  mStatusEnded: ['Ended', 'انتهى'],
  mStatusCancelled: ['Cancelled', 'ملغى'],
  mStatusFailed: ['Failed', 'تعذّر عقده'],

  mTypeInstant: ['Instant meeting', 'اجتماع فوري'],
  mTypeScheduled: ['Scheduled meeting', 'اجتماع مجدول'],
  mTypeHuddle: ['Huddle', 'لقاء سريع'],
  mTypeDirectCall: ['Direct call', 'مكالمة مباشرة'],
  mTypeTeam: ['Team meeting', 'اجتماع فريق'],
  mTypeCustomer: ['Customer meeting', 'اجتماع مع عميل'],
  mTypeSupport: ['Support call', 'مكالمة دعم'],

  statusPublished: ['Published', 'منشور'],
  statusDraft: ['Draft', 'مسودة'],
  statusArchived: ['Archived', 'مؤرشف'],

  roomLobby: ['Lobby', 'البهو'],
  roomMeeting: ['Meeting room', 'غرفة اجتماعات'],
  roomFocus: ['Focus room', 'غرفة تركيز'],
  roomSocial: ['Lounge', 'استراحة'],
  roomDepartment: ['Department', 'قسم'],
  roomWorkspace: ['Work area', 'منطقة عمل'],
  roomShowroom: ['Showroom', 'صالة عرض'],
  roomTraining: ['Training room', 'قاعة تدريب'],
  roomExecutive: ['Executive office', 'مكتب تنفيذي'],

  orgActive: ['Active', 'نشطة'],
  orgRestricted: ['Restricted', 'مقيّدة'],
  orgSuspended: ['Suspended', 'موقوفة'],

  optional: ['Optional', 'اختياري'],
  required: ['Required', 'إلزامي'],
  notAvailable: ['Not available', 'غير متاح'],
} as const satisfies Words;
