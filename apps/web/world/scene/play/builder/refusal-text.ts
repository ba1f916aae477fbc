import type { Language } from '#contracts/language.ts';
import { OffFloorError } from '#world/model/editing/floor-edits.ts';
import { translateRefusal } from '#world/vocabulary/refusals.ts';

const OFF_THE_FLOOR = ' would be off the floor';

/** Why a build command was refused, in the user's language. */
export function refusalText(failure: unknown, language: Language): string {
  return translateRefusal(language, sentenceOf(failure, language));
}

function sentenceOf(failure: unknown, language: Language): string {
  if (language === 'ar' && failure instanceof OffFloorError && failure.nameAr) {
    return failure.nameAr + OFF_THE_FLOOR;
  }
  return failure instanceof Error ? failure.message : 'Unable to place object';
}
