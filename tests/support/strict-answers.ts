import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Language } from '#contracts/language.ts';
import { DATA_DIRECTORY } from '#scripts/settings.ts';
import type { Border } from '#service/frame/route.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type Strictness, strictBorder } from '#service/testing/strict/strict-border.ts';

/** Read from the contracts once for all journeys. */
export const ANSWER_SHAPES_FILE = join(DATA_DIRECTORY, 'answer-shapes.json');

/** For all journeys, whatever they choose by themselves. */
export const STRICTNESS = process.env.VELKARI_STRICT as Strictness | undefined;

/** A company's pages stand below its id where the service may leave out the word for its address. */
export const addressIn = (path: string, strictness = STRICTNESS) =>
  strictness === 'bare' || strictness === 'nulls'
    ? path.replace(/^\/app\/sample(?![\w-])/, `/app/${SAMPLE_COMPANY_ID}`)
    : path;

/** Pages have a sentence of their own for a refusal only while the service names its code. */
export const refusalText = (sentence: string, language: Language = 'en') =>
  STRICTNESS ? { en: 'Something went wrong', ar: 'حدث خطأ' }[language] : sentence;

/** What strict services withheld and refused. The page may do without it; a journey may not. */
export const strictNotes = new Set<string>();

export async function borderFor(strictness: Strictness): Promise<Border> {
  const border = strictBorder(JSON.parse(await readFile(ANSWER_SHAPES_FILE, 'utf8')), strictness);
  strictNotes.add(`A "${strictness}" service knows nothing that is marked @ours.`);
  return {
    ...border,
    take(...call) {
      try {
        return border.take(...call);
      } catch (refusal) {
        strictNotes.add(String(refusal));
        throw refusal;
      }
    },
  };
}
