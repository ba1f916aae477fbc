let opened: Element | null = null;
let held: { row: Element; top: number } | null = null;

/**
 * For whoever is about to change the width of the page: its rows and tools wrap anew, and the row
 * that was pressed stays under the pointer all the same.
 */
export function holdOpenedRow(): void {
  const page = document.querySelector<HTMLElement>('.app-content');
  if (!page || held) return;
  opened = page.querySelector('[aria-current="true"]') ?? opened;
  if (!opened?.isConnected) {
    page.style.removeProperty('padding-block-end');
    return;
  }
  held = { row: opened, top: opened.getBoundingClientRect().top };
  // From one record to the next, the width changes twice before anything is drawn.
  queueMicrotask(() => {
    if (held) scrollBack(page, held);
    held = null;
  });
}

/** Beside a panel, a short list gets room below it, or there would be nothing to scroll. */
function scrollBack(page: HTMLElement, { row, top }: { row: Element; top: number }): void {
  page.style.removeProperty('padding-block-end');
  const moved = row.getBoundingClientRect().top - top;
  if (Math.abs(moved) < 1) return;
  const end = page.lastElementChild?.getBoundingClientRect().bottom ?? 0;
  const room = Math.ceil(page.getBoundingClientRect().bottom - (end - moved));
  const isBeside = 'taskPanel' in document.documentElement.dataset;
  if (isBeside && moved > 0 && room > 0) page.style.paddingBlockEnd = `${room}px`;
  page.scrollTop += moved;
}
