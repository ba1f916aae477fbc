/*
 * Joins the word lists of the console's areas with the administration's into one text table, and
 * gives components a hook that reads it. The hook also hands out the member's language, for
 * callers that need more than a translated text.
 */
import { ADMIN_WORDS } from '#core/administration/admin-texts.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { AUDIT_WORDS } from './audit/audit-words.ts';
import { BRANDING_WORDS } from './branding/branding-words.ts';
import { COMPANY_WORDS } from './company/company-words.ts';
import { MEMBER_WORDS } from './members/member-words.ts';
import { OFFICE_WORDS } from './offices/office-words.ts';
import { OVERVIEW_WORDS } from './overview/overview-words.ts';
import { ROLE_WORDS } from './roles/role-words.ts';

/**
 * These are spread after ADMIN_WORDS below, so where both hold the same key, the entry gathered
 * here is the one that stays.
 */
const { words } = gatherWords(OVERVIEW_WORDS)
  .and(ROLE_WORDS)
  .and(OFFICE_WORDS)
  .and(BRANDING_WORDS)
  .and(COMPANY_WORDS)
  .and(AUDIT_WORDS)
  .and(MEMBER_WORDS);

/** The administration's words and the console's own, which no other area has to load. */
export const CONSOLE_TEXTS = defineTexts({ ...ADMIN_WORDS, ...words });

export type ConsoleKey = TextKey<typeof CONSOLE_TEXTS>;

export function useConsoleText() {
  const language = usePreferences((preferences) => preferences.language);
  return { ta: useTexts(CONSOLE_TEXTS), language };
}
