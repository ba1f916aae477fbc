import { logger } from '#core/kit/logger.ts';

/** Its followers hold it together. A meeting takes it from them for as long as it goes on. */
const LOCK = 'velkari.meeting';

/** Tells all tabs of a meeting, until the signal. A tab that is closed ends it by itself. */
export async function announceMeeting(signal: AbortSignal): Promise<void> {
  try {
    await navigator.locks.request(LOCK, { steal: true }, () => endOf(signal));
  } catch (failure) {
    logger.debug('Other tabs no longer know of the meeting', failure);
  }
}

/**
 * Tells when a meeting begins in any tab of this browser, and when none goes on. Of one that has
 * begun before, it tells only with `alsoCurrent`.
 */
export async function followMeetings(
  signal: AbortSignal,
  changed: (isInMeeting: boolean) => void,
  { alsoCurrent = false } = {},
): Promise<void> {
  const hold = (lock: Lock | null) => {
    changed(!lock);
    return lock ? endOf(signal) : void followMeetings(signal, changed);
  };
  try {
    await navigator.locks.request(LOCK, { mode: 'shared', ifAvailable: alsoCurrent }, hold);
  } catch (failure) {
    // Any other failure would come again at once.
    if ((failure as Error).name !== 'AbortError') return;
    changed(true);
    void followMeetings(signal, changed);
  }
}

async function endOf(signal: AbortSignal): Promise<void> {
  if (signal.aborted) return;
  await new Promise((resolve) => signal.addEventListener('abort', resolve));
}
