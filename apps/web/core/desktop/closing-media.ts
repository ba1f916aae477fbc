const LONGEST_WAIT_MS = 1500;

const closers = new Set<() => unknown>();

/**
 * For whoever holds a meeting or proximity voice open: `close` runs before the application quits,
 * so that the others see the person leave. Gives the function that withdraws it.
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
