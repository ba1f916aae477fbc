import { defineTexts } from '#rules/texts/text-table.ts';

/** What stands for the title of a meeting that the reader may not follow. */
export const WITHHELD_TITLE = defineTexts({ privateMeeting: ['Private meeting', 'اجتماع خاص'] });
