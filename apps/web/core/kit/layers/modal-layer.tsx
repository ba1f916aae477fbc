import { type ComponentProps, type MouseEvent, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useEscape } from './use-escape.ts';
import { useFocusTrap } from './use-focus-trap.ts';
import './modal-layer.css';

interface ModalLayerProps extends Omit<ComponentProps<'section'>, 'ref'> {
  onClose(): void;
  backdropClassName: string;
}

/**
 * What all dialogs and drawers share: drawn into the body over a backdrop, holding the focus, closed
 * by Escape and by a press on the backdrop. The other props go to the panel.
 */
export function ModalLayer({ onClose, backdropClassName, ...panelProps }: ModalLayerProps) {
  const panel = useRef<HTMLElement>(null);
  useFocusTrap(panel);
  useEscape(onClose, 'modal');

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard's way out is Escape
    <div className={`${backdropClassName} vk-app vk-backdrop`} onMouseDown={onBarePress(onClose)}>
      <section ref={panel} role="dialog" aria-modal="true" {...panelProps} />
    </div>,
    document.body,
  );
}

/** On the press, not the click: selecting text may end with the pointer over the backdrop. */
export function onBarePress(onClose: () => void) {
  return (event: MouseEvent) => {
    if (event.target !== event.currentTarget) return;
    // The second press of a double click was meant for what the first has just covered or removed.
    if (event.detail > 1) return;
    event.preventDefault(); // or the press takes the focus from the opener again
    onClose();
  };
}
