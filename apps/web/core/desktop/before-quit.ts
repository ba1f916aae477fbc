import { createStore } from 'zustand/vanilla';
import { isAnythingUnsaved } from '#core/browser/unsaved.ts';

const LONGEST_WAIT_MS = 1500;

export interface Ending {
  /** What the person is told of: all that would go with the application. */
  losesMeeting: boolean;
  losesText: boolean;
  isUpdate: boolean;
  /** Quits, or restarts to update. */
  end(): unknown;
}

/** The end of the application that waits for the person's word. */
export const endingStore = createStore<{ asked: Ending | null }>(() => ({ asked: null }));

const closers = new Set<() => unknown>();

/**
 * For whoever has something to end in good order: `close` runs before the application quits, so
 * that others see the person leave and a draft is saved. Gives the function that withdraws it.
 */
export function closeBeforeQuit(close: () => unknown): () => void {
  closers.add(close);
  return () => closers.delete(close);
}

/** Ends the application in good order, or asks first, and then answers true. */
export function endOrAsk(
  end: Ending['end'],
  { losesMeeting = false, isUpdate = false } = {},
): boolean {
  const losesText = isAnythingUnsaved();
  const mustAsk = losesMeeting || losesText;
  if (mustAsk) endingStore.setState({ asked: { losesMeeting, losesText, isUpdate, end } });
  else void endInOrder(end);
  return mustAsk;
}

export async function endInOrder(end: Ending['end']): Promise<void> {
  endingStore.setState({ asked: null });
  await closeMeetingMedia();
  await end();
}

/** Never rejects and never takes long: nothing here may keep the application from quitting. */
export async function closeMeetingMedia(): Promise<void> {
  const closing = Promise.allSettled([...closers].map(async (close) => close()));
  await Promise.race([closing, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}
