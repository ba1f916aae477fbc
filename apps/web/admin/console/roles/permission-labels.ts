/*
 * Turns permission keys and group ids into words of the current language. A label is looked for
 * from the most exact to the most general: an own entry here, an entry in the settings texts, then
 * a phrase put together from the action and the area. What none of them covers comes back as the
 * raw key, so a label is never missing.
 */
import { SETTINGS_TEXTS, useSettingsText } from '#admin/settings-texts.ts';
import type { Language } from '#contracts/language.ts';
import { COMMON_WORDS } from '#core/texts/common-words.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** Those that are more than an area and an action. */
const PERMISSION_LABELS = defineTexts({
  'communications.meeting.join': ['Join meetings', 'الانضمام للاجتماعات'],
  'communications.meeting.invite': ['Invite to meetings', 'الدعوة للاجتماعات'],
  'communications.meeting.moderate': ['Moderate meetings', 'إدارة الاجتماعات'],
  'communications.meeting.record': ['Record meetings', 'تسجيل الاجتماعات'],
  'communications.call.create': ['Start calls', 'بدء المكالمات'],
  'communications.screen.share': ['Share the screen', 'مشاركة الشاشة'],
  'communications.guest.invite': ['Invite guests to meetings', 'دعوة ضيوف للاجتماعات'],
  'communications.guest.admit': ['Admit guests', 'إدخال الضيوف'],
  'communications.recording.read': ['Watch recordings', 'مشاهدة التسجيلات'],
  'communications.recording.delete': ['Delete recordings', 'حذف التسجيلات'],
  'communications.transcript.read': ['View transcripts', 'عرض النصوص المكتوبة'],
  'communications.transcript.create': ['Create transcripts', 'إنشاء نصوص مكتوبة'],
  'communications.transcript.delete': ['Delete transcripts', 'حذف النصوص المكتوبة'],
  'communications.support.manage': ['Manage support calls', 'إدارة مكالمات الدعم'],
  'communications.file.guest_grant': ['Share files with guests', 'مشاركة الملفات مع الضيوف'],
  'company.confidential.read': ['View confidential information', 'عرض المعلومات السرية'],
  'company.restricted.read': ['View restricted information', 'عرض المعلومات المقيدة'],
  'company.admin.read': ['Open company administration', 'فتح إدارة الشركة'],
  'company.settings.manage': ['Change company settings', 'تغيير إعدادات الشركة'],
  'world.join': COMMON_WORDS.enterWorld,
  'world.invite': ['Invite people to the office', 'الدعوة إلى المكتب'],
  'world.manage_access': ['Manage who enters the office', 'إدارة الدخول إلى المكتب'],
  'world.manage': ['Design the office', 'تصميم المكتب'],
  'world.room.enter': ['Enter rooms', 'دخول الغرف'],
  'world.room.manage': ['Manage rooms', 'إدارة الغرف'],
  'world.interact': ['Interact in the office', 'التفاعل داخل المكتب'],
  'world.directory.read': ['View the office directory', 'عرض دليل المكتب'],
  'world.presence.read': ['See who is in the office', 'رؤية من في المكتب'],
  'guests.promote': ['Turn guests into members', 'تحويل الضيف إلى عضو'],
});

/**
 * Binds the current language, so that components can call the result inside loops and filters,
 * where a hook may not be called.
 */
export function usePermissionLabel() {
  const { language } = useSettingsText();
  return (key: string) => permissionLabel(key, language);
}

/** A key that only the service knows is shown as it is, and so is such a group. */
export function permissionLabel(key: string, language: Language): string {
  if (PERMISSION_LABELS.has(key)) return PERMISSION_LABELS.text(language, key);
  if (SETTINGS_TEXTS.has(key)) return SETTINGS_TEXTS.text(language, key);
  // Only the first two parts count: "tasks.create" asks for action_create and puts the label of
  // "tasks" behind it. In a key of three parts the last is ignored, so "world.room.enter" would be
  // read as world and room; such keys need their own entry above.
  const [area = '', action] = key.split('.');
  const verb = `action_${action}`;
  // Without a known verb there is no phrase to build. A key without a dot ends here too, as its
  // action is undefined and the lookup is for "action_undefined".
  if (!SETTINGS_TEXTS.has(verb)) return key;
  return `${SETTINGS_TEXTS.text(language, verb)} ${groupLabel(area, language)}`;
}

/**
 * The wording for a group goes before that for an area of the same id. permissionLabel passes an
 * area and the permission cards pass a group id, so both kinds end up here.
 */
export function groupLabel(id: string, language: Language): string {
  const [group, area] = [`group_${id}`, `area_${id}`];
  if (SETTINGS_TEXTS.has(group)) return SETTINGS_TEXTS.text(language, group);
  return SETTINGS_TEXTS.has(area) ? SETTINGS_TEXTS.text(language, area) : id;
}
