import { ZodError } from 'zod';
import type { Language } from '#contracts/language.ts';
import { OffFloorError } from '#world/model/editing/floor-edits.ts';
import { translateRefusal } from '#world/vocabulary/refusals.ts';

const OFF_THE_FLOOR = ' would be off the floor';

/** For what is typed in an inspector. The schema's own words name a path in the document. */
const LIMITS: readonly (readonly [path: RegExp, sentence: string])[] = [
  [/^walls\.\d+\.height$/, 'A wall is 2.3 to 4 m high'],
  [/^walls\.\d+\.thickness$/, 'A wall is 0.08 to 0.5 m thick'],
  [/^entities\.\d+\.transform\.scale$/, 'Scale must be positive'],
];

/** Why a build command was refused, in the user's language. */
export function refusalText(failure: unknown, language: Language): string {
  return translateRefusal(language, sentenceOf(failure, language));
}

function sentenceOf(failure: unknown, language: Language): string {
  if (language === 'ar' && failure instanceof OffFloorError && failure.nameAr) {
    return failure.nameAr + OFF_THE_FLOOR;
  }
  if (failure instanceof ZodError) {
    const path = failure.issues[0]?.path.join('.') ?? '';
    return LIMITS.find(([pattern]) => pattern.test(path))?.[1] ?? failure.message;
  }
  return failure instanceof Error ? failure.message : 'Unable to place object';
}
