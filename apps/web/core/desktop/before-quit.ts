const LONGEST_WAIT_MS = 1500;

const closers = new Set<() => unknown>();

/**
 * For whoever has something to end in good order: `close` runs before the application quits, so
 * that others see the person leave and a draft is saved. Gives the function that withdraws it.
 */
export function closeBeforeQuit(close: () => unknown): () => void {
  closers.add(close);
  return () => closers.delete(close);
}

/** Never rejects and never takes long: nothing here may keep the application from quitting. */
export async function closeMeetingMedia(): Promise<void> {
  const closing = Promise.allSettled([...closers].map(async (close) => close()));
  await Promise.race([closing, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}
