/*
 * Copies a meeting with its title passed through titleIn for the language the reader has chosen.
 */
import type { MeetingTitle } from '#contracts/communications/meetings.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { titleIn } from '#rules/communications/withheld-title.ts';

/**
 * The spread makes a new object, so the meeting passed in keeps its own title.
 */
export function withReaderTitle<One extends MeetingTitle>(meeting: One): One {
  return { ...meeting, title: titleIn(usePreferences.getState().language, meeting) };
}
