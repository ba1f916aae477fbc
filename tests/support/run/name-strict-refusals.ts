import { afterAll, afterEach, expect } from 'vitest';
import { strictRefusals } from '#tests/support/strict-answers.ts';

// A page that lacks such an answer just shows less, and the journey waits in vain for a row.
afterEach(({ task }) => {
  if (task.result?.state !== 'fail') return;
  expect([...strictRefusals], 'refused, as by any service but ours').toEqual([]);
});
afterAll(() => strictRefusals.clear());
