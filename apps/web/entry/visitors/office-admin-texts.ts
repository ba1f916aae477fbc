import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { OFFICE_WORDS } from './texts/office-words.ts';
import { useVisitorsText, VISITORS_WORDS } from './visitors-texts.ts';

// The office's own words go first: its `remove` asks a visitor to leave, for one.
const OFFICE_ADMIN_TEXTS = defineTexts({ ...VISITORS_WORDS, ...OFFICE_WORDS });

export type OfficeAdminTextKey = TextKey<typeof OFFICE_ADMIN_TEXTS>;

export function useOfficeAdminText() {
  const { mode, language } = useVisitorsText();
  return { t: useTexts(OFFICE_ADMIN_TEXTS), mode, language };
}
