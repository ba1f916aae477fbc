/*
 * Turns whatever a command threw into one sentence for the user. `sentenceOf` chooses the sentence
 * by the kind of failure, and `translateRefusal` then brings it into the user's language.
 */
import { ZodError } from 'zod';
import type { Language } from '#contracts/language.ts';
import { OffFloorError } from '#rules/office/editing/floor-edits.ts';
import { describeIssues } from '#rules/office/format/world-codec.ts';
import { translateRefusal } from '#world/vocabulary/refusals.ts';

const OFF_THE_FLOOR = ' would be off the floor';

/** The document's own rules name paths and ids. These are the ones that building runs into. */
const PLAIN_SENTENCES: readonly (readonly [issue: RegExp, sentence: string])[] = [
  [/^walls\.\d+\.height: /, 'A wall is 2.3 to 4 m high'],
  [/^walls\.\d+\.thickness: /, 'A wall is 0.08 to 0.5 m thick'],
  [/^walls\.\d+: Door .* must fit inside the wall$/m, 'The door must fit inside the wall'],
  [/^walls\.\d+: Door openings overlap$/m, 'Door openings overlap'],
  [/^entities\.\d+\.transform\.scale: /, 'Scale must be positive'],
];

/** Why a build command was refused, in the user's language. */
export function refusalText(failure: unknown, language: Language): string {
  return translateRefusal(language, sentenceOf(failure, language));
}

function sentenceOf(failure: unknown, language: Language): string {
  // Without an Arabic name the error falls through to the general cases below.
  if (language === 'ar' && failure instanceof OffFloorError && failure.nameAr) {
    return failure.nameAr + OFF_THE_FLOOR;
  }
  if (failure instanceof ZodError) {
    const issues = describeIssues(failure.issues);
    // The first matching pattern wins, so one sentence stands for several issues: `walls.3.height:
    // …` gives the height rule. Unmatched issues are shown as described.
    return PLAIN_SENTENCES.find(([issue]) => issue.test(issues))?.[1] ?? issues;
  }
  // Anything can be thrown, and what is not an `Error` may have no message.
  return failure instanceof Error ? failure.message : 'Unable to place object';
}
