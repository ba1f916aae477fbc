import type { Meeting } from '#contracts/communications/meetings.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { WITHHELD_TITLE } from '#rules/communications/withheld-title.ts';

/** The service words what it withholds in the company's language, and the page in the reader's. */
export function withReaderTitle<One extends Meeting>(meeting: One): One {
  if (!meeting.titleWithheld) return meeting;
  const { language } = usePreferences.getState();
  return { ...meeting, title: WITHHELD_TITLE.text(language, 'privateMeeting') };
}
