import {
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';

const FOCUSABLE = 'button:not(:disabled), input:not(:disabled), select, textarea, [tabindex="0"]';
/** Where somebody starts in a dialog that asks for something; a drawer shows what is there already. */
const FIRST_FIELD =
  '.app-dialog-body :is(input:not([type="file"], [type="radio"]:not(:checked)), select, textarea):enabled';
/** Everything that Tab really stops at: a link after the last button must stay within reach. */
const TAB_STOPS = `:is(${FOCUSABLE}, a[href], summary, [contenteditable="true"]):not(:disabled, [tabindex="-1"])`;
/** A call or the end of a session: they lie over every layer, and Tab goes from one to the other. */
const OVER_LAYERS = '.app-call-banner, .meeting-pill, .app-interruption';

const traps = new Set<HTMLElement>();

/** Takes the focus into a layer, keeps Tab inside it, and gives the focus back when it goes away. */
export function useFocusTrap(container: RefObject<HTMLElement | null>, isActive = true): void {
  // A field with `autoFocus` takes the focus before any effect could see where it was.
  const [focusedBeforeDrawing] = useState(() => document.activeElement);
  // A layer that only stops being modal is still there, and keeps the focus.
  const isStillModal = useEffectEvent(() => isActive);

  useEffect(() => {
    const layer = container.current;
    if (!layer || !isActive) return;
    const hasFocus = layer.contains(document.activeElement);
    const opener = hasFocus ? focusedBeforeDrawing : document.activeElement;
    if (!hasFocus && !isCovered(layer)) takeFocus(layer);

    let lastFocused: EventTarget | null = null;
    const onFocus = ({ target }: FocusEvent) => {
      lastFocused = target;
    };
    layer.addEventListener('focusin', onFocus);
    // On the document: once the focused button has vanished, keys no longer pass the layer.
    const onKeyDown = (event: KeyboardEvent) => wrapTab(event, layer, lastFocused);
    document.addEventListener('keydown', onKeyDown);
    traps.add(layer);
    return () => {
      traps.delete(layer);
      layer.removeEventListener('focusin', onFocus);
      document.removeEventListener('keydown', onKeyDown);
      if (isStillModal()) returnFocus(opener);
    };
  }, [container, focusedBeforeDrawing, isActive]);
}

/** What opened a layer may be gone with its row, or with its page. */
export function returnFocus(opener: Element | null): void {
  if (opener?.isConnected && opener !== document.body) focusOnceEnabled(opener as HTMLElement);
  else if (isFocusLost()) focusHeading([...traps].at(-1) ?? document.querySelector('main'));
}

/** What was confirmed in a dialog may still be under way, and hold the control that asked. */
function focusOnceEnabled(opener: HTMLElement): void {
  opener.focus({ preventScroll: true });
  if (!opener.matches(':disabled')) return;
  const observer = new MutationObserver(() => {
    observer.disconnect();
    if (isFocusLost()) opener.focus({ preventScroll: true });
  });
  observer.observe(opener, { attributeFilter: ['disabled'] });
}

/**
 * For a window that holds no Tab: when it closes under somebody's hands, its opener has the focus.
 * What also goes by itself names its `part`, and only gives back a focus that was in there.
 */
export function useFocusReturn(part?: RefObject<HTMLElement | null>): void {
  const [opener] = useState(() => document.activeElement);
  const isOurs = useRef(true);
  useLayoutEffect(() => {
    const element = part?.current;
    // Only until the part has left the page can one see what was focused in it.
    return () => {
      isOurs.current = !element || element.contains(document.activeElement);
    };
  }, [part]);
  useEffect(
    () => () => {
      // A row that goes at the same time hands the focus to its neighbour first.
      queueMicrotask(() => {
        const { activeElement, body } = document;
        if (isOurs.current && activeElement === body) returnFocus(opener === body ? null : opener);
      });
    },
    [opener],
  );
}

/** For a part that opens far from its button: it takes the focus, and gives it back. */
export function useFocusOnOpening(part: RefObject<HTMLElement | null>): void {
  useFocusReturn();
  useEffect(() => {
    // A field in it may have it already.
    const isInside = part.current?.contains(document.activeElement);
    if (!isInside) part.current?.focus({ preventScroll: true });
  }, [part]);
}

/** Itself while its content is still on its way: Tab would go on in the layer beneath. */
function takeFocus(layer: HTMLElement): void {
  const first = firstToFocus(layer);
  if (!first) layer.tabIndex = -1;
  (first ?? layer).focus({ preventScroll: true });
}

function firstToFocus(layer: HTMLElement): HTMLElement | undefined {
  return ['[data-autofocus]', FIRST_FIELD, '.app-dialog-body [aria-pressed="true"]', FOCUSABLE]
    .map((wanted) => layer.querySelector<HTMLElement>(wanted))
    .find((found) => found !== null);
}

function isCovered(layer: HTMLElement): boolean {
  return [...traps].some((other) => comesBefore(layer, other));
}

function comesBefore(one: Node, other: Node): boolean {
  return (one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;
}

function wrapTab(event: KeyboardEvent, layer: HTMLElement, lastFocused: EventTarget | null): void {
  if (event.key !== 'Tab' || event.defaultPrevented) return;
  const active = document.activeElement ?? document.body;
  const isLost = active === document.body;
  // A button that was disabled by its press still marks the place.
  const isPlaceKnown = isLost && lastFocused instanceof Node && lastFocused.isConnected;
  const focused = isPlaceKnown ? lastFocused : active;
  const notices = [...document.querySelectorAll<HTMLElement>(OVER_LAYERS)];
  const isAtNotice = notices.some((notice) => notice.contains(focused));
  if (isLost || isAtNotice ? isCovered(layer) : !layer.contains(focused)) return;

  const [inLayer, inNotices] = [tabStopsIn(layer), notices.flatMap(tabStopsIn)];
  const [stops, others] = isAtNotice ? [inNotices, inLayer] : [inLayer, inNotices];
  const ahead = stops.filter((stop) =>
    event.shiftKey ? comesBefore(stop, focused) : comesBefore(focused, stop),
  );
  // Between two notices lies the rest of the page.
  const isPlain = !isLost && !isAtNotice;
  if (isPlain && ahead.length > 0) return;
  event.preventDefault();
  const next = [ahead, others, stops].find((part) => part.length > 0);
  next?.at(event.shiftKey ? -1 : 0)?.focus();
}

export function tabStopsIn(part: HTMLElement | null): HTMLElement[] {
  const stops = part?.querySelectorAll<HTMLElement>(TAB_STOPS) ?? [];
  return [...stops].filter((stop) => stop.checkVisibility());
}
