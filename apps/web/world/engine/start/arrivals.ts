import { worldText } from '#world/vocabulary/world-texts.ts';

const LONGEST_SILENCE_S = 120;

/**
 * The work's answer, unless nothing of the office arrives any more. On a slow line it may take as
 * long as it likes, and without a graphics card the shaders need most of the limit.
 */
export async function unlessStalled<Answer>(work: Promise<Answer>): Promise<Answer> {
  let silentSeconds = 0;
  const arrivals = new PerformanceObserver((list) => {
    // The page goes on asking the service for other things.
    if (list.getEntries().some(({ name }) => !name.includes('/api/'))) silentSeconds = 0;
  });
  arrivals.observe({ type: 'resource' });
  let clock: ReturnType<typeof setInterval> | undefined;
  const silence = new Promise<never>((_, reject) => {
    // Counted, not measured: a tab in the background, or a laptop that slept, has hardly waited.
    clock = setInterval(() => {
      silentSeconds += 1;
      if (silentSeconds > LONGEST_SILENCE_S) reject(new Error(worldText('officeTooSlow')));
    }, 1000);
  });
  try {
    return await Promise.race([work, silence]);
  } finally {
    clearInterval(clock);
    arrivals.disconnect();
  }
}
