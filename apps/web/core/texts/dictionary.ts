import { COMMS_LABEL_WORDS } from '#communications/notices/label-words.ts';
import { COMMS_NOTICE_WORDS } from '#communications/notices/notice-words.ts';
import { DASHBOARD_WORDS } from '#core/dashboard/dashboard-words.ts';
import { NOTIFICATION_WORDS } from '#core/dashboard/notifications/notification-words.ts';
import { ENTRY_WORDS } from '#core/entry/entry-words.ts';
import { RESOURCE_WORDS } from '#core/resources/resource-words.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { PEOPLE_WORDS } from '#people/people-words.ts';
import { NOTICE_WORDS } from '#rules/notifications/notice-words.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { TASK_WORDS } from '#work/texts/task-words.ts';
import { WORK_WORDS } from '#work/texts/work-words.ts';
import { VOICE_ERROR_WORDS } from '#world/state/voice-error-words.ts';
import { COMMON_WORDS } from './common-words.ts';

// Each area keeps its words in a file of its own and adds it here with one `.and(…)`.
export const { words: SHARED_WORDS } = gatherWords(COMMON_WORDS)
  .and(VOICE_ERROR_WORDS)
  .and(COMMS_NOTICE_WORDS)
  .and(COMMS_LABEL_WORDS)
  .and(ENTRY_WORDS)
  .and(RESOURCE_WORDS)
  .and(DASHBOARD_WORDS)
  .and(NOTIFICATION_WORDS)
  .and(NOTICE_WORDS)
  .and(WORK_WORDS)
  .and(TASK_WORDS)
  .and(PEOPLE_WORDS);

const DICTIONARY = defineTexts(SHARED_WORDS, { missingValue: 'keep' });

export type DictionaryKey = TextKey<typeof DICTIONARY>;

/** For code that picks a language outside a component. */
export const WORLD_TEXTS = { en: DICTIONARY.of('en'), ar: DICTIONARY.of('ar') };

/** The dictionary that all areas share. A placeholder without a value stays as it is. */
export function useText() {
  return useTextsAndLanguage(DICTIONARY);
}
