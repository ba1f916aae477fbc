const CONTROLS =
  'a[href], button, input, select, textarea, summary, [role="button"], [role="option"]';

/** For keys, and for fingers where the browser doesn't count their taps as it does clicks. */
const SOON_MS = 500;
const NEAR_PX = 24;
/** A reload may take some seconds. After more of them, whoever presses has seen what it has brought. */
const UNREAD_MS = 10_000;
/** A press there only goes on writing or choosing. */
const FIELDS = 'textarea, select, input:not([type="checkbox"], [type="radio"])';

/** Beside all controls, the layer of the page that was hit. */
interface Press {
  place: Element | null;
  name: string | null;
  /** Whether a toggle is on. */
  state: string | null;
}

let inDoubtSince = -UNREAD_MS;

/**
 * The latest press may have done what it was for, though its answer was lost. Whoever presses again
 * means the same, and not what the reload has brought there: the first such press does nothing.
 */
export function expectAnotherTry(): void {
  inDoubtSince = performance.now();
}

/**
 * The second press of a double click, or of a key that is held, counts only for the same control with
 * the same name. What the first has brought there, the next person's "Approve" or "Resume" in the
 * place of "Pause", nobody has read yet. Holds until the returned remover is called.
 */
export function guardSecondPresses(page: Document): () => void {
  let first: Press | null = null;
  /** Enter in a field presses its form's button, which may have been drawn anew since. */
  let sentFrom: Element | null = null;
  let latest: MouseEvent | null = null;
  let isHeld = false;

  function guard(event: MouseEvent) {
    if (!event.isTrusted) return;
    const press = pressOf(event);
    const isByKey = event.detail === 0;
    const field =
      isByKey && document.activeElement?.matches(FIELDS) ? document.activeElement : null;
    const isSecond =
      event.detail > 1 || (isByKey && isHeld) || (latest !== null && isSoonAfter(latest, event));
    const isOther = first && (press.place !== first.place || press.name !== first.name);
    const isAnotherTry =
      event.timeStamp - inDoubtSince < UNREAD_MS &&
      (!field || field !== sentFrom) &&
      first &&
      latest &&
      (isByKey || (isNear(latest, event) && hasChanged(first, latest)));
    const isUnread = isOther || press.state !== first?.state;
    if ((isSecond && isOther) || (isAnotherTry && isUnread && !press.place?.matches(FIELDS))) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    if (event.type !== 'click') return;
    inDoubtSince = -UNREAD_MS;
    latest = event;
    sentFrom = field;
    if (!isSecond) first = press;
  }
  // Whoever goes on to another control by keys, or writes before pressing again, means it.
  function followKeys({ key, repeat }: KeyboardEvent) {
    isHeld = key === 'Enter' && repeat;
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
  if (isCounted || later.timeStamp - earlier.timeStamp > SOON_MS) return false;
  return isNear(earlier, later);
}

function isNear(earlier: MouseEvent, later: MouseEvent): boolean {
  return Math.hypot(later.clientX - earlier.clientX, later.clientY - earlier.clientY) < NEAR_PX;
}

/** A neighbour that lies as close to the place may be pressed as long as nothing has moved there. */
function hasChanged({ place, name, state }: Press, { clientX, clientY }: MouseEvent): boolean {
  const now = pressOn(document.elementFromPoint(clientX, clientY));
  return now.place !== place || now.name !== name || now.state !== state;
}

function pressOf({ target }: Event): Press {
  return pressOn(target instanceof Element ? target : null);
}

function pressOn(hit: Element | null): Press {
  const control = hit?.closest(CONTROLS) ?? hit?.closest('label')?.control;
  if (!control) return { place: hit?.closest('body > *') ?? null, name: null, state: null };
  const label = control instanceof HTMLInputElement ? control.labels?.[0] : null;
  return {
    place: control,
    name: control.ariaLabel ?? (label ?? control).textContent,
    state: control.ariaPressed ?? control.ariaChecked,
  };
}
