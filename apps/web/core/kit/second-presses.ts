const CONTROLS =
  'a[href], button, input, select, textarea, summary, [role="button"], [role="option"]';

/** For keys, and for fingers where the browser doesn't count their taps as it does clicks. */
const SOON_MS = 500;
const NEAR_PX = 24;
/** After a lost answer, until whoever presses has seen what a reload has brought there. */
const UNREAD_MS = 10_000;

/** Beside all controls, the layer of the page that was hit. */
interface Press {
  place: Element | null;
  name: string | null;
}

let inDoubtSince = -UNREAD_MS;

/**
 * The latest press may have done what it was for, though its answer was lost. Whoever presses there
 * again means the same: the next press, too, counts as the second of a double click.
 */
export function expectAnotherTry(): void {
  inDoubtSince = performance.now();
}

/**
 * The second press of a double click, or of a key that is held, counts only for the same control with
 * the same name. What the first has brought there, the next person's "Approve" or "Resume" in the
 * place of "Pause", nobody has read yet. A form is sent once by a double click, also where it stays.
 * Holds until the returned remover is called.
 */
export function guardSecondPresses(page: Document): () => void {
  let first: Press | null = null;
  let latest: MouseEvent | null = null;
  /** Enter sends what an arrow or Space has just chosen: two keys make no double press. */
  let latestKey = '';
  let key = '';
  let isHeld = false;

  function guard(event: MouseEvent) {
    if (!event.isTrusted) return;
    const press = pressOf(event);
    const isByKey = event.detail === 0;
    const isSecond =
      event.detail > 1 ||
      (isByKey && isHeld) ||
      (latest !== null && key === latestKey && isSoonAfter(latest, event));
    const isSame = press.place === first?.place && press.name === first?.name;
    const isSentTwice = event.detail > 1 && press.place?.matches('[type="submit"]');
    if (isSecond && first && (!isSame || isSentTwice)) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    if (event.type !== 'click') return;
    latest = event;
    latestKey = key;
    inDoubtSince = -UNREAD_MS;
    if (!isSecond) first = press;
  }
  // Whoever goes on to another control by keys, or writes before pressing again, means it.
  function followKeys(event: KeyboardEvent) {
    key = event.key;
    isHeld = key === 'Enter' && event.repeat;
    if (key !== 'Enter' && key !== ' ') latest = null;
  }
  function followText(event: Event) {
    // A box that was ticked tells so by an event of the same name.
    if (event instanceof InputEvent) latest = null;
  }

  const guarding = new AbortController();
  const options = { capture: true, signal: guarding.signal };
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    page.addEventListener(type, guard, options);
  }
  page.addEventListener('keydown', followKeys, options);
  page.addEventListener('input', followText, options);
  return () => guarding.abort();
}

function isSoonAfter(earlier: MouseEvent, later: MouseEvent): boolean {
  const isCounted = !(later instanceof PointerEvent) || later.pointerType === 'mouse';
  const isSoon = !isCounted && later.timeStamp - earlier.timeStamp <= SOON_MS;
  const isAnotherTry = later.detail > 0 && later.timeStamp - inDoubtSince < UNREAD_MS;
  if (!isSoon && !isAnotherTry) return false;
  return Math.hypot(later.clientX - earlier.clientX, later.clientY - earlier.clientY) < NEAR_PX;
}

function pressOf({ target }: Event): Press {
  const hit = target instanceof Element ? target : null;
  const control = hit?.closest(CONTROLS) ?? hit?.closest('label')?.control;
  if (!control) return { place: hit?.closest('body > *') ?? null, name: null };
  const label = control instanceof HTMLInputElement ? control.labels?.[0] : null;
  return { place: control, name: control.ariaLabel ?? (label ?? control).textContent };
}
