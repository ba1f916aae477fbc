import { Latest } from './latest.ts';

interface PollOptions {
  everyMs: number;
  /** Window events that ask for a run at once, such as "focus". */
  alsoOn?: readonly string[];
}

/**
 * Runs `task` now, at an interval and on the given events, until the returned function is called.
 * The task handles its own failures; its signal tells when a newer run or the end overtook it.
 */
export function poll(task: (signal: AbortSignal) => void, { everyMs, alsoOn = [] }: PollOptions) {
  const latest = new Latest();
  const run = () => task(latest.begin());
  const timer = setInterval(run, everyMs);
  for (const event of alsoOn) window.addEventListener(event, run);
  run();
  return () => {
    clearInterval(timer);
    for (const event of alsoOn) window.removeEventListener(event, run);
    latest.cancel();
  };
}
