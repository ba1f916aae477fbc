import type { MeetingTitle } from '#contracts/communications/meetings.ts';
import type { Language } from '#contracts/language.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** What stands for the title of a meeting that the reader may not follow. */
export const WITHHELD_TITLE = defineTexts({ privateMeeting: ['Private meeting', 'اجتماع خاص'] });

/** The service words what it withholds in the company's language, and this in the reader's. */
export function titleIn(language: Language, { title, titleWithheld }: MeetingTitle): string {
  return titleWithheld ? WITHHELD_TITLE.text(language, 'privateMeeting') : title;
}
