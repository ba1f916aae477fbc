/*
 * Gathers the words of the settings and of the administration's console into one text table. Each
 * area keeps its word list beside its own code, and the lists are chained here into a single
 * object from which the table is defined. Components read it through useSettingsText, and the type
 * of the keys is taken from the same table.
 */
import { ADMIN_WORDS } from '#core/administration/admin-texts.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { ADDRESS_WORDS } from './addresses/address-words.ts';
import { AUDIT_WORDS } from './console/audit/audit-words.ts';
import { BRANDING_WORDS } from './console/branding/branding-words.ts';
import { COMPANY_WORDS } from './console/company/company-words.ts';
import { MEMBER_WORDS } from './console/members/member-words.ts';
import { OFFICE_WORDS } from './console/offices/office-words.ts';
import { OVERVIEW_WORDS } from './console/overview/overview-words.ts';
import { ROLE_WORDS } from './console/roles/role-words.ts';
import { ACCESS_WORDS } from './settings/access/access-words.ts';
import { NOTIFICATION_FORM_WORDS } from './settings/notifications/notification-form-words.ts';
import { PERSONAL_WORDS } from './settings/personal/personal-words.ts';
import { PRIVACY_WORDS } from './settings/privacy/privacy-words.ts';
import { WORKSPACE_WORDS } from './settings/workspace/workspace-words.ts';

/**
 * A new area's list has to join this chain before its keys can be looked up with `s`. Entries are
 * pairs, English first and Arabic second.
 */
const { words } = gatherWords(ADMIN_WORDS)
  .and({
    settingsPageLead: [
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
  .and(ADDRESS_WORDS)
  .and(OVERVIEW_WORDS)
  .and(ROLE_WORDS)
  .and(OFFICE_WORDS)
  .and(BRANDING_WORDS)
  .and(COMPANY_WORDS)
  .and(AUDIT_WORDS)
  .and(MEMBER_WORDS);

/** What the settings and the administration's console say. No other area has to load it. */
export const SETTINGS_TEXTS = defineTexts(words);

/**
 * Follows the table, so a word that is renamed or removed becomes a type error wherever its old
 * key is still written out.
 */
export type SettingsKey = TextKey<typeof SETTINGS_TEXTS>;

/**
 * `language` comes along for callers that word something outside this table, as the account
 * security card does with error codes.
 */
export function useSettingsText() {
  const language = useLanguage();
  return { s: useTexts(SETTINGS_TEXTS), language };
}
