/** What is soon typed again, such as a search, a filter or a password. */
const GOES_FREELY = 'search *, [type="search"], [type="password"], [role="combobox"]';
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
      if (isTick(field)) settleTick(field);
    },
    stop() {
      place.removeEventListener('focusin', onFocus);
      place.removeEventListener('input', onInput);
    },
  };
}

function isTick(field: HTMLElement): field is HTMLInputElement {
  return field.matches('[type="checkbox"], [type="radio"]');
}

/** A tick is compared with how it was drawn. Choosing one of a group has changed another, too. */
function settleTick(tick: HTMLInputElement): void {
  for (const one of tick.name ? document.getElementsByName(tick.name) : [tick]) {
    if (isTick(one)) one.defaultChecked = one.checked;
  }
}

function isChanged(field: HTMLElement, before = ''): boolean {
  if (isTick(field)) return field.checked !== field.defaultChecked;
  return contentOf(field) !== before;
}

/** A signature, for one, is written in an element that is no input. */
function contentOf(field: HTMLElement): string {
  if (isTick(field)) return `${field.checked}`;
  const hasValue =
    field instanceof HTMLInputElement ||
    field instanceof HTMLTextAreaElement ||
    field instanceof HTMLSelectElement;
  return hasValue ? field.value : (field.textContent ?? '');
}

/** A chat beside the page holds no part of it: its text is kept, and there again wherever the chat is. */
const BESIDE_PAGE = '[data-outlasts-page]';
const BEING_SENT = ':is(form, fieldset, textarea)[aria-busy="true"]';

let onPage: ReturnType<typeof followEntered> | undefined;
/** What fields held when their form was submitted, until it has been saved or refused. */
const submitted = new Map<HTMLElement, string>();

/** Before anything can be typed on it. */
export function followPage(): void {
  if (onPage) return;
  onPage = followEntered(document, true);
  document.addEventListener('submit', noteSubmitted, true);
  // What is gone would stay in memory for as long as somebody only chats.
  document.addEventListener('focusin', () => letGoOf((field) => !field.isConnected));
}

function noteSubmitted({ target: form }: Event): void {
  for (const field of onPage?.all ?? []) {
    if (form instanceof Node && form.contains(field)) submitted.set(field, contentOf(field));
  }
}

function letGoOf(isSafe: (field: HTMLElement) => unknown): void {
  for (const field of onPage?.all ?? []) if (isSafe(field)) onPage?.letGo(field);
}

/** Then nothing that comes from elsewhere may take a form away. An emptied field has nothing to lose. */
export function isSomethingEntered(): boolean {
  const fields = onPage?.changed() ?? [];
  return fields.some(
    (field) => field.isConnected && contentOf(field).trim() !== '' && !field.matches(BESIDE_PAGE),
  );
}

/** What was in a form that has just been saved is safe, though it may still stand there. */
export function settleSent(isSaved: boolean): void {
  if (isSaved) {
    letGoOf((field) => field.closest(BEING_SENT) || submitted.get(field) === contentOf(field));
  }
  submitted.clear();
}
