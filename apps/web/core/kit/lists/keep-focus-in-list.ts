import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';

const STOPS = 'button:enabled, a[href], input:enabled, select:enabled, [tabindex="0"]';

/**
 * A list's `ref`. When the row that has the focus goes, its neighbour takes it, on the same control
 * if it has that too: whoever archives one mail after the other stays on "Archive".
 */
export function keepFocusInList(list: HTMLElement | null): (() => void) | undefined {
  if (!list) return;
  const shown = new AbortController();
  const { signal } = shown;
  let focused: { row: Element | undefined; label: string | null; look: string } | null = null;

  function remember({ target }: FocusEvent) {
    if (!(list && target instanceof Element)) return;
    const row = [...list.children].find((child) => child.contains(target));
    focused = { row, label: target.ariaLabel, look: target.className };
  }
  // Whoever presses beside the list has left it, though nothing else may have the focus.
  function forget() {
    focused = null;
  }
  // A key held a moment too long must not go on to the neighbours.
  function pressOnce(event: KeyboardEvent) {
    const isOnButton = event.target instanceof HTMLButtonElement;
    if (event.repeat && event.key === 'Enter' && isOnButton) event.preventDefault();
  }
  list.addEventListener('focusin', remember, { signal });
  list.addEventListener('keydown', pressOnce, { signal });
  document.addEventListener('pointerdown', forget, { signal, capture: true });

  const observer = new MutationObserver((changes) => {
    const { row, label, look } = focused ?? {};
    if (!row || row.isConnected || !isFocusLost()) return;
    const removal = changes.find(({ removedNodes }) => [...removedNodes].includes(row));
    const stops = removal ? stopsBeside(removal) : [];
    // A title bears its own row's name: its neighbour is known by its look.
    const same = stops.find(({ ariaLabel, className }) =>
      label ? ariaLabel === label : look && !ariaLabel && className === look,
    );
    const next = same ?? stops[0];
    if (next) next.focus({ preventScroll: true });
    else focusHeading(placeOf(list));
  });
  observer.observe(list, { childList: true });
  signal.addEventListener('abort', () => observer.disconnect());
  return () => {
    shown.abort();
    // Another view takes the list's place, and its focus.
    const place = list.contains(document.activeElement) && placeOf(list);
    const rescue = () => place && isFocusLost() && focusHeading(place);
    // A list around this one, whose row it was, comes first.
    queueMicrotask(() => queueMicrotask(rescue));
  };
}

function placeOf(list: HTMLElement): Element | null {
  return list.closest('[aria-modal="true"], main');
}

/** Those of the next row, or else of the one before. Headings between the rows have none. */
function stopsBeside({ nextSibling, previousSibling }: MutationRecord): HTMLElement[] {
  for (let row = nextSibling; row; row = row.nextSibling) {
    if (stopsOf(row).length > 0) return stopsOf(row);
  }
  for (let row = previousSibling; row; row = row.previousSibling) {
    if (stopsOf(row).length > 0) return stopsOf(row);
  }
  return [];
}

function stopsOf(row: Node): HTMLElement[] {
  if (!(row instanceof HTMLElement)) return [];
  const stops = [row, ...row.querySelectorAll<HTMLElement>(STOPS)];
  return stops.filter((stop) => stop.matches(STOPS) && stop.checkVisibility());
}
