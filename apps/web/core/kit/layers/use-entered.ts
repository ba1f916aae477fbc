import { type RefObject, useEffect, useRef } from 'react';

/** What is soon typed again, such as a search or a password, and text that outlasts the layer. */
const GOES_FREELY = '[type="search"], [type="password"], [role="combobox"], [data-outlasts-layer]';
/** Sent with their form. Outside of one, they act at once. */
const CHOICES = 'form :is(select, [type="checkbox"], [type="radio"], [type="date"], [type="time"])';

/**
 * Gives the question whether something typed or chosen in a layer would go with it. Beside a record
 * forms come and go, and one that is gone was sent or given up. Elsewhere a field is gone because
 * its step is done, and what was entered there is needed until nothing is left to send.
 */
export function useEntered(panel: RefObject<HTMLElement | null>, showsRecord: boolean) {
  const entered = useRef(new Set<HTMLElement>());
  const heldBefore = useRef(new WeakMap<EventTarget, string>());

  useEffect(() => {
    const layer = panel.current;
    const remember = (field: EventTarget | null) => {
      if (!(field instanceof HTMLElement) || heldBefore.current.has(field)) return;
      heldBefore.current.set(field, contentOf(field));
    };
    const onFocus = ({ target }: Event) => remember(target);
    const onInput = (event: Event) => {
      const { target: field } = event;
      if (!(field instanceof HTMLElement) || field.matches(GOES_FREELY)) return;
      // Choices give a plain event.
      const counts = event instanceof InputEvent || (!showsRecord && field.matches(CHOICES));
      if (counts) entered.current.add(field);
    };
    remember(document.activeElement);
    // Not React's events, which would also bring what is typed in a dialog over this one.
    layer?.addEventListener('focusin', onFocus);
    layer?.addEventListener('input', onInput);
    return () => {
      layer?.removeEventListener('focusin', onFocus);
      layer?.removeEventListener('input', onInput);
    };
  }, [panel, showsRecord]);

  return () => {
    const isToBeSent = !showsRecord && Boolean(panel.current?.querySelector('form'));
    return [...entered.current].some(
      (field) =>
        (field.isConnected || isToBeSent) && isChanged(field, heldBefore.current.get(field)),
    );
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
