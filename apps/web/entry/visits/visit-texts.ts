/*
 * Gathers the words for reception, outcomes and the inside of a visit into one text table, whose
 * keys form the type that failures and screens use, and offers them through a hook in the current
 * language.
 */
import { ENTRY_WORDS } from '#core/entry/entry-words.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { INSIDE_WORDS } from './texts/inside-words.ts';
import { OUTCOME_WORDS } from './texts/outcome-words.ts';
import { PURPOSE_WORDS, RECEPTION_WORDS } from './texts/reception-words.ts';

const { appName, invitationExpires } = ENTRY_WORDS;

export const VISIT_TEXTS = defineTexts(
  gatherWords(RECEPTION_WORDS)
    .and(OUTCOME_WORDS)
    .and(INSIDE_WORDS)
    .and({ appName, invitationExpires }).words,
);

/**
 * Kept apart from the main table, so purposes are looked up by plain strings and add nothing to
 * VisitTextKey.
 */
const VISIT_PURPOSE_LABELS = defineTexts(PURPOSE_WORDS);

export type VisitTextKey = TextKey<typeof VISIT_TEXTS>;

/**
 * The satisfies clause makes a field that points to a missing text fail to compile.
 */
export const VISIT_FIELD_KEYS = {
  email: 'fieldEmail',
  company: 'fieldCompany',
  job_title: 'fieldJobTitle',
  phone: 'fieldPhone',
} as const satisfies Record<string, VisitTextKey>;

export function useVisitText() {
  const language = useLanguage();
  // An unknown purpose gives an empty label, not an error.
  const purpose = (value: string) =>
    VISIT_PURPOSE_LABELS.has(value) ? VISIT_PURPOSE_LABELS.text(language, value) : '';
  return { v: useTexts(VISIT_TEXTS), purpose, language };
}
