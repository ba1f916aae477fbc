const OPEN_ROW = '.mb-row-open[aria-current]';

/** The row of the mail that is being read, where the list stands beside it. */
export function focusOpenRow(): void {
  document.querySelector<HTMLElement>(OPEN_ROW)?.focus({ preventScroll: true });
}

export function isOnOpenRow(): boolean {
  return !!document.activeElement?.matches(OPEN_ROW);
}
