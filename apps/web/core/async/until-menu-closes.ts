import { pause } from './pause.ts';

const LOOK_AGAIN_MS = 100;

/** The row whose menu is open may not go, nor its neighbours take its place. */
export async function untilMenuCloses(signal: AbortSignal): Promise<void> {
  while (!signal.aborted && document.querySelector('[role="menu"]'))
    await pause(LOOK_AGAIN_MS, signal);
}
