import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { ACTIVITY_WORDS } from '#work/activity/activity-words.ts';
import { CALENDAR_WORDS } from '#work/calendar/calendar-words.ts';
import { PROJECT_WORDS } from '#work/projects/project-words.ts';
import { WORK_AND_SHARED_WORDS } from './work-texts.ts';

const { words } = gatherWords(WORK_AND_SHARED_WORDS)
  .and(ACTIVITY_WORDS)
  .and(PROJECT_WORDS)
  .and(CALENDAR_WORDS);

const PROJECT_TEXTS = defineTexts(words, { missingValue: 'keep' });

/** For projects, the calendar and the activity: their own words, and all that `useWorkText` has. */
export function useProjectText() {
  const { t: w, language } = useTextsAndLanguage(PROJECT_TEXTS);
  return { w, language };
}
