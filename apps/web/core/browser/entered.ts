/** What is soon typed again, such as a search or a password. */
const GOES_FREELY = '[type="search"], [type="password"], [role="combobox"]';
/** Sent with their form. Outside of one, they act at once. */
const CHOICES = 'form :is(select, [type="checkbox"], [type="radio"], [type="date"], [type="time"])';

/** Remembers which fields below `place` hold something that somebody typed, and chose if `withChoices`. */
export function followEntered(place: Node, withChoices: boolean) {
  const entered = new Set<HTMLElement>();
  const heldBefore = new WeakMap<EventTarget, string>();
  const remember = (field: EventTarget | null) => {
    if (!(field instanceof HTMLElement) || heldBefore.has(field)) return;
    heldBefore.set(field, contentOf(field));
  };
  const onFocus = ({ target }: Event) => remember(target);
  const onInput = (event: Event) => {
    const { target: field } = event;
    if (!(field instanceof HTMLElement) || field.matches(GOES_FREELY)) return;
    // Choices give a plain event.
    const counts = event instanceof InputEvent || (withChoices && field.matches(CHOICES));
    if (counts) entered.add(field);
  };
  remember(document.activeElement);
  // Not React's events, which would also bring what is typed in a dialog over this one.
  place.addEventListener('focusin', onFocus);
  place.addEventListener('input', onInput);
  return {
    all: entered,
    changed: () => [...entered].filter((field) => isChanged(field, heldBefore.get(field))),
    letGo(field: HTMLElement) {
      entered.delete(field);
      heldBefore.set(field, contentOf(field));
    },
    stop() {
      place.removeEventListener('focusin', onFocus);
      place.removeEventListener('input', onInput);
    },
  };
}

function isChanged(field: HTMLElement, before = ''): boolean {
  const isTick = field.matches('[type="checkbox"], [type="radio"]');
  if (isTick && field instanceof HTMLInputElement) return field.checked !== field.defaultChecked;
  return contentOf(field) !== before;
}

/** A signature, for one, is written in an element that is no input. */
function contentOf(field: HTMLElement): string {
  const hasValue =
    field instanceof HTMLInputElement ||
    field instanceof HTMLTextAreaElement ||
    field instanceof HTMLSelectElement;
  return hasValue ? field.value : (field.textContent ?? '');
}

let onPage: ReturnType<typeof followEntered> | undefined;

/** Before anything can be typed on it. */
export function followPage(): void {
  onPage ??= followEntered(document, true);
}

/** Then nothing that comes from elsewhere may take a form away. */
export function isSomethingEntered(): boolean {
  return onPage?.changed().some((field) => field.isConnected) ?? false;
}

/** What was in a form that has just been sent is safe, though it may still stand there. */
export function letGoOfSent(): void {
  for (const field of onPage?.all ?? []) {
    if (!field.isConnected || field.closest('form[aria-busy="true"]')) onPage?.letGo(field);
  }
}
