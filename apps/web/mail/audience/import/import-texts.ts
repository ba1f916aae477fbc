/*
 * Joins the word tables that the import needs into one set of texts, which serves both a hook for
 * components and the wording of failures. A failure's code is looked up among the import's own
 * messages first, and only then handed to the general describer.
 */
import type { Language } from '#contracts/language.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { codeOf } from '#core/service/api-error.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { CONTACT_WORDS } from '#mail/audience/contacts/contact-words.ts';
import { LIST_WORDS } from '#mail/audience/lists/list-texts.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { IMPORT_WORDS } from './import-words.ts';
import { ImportError } from './reader/import-error.ts';

const IMPORT_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(CONTACT_WORDS).and(IMPORT_WORDS).and({ newList: LIST_WORDS.newList })
    .words,
);

export const useImportText = () => useMailText(IMPORT_TEXTS);

const describeOther = errorDescriber(IMPORT_TEXTS);

/** What the page and the service cannot read, they say in the same words. */
export function describeImportError(failure: unknown, language: Language): DisplayableError {
  const code = failure instanceof ImportError ? failure.code : codeOf(failure);
  // IMPORT_EMPTY becomes importError_IMPORT_EMPTY. A code with no such text, or none at all, goes
  // on to describeOther.
  const key = `importError_${code}`;
  if (IMPORT_TEXTS.has(key)) return { message: IMPORT_TEXTS.text(language, key) };
  return describeOther(failure, language);
}
