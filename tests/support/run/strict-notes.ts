import { afterAll, afterEach } from 'vitest';
import { strictNotes } from '#tests/support/strict-answers.ts';

// A page that lacks an answer just shows less, and the journey waits in vain for a row.
afterEach(({ task }) => {
  if (task.result?.state !== 'fail' || strictNotes.size === 0) return;
  throw new Error([...strictNotes].join('\n'));
});
afterAll(() => strictNotes.clear());
