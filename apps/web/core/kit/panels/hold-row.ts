let opened: Element | null = null;
let held: { row: Element; top: number } | null = null;

/**
 * For whoever is about to change the width of the page: its rows and tools wrap anew, and the row
 * that was pressed stays under the pointer all the same.
 */
export function holdOpenedRow(): void {
  const page = document.querySelector('.app-content');
  opened = page?.querySelector('[aria-current="true"]') ?? opened;
  if (!page || held || !opened?.isConnected) return;
  held = { row: opened, top: opened.getBoundingClientRect().top };
  // From one record to the next, the width changes twice before anything is drawn.
  queueMicrotask(() => {
    if (held) page.scrollTop += held.row.getBoundingClientRect().top - held.top;
    held = null;
  });
}
