/** Lets the page draw and answer input before the work goes on. */
export function yieldToPage(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 0));
}

/**
 * To be awaited between pieces of work. The work goes on for as long as the page's last turn took:
 * where frames are slow, a turn after every piece would stretch a floor's furniture over minutes.
 */
export function shareTimeWithPage(): () => Promise<void> {
  let worksUntil = 0;
  return async () => {
    const pausedAt = performance.now();
    if (pausedAt < worksUntil) return;
    await yieldToPage();
    const resumedAt = performance.now();
    worksUntil = resumedAt + (resumedAt - pausedAt);
  };
}
