/*
 * Joins the word tables of the mail area, the design and the editor's own parts into one text
 * table, and offers it to components through a hook. The key type is derived from the joined
 * table, so it follows whatever words the tables hold.
 */
import { DESIGN_WORDS } from '#mail/design/design-words.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { CANVAS_WORDS } from './texts/canvas-words.ts';
import { CODE_WORDS } from './texts/code-words.ts';
import { HEALTH_WORDS } from './texts/health-words.ts';
import { INSPECTOR_WORDS } from './texts/inspector-words.ts';
import { PAGE_WORDS } from './texts/page-words.ts';

const EDITOR_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS)
    .and(DESIGN_WORDS)
    .and(PAGE_WORDS)
    .and(CANVAS_WORDS)
    .and(INSPECTOR_WORDS)
    .and(CODE_WORDS)
    .and(HEALTH_WORDS).words,
  // Some speak of tags in double braces.
  { missingValue: 'keep' },
);
export type EditorTextKey = TextKey<typeof EDITOR_TEXTS>;

export const useEditorText = () => useMailText(EDITOR_TEXTS);
