import { writeFile } from 'node:fs/promises';
import { buildWeb } from '#scripts/build-web.ts';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import { readAnswerShapes } from '#service/testing/strict/answer-shapes.ts';
import { ANSWER_SHAPES_FILE } from '#tests/support/strict-answers.ts';

/** Journeys run side by side; building first keeps them from building over each other. */
export async function setup(): Promise<void> {
  process.env.VELKARI_BUILT_WEB = await buildWeb();
  await writeFile(ANSWER_SHAPES_FILE, JSON.stringify(readAnswerShapes(PROJECT_ROOT)));
}
