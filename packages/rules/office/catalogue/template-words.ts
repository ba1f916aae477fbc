/*
 * Holds the names and the one-line descriptions of the office templates, each as a pair of texts
 * with the English first and the Arabic second. Both tables use the same twelve template ids as
 * keys, so one id leads to a name here and to a description there.
 */
import type { Words } from '#rules/texts/text-table.ts';

/** By the templates' ids. */
export const TEMPLATE_NAMES = {
  empty: ['Blank canvas', 'مساحة فارغة'],
  'vk-courtyard-studio': ['Quiet Courtyard Studio', 'استوديو الفناء الهادئ'],
  'vk-green-consulting': ['Green Consulting House', 'دار الاستشارات الخضراء'],
  'vk-headquarters': ['Velkari Complete Headquarters', 'مقر فيلكاري المتكامل'],
  startup: ['Startup studio', 'استوديو شركة ناشئة'],
  corporate: ['Garden office', 'مكتب الحديقة'],
  creative: ['Creative studio', 'استوديو إبداعي'],
  meeting: ['Meeting hub', 'مركز اجتماعات'],
  executive: ['Executive suite', 'جناح تنفيذي'],
  'gulf-majlis': ['Gulf majlis', 'مجلس خليجي'],
  cafe: ['Work café', 'مقهى عمل'],
  reception: ['Reception lounge', 'صالة استقبال'],
} as const satisfies Words;

/**
 * The keys stand in another order than in `TEMPLATE_NAMES`, with `empty` last instead of first, so
 * match the two tables by id and not by position. `as const` keeps the exact ids and texts as
 * types, while `satisfies Words` checks the entries without widening them.
 */
export const TEMPLATE_DESCRIPTIONS = {
  'vk-courtyard-studio': ['Six desks around a quiet courtyard', 'ستة مكاتب حول فناء هادئ'],
  'vk-green-consulting': ['Meeting rooms and a winter garden', 'غرف اجتماعات وحديقة شتوية'],
  'vk-headquarters': ['Three floors, up to the roof terrace', 'ثلاثة طوابق تعلوها شرفة السطح'],
  startup: ['Team desks and a sprint room', 'مكاتب للفريق وغرفة للعمل المكثّف'],
  corporate: ['An open office with pergola and lawn', 'مكتب مفتوح بعريشة ومسطّح أخضر'],
  creative: ['An atelier, a gallery and an ideas den', 'مرسم ومعرض وركن للأفكار'],
  'gulf-majlis': ['A grand majlis beside a palm court', 'مجلس واسع بجوار فناء من النخيل'],
  cafe: ['A coffee bar with tables to work at', 'ركن قهوة وطاولات للعمل'],
  meeting: ['Rooms for workshops, talks and training', 'قاعات لورش العمل والمحاضرات والتدريب'],
  executive: ['A private office and a room for the board', 'مكتب خاص وقاعة لمجلس الإدارة'],
  reception: ['A lounge in which to receive your guests', 'صالة تستقبل فيها ضيوفك'],
  empty: ['A bare floor for a plan of your own', 'أرضية خالية تخطّطها كما تشاء'],
} as const satisfies Words;
