/*
 * Gathers the words of the bookings screens into one table and derives the key type, the error
 * describer and the text hook from it. Components call the hook and receive the lookups together
 * with the current language.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts, useWords } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { BOOKING_SECTION_LABELS } from './section-words.ts';
import { LIST_WORDS } from './texts/list-words.ts';
import { PANEL_WORDS } from './texts/panel-words.ts';
import { SETTINGS_WORDS } from './texts/settings-words.ts';
import { TYPE_WORDS } from './texts/type-words.ts';

const { types, availability, widget } = BOOKING_SECTION_LABELS;

/**
 * Each pair is English first, then Arabic. The tab names are taken from the section labels, so a
 * renamed section changes its tab as well.
 */
const TAB_WORDS = {
  tabTypes: [types.en, types.ar],
  tabAvailability: [availability.en, availability.ar],
  tabWidget: [widget.en, widget.ar],
} as const;

const { words } = gatherWords(LIST_WORDS)
  .and(TAB_WORDS)
  .and(PANEL_WORDS)
  .and(TYPE_WORDS)
  .and(SETTINGS_WORDS);

// A booking's customer is a person, where the shared word speaks of the record: its own goes first.
const BOOKINGS_TEXTS = defineTexts({ ...SHARED_WORDS, ...words });

/**
 * Derived from the table, so a word added to one of the gathered lists becomes a valid key without
 * a second edit.
 */
export type BookingsKey = TextKey<typeof BOOKINGS_TEXTS>;

export const bookingsErrorMessage = errorDescriber(BOOKINGS_TEXTS);

export function useBookingsText() {
  return {
    b: useTexts(BOOKINGS_TEXTS),
    word: useWords(BOOKINGS_TEXTS),
    language: useLanguage(),
  };
}
