import { ENTRY_WORDS } from '#core/entry/entry-words.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { INSTANT_WORDS } from './instant/instant-words.ts';
import { OFFICE_WORDS } from './offices/office-words.ts';
import { WELCOME_WORDS } from './welcome/welcome-words.ts';

// Apart from the shared dictionary, which would weigh on the first page that a stranger opens.
const { words } = gatherWords(ENTRY_WORDS).and(INSTANT_WORDS).and(WELCOME_WORDS).and(OFFICE_WORDS);

const FIRST_STEPS_TEXTS = defineTexts(words);

export type FirstStepsKey = keyof typeof words;

export function useFirstStepsText() {
  return useTextsAndLanguage(FIRST_STEPS_TEXTS);
}
