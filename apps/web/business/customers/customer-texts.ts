import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { EVENT_WORDS } from '#rules/customers/event-words.ts';
import { STAGE_WORDS, stageKeyOf } from '#rules/customers/stage-words.ts';
import { directionOf, withoutDirections } from '#rules/texts/bidi.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { DEAL_WORDS } from './texts/deal-words.ts';
import { PROFILE_WORDS } from './texts/profile-words.ts';

const { words } = gatherWords(PROFILE_WORDS).and(DEAL_WORDS).and(STAGE_WORDS).and(EVENT_WORDS);

// What customers call otherwise, their email for one, goes before the shared word.
const CUSTOMERS_TEXTS = defineTexts({ ...SHARED_WORDS, ...words }, { missingValue: 'keep' });

export const customersErrorMessage = errorDescriber(CUSTOMERS_TEXTS);

export function useCustomersText() {
  const language = useLanguage();
  const c = useTexts(CUSTOMERS_TEXTS);
  /** For a key that is made of what the service sent. */
  const textOr = (key: string, fallback: string) => (CUSTOMERS_TEXTS.has(key) ? c(key) : fallback);
  return { c, textOr, language };
}

/** The customer reads it, so it keeps to the language of the deal's name, whoever sends it. */
export function contractTitle(deal: string): string {
  const language = directionOf(deal) === 'rtl' ? 'ar' : 'en';
  return withoutDirections(CUSTOMERS_TEXTS.text(language, 'contractFor', { deal }));
}

export function useStageLabel() {
  const { textOr } = useCustomersText();
  return (name: string) => textOr(stageKeyOf(name), name);
}
