/*
 * Joins the settings pages' word tables into one typed dictionary and offers a hook that reads it
 * in the member's language. Each area keeps its words beside its components, and a new table has
 * to be added to the chain here before its keys are accepted by `s`.
 */
import { ADDRESS_WORDS } from '#admin/addresses/address-words.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { ACCESS_WORDS } from './access/access-words.ts';
import { NOTIFICATION_FORM_WORDS } from './notifications/notification-form-words.ts';
import { PERSONAL_WORDS } from './personal/personal-words.ts';
import { PRIVACY_WORDS } from './privacy/privacy-words.ts';
import { WORKSPACE_WORDS } from './workspace/workspace-words.ts';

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
  settingsAutomations: ['Automations', 'الأتمتة'],
  settingsConnections: ['Connections', 'الاتصالات والربط'],
  notConfigured: ['Not set up', 'غير مُعَدّ'],
} as const)
  .and(NOTIFICATION_FORM_WORDS)
  .and(PERSONAL_WORDS)
  .and(ACCESS_WORDS)
  .and(PRIVACY_WORDS)
  .and(WORKSPACE_WORDS)
  .and(ADDRESS_WORDS);

/** Apart from the shared dictionary, which every page has to load. */
export const SETTINGS_TEXTS = defineTexts(words);

/**
 * Derived from the gathered tables, so a misspelt key fails the type check at its caller.
 */
export type SettingsKey = TextKey<typeof SETTINGS_TEXTS>;

/**
 * Hands out `language` next to `s` because dates and durations are formatted by separate helpers
 * that need it. Reading it from the preferences lets a change of language render the callers
 * again.
 */
export function useSettingsText() {
  const language = usePreferences((preferences) => preferences.language);
  return { s: useTexts(SETTINGS_TEXTS), language };
}
