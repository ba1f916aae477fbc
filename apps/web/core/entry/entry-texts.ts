import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { ENTRY_WORDS } from './entry-words.ts';

const ENTRY_TEXTS = defineTexts(ENTRY_WORDS);

/** The state of a microphone or camera check, to its key in the shared dictionary. */
export const DEVICE_STATUS_LABELS = {
  unchecked: 'deviceUnchecked',
  ready: 'deviceReady',
  denied: 'deviceDenied',
  missing: 'deviceMissing',
  unsupported: 'deviceUnsupported',
} as const;

export function useEntryText() {
  return useTextsAndLanguage(ENTRY_TEXTS);
}
