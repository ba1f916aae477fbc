import { ENTRY_WORDS } from '#core/entry/entry-words.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { GUEST_LINK_WORDS } from './texts/guest-link-words.ts';
import { INSIDE_WORDS } from './texts/inside-words.ts';
import { OUTCOME_WORDS } from './texts/outcome-words.ts';
import { PUBLIC_OFFICE_WORDS } from './texts/public-office-words.ts';
import { PURPOSE_WORDS, RECEPTION_WORDS } from './texts/reception-words.ts';

export const VISIT_TEXTS = defineTexts(
  gatherWords(RECEPTION_WORDS)
    .and(OUTCOME_WORDS)
    .and(INSIDE_WORDS)
    .and(GUEST_LINK_WORDS)
    .and(PUBLIC_OFFICE_WORDS)
    .and({ appName: ENTRY_WORDS.appName }).words,
);

const VISIT_PURPOSE_LABELS = defineTexts(PURPOSE_WORDS);

export type VisitTextKey = TextKey<typeof VISIT_TEXTS>;

export const VISIT_FIELD_KEYS = {
  email: 'fieldEmail',
  company: 'fieldCompany',
  job_title: 'fieldJobTitle',
  phone: 'fieldPhone',
} as const satisfies Record<string, VisitTextKey>;

export function useVisitText() {
  const language = useLanguage();
  const purpose = (value: string) =>
    VISIT_PURPOSE_LABELS.has(value) ? VISIT_PURPOSE_LABELS.text(language, value) : '';
  return { v: useTexts(VISIT_TEXTS), purpose, language };
}
