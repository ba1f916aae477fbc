import {
  type ComponentProps,
  type MouseEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react';
import { createPortal } from 'react-dom';
import { useEscape } from './use-escape.ts';
import { useFocusRescue } from './use-focus-rescue.ts';
import { useFocusTrap } from './use-focus-trap.ts';
import './modal-layer.css';

interface ModalLayerProps extends Omit<ComponentProps<'section'>, 'ref'> {
  onClose(): void;
  backdropClassName: string;
  showsRecord?: boolean;
}

/**
 * What all dialogs and drawers share: drawn into the body over a backdrop, holding the focus, closed
 * by Escape and, while nothing is typed in them, by a press on the backdrop or the browser's "Back".
 * The other props go to the panel.
 */
export function ModalLayer(props: ModalLayerProps) {
  const { onClose, backdropClassName, showsRecord = false, ...panelProps } = props;
  const panel = useRef<HTMLElement>(null);
  useFocusTrap(panel);
  useFocusRescue(panel);
  useEscape(onClose, 'modal');
  const holdsText = useTypedText(panel, showsRecord);
  const onPressBeside = onBarePress(() => holdsText() || onClose());

  // What a record's form holds may be saved already; such forms ask themselves.
  const keepText = useEffectEvent((event: Event) => {
    if (!showsRecord && holdsText()) event.preventDefault();
  });
  useEffect(() => {
    const ask = (event: Event) => keepText(event);
    // The browser's own "Back" would take the dialog away with its page.
    const stay = (event: NavigateEvent) => {
      if (event.navigationType === 'traverse' && event.userInitiated) keepText(event);
    };
    window.addEventListener('beforeunload', ask);
    window.navigation?.addEventListener('navigate', stay);
    return () => {
      window.removeEventListener('beforeunload', ask);
      window.navigation?.removeEventListener('navigate', stay);
    };
  }, []);

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard's way out is Escape
    <div className={`${backdropClassName} vk-app vk-backdrop`} onMouseDown={onPressBeside}>
      <section ref={panel} role="dialog" aria-modal="true" {...panelProps} />
    </div>,
    document.body,
  );
}

/**
 * Whether something is typed in a layer: a press that only missed its button must not cost a
 * half-written invoice. Beside a record forms come and go, and one that is gone was sent or given
 * up. Elsewhere a field is gone because its step is done, and what was typed there is still needed.
 */
export function useTypedText(panel: RefObject<HTMLElement | null>, showsRecord: boolean) {
  const typedFields = useTypedFields(panel);
  return () =>
    typedFields().some((field) => (!showsRecord || field.isConnected) && textIn(field) !== '');
}

/** On the press, not the click: selecting text may end with the pointer over the backdrop. */
export function onBarePress(onClose: () => void) {
  return (event: MouseEvent) => {
    if (event.target !== event.currentTarget) return;
    event.preventDefault(); // or the press takes the focus from the opener again
    onClose();
  };
}

/** Without searches, which are soon typed again, and fields whose text outlasts the layer. */
function useTypedFields(panel: RefObject<HTMLElement | null>): () => HTMLElement[] {
  const fields = useRef(new Set<HTMLElement>());

  useEffect(() => {
    const remember = (event: Event) => {
      // Boxes, lists and sliders give a plain event: they are set again with one press.
      if (!(event instanceof InputEvent && event.target instanceof HTMLElement)) return;
      if (!event.target.matches('[type="search"], [role="combobox"], [data-outlasts-layer]')) {
        fields.current.add(event.target);
      }
    };
    // Not React's event, which would also bring what is typed in a dialog over this one.
    const layer = panel.current;
    layer?.addEventListener('input', remember);
    return () => layer?.removeEventListener('input', remember);
  }, [panel]);

  return () => [...fields.current];
}

/** A signature, for one, is written in an element that is no input. */
function textIn(field: HTMLElement): string | null {
  const isInput = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement;
  return isInput ? field.value : field.textContent;
}
