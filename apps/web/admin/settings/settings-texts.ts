import { usePreferences } from '#core/preferences/preferences.ts';
import { defineTexts, gatherWords, type TextKey } from '#core/texts/text-table.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { NOTIFICATION_FORM_WORDS } from './notifications/notification-form-words.ts';

const { words } = gatherWords({
  settingsLead: [
    'Your account, and what you manage for the company.',
    'حسابك، وما تديره من إعدادات الشركة.',
  ],
  settingsGroupMine: ['My account', 'حسابي'],
  settingsGroupCompany: ['Company', 'الشركة'],
  settingsPersonal: ['Personal', 'الإعدادات الشخصية'],
  settingsAccess: ['Security and access', 'الأمان والصلاحيات'],
  settingsPrivacy: ['Privacy', 'الخصوصية'],
  settingsWorkspace: ['Workspace', 'مساحة العمل'],
  settingsConnections: ['Connections', 'الاتصالات والربط'],
  notConfigured: ['Not set up', 'غير مُعَدّ'],
} as const).and(NOTIFICATION_FORM_WORDS);

/** Apart from the shared dictionary, which every page has to load. */
export const SETTINGS_TEXTS = defineTexts(words);

export type SettingsKey = TextKey<typeof SETTINGS_TEXTS>;

export function useSettingsText() {
  const language = usePreferences((preferences) => preferences.language);
  return { s: useTexts(SETTINGS_TEXTS), language };
}
