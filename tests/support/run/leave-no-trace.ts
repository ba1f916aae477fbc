import { beforeEach, onTestFinished, vi } from 'vitest';

// Files share a process, so what a test put in place of something goes with it: after all that the
// test does itself at its end, and timers last, since it may have replaced one of the false ones.
beforeEach(() => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });
});
