/*
 * Draws a side sheet and the header that sheets and dialogs share. The sheet is a dialog without a
 * backdrop: it hands its element to the focus trap, listens for Escape, and closes by calling
 * `onClose`, since whether it is shown is up to the caller.
 */
import { X } from 'lucide-react';
import { type ReactNode, useId, useRef } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusTrap } from '#core/kit/layers/use-focus-trap.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import { IconButton } from './buttons.tsx';
import './glass.css';
import './sheet.css';

export type LayerSize = 'sm' | 'md' | 'lg' | 'xl';

interface HeaderProps {
  title: ReactNode;
  lead?: ReactNode;
  eyebrow?: ReactNode;
  actions?: ReactNode;
  /**
   * Without it the header has no close button, and with no actions either, the whole right-hand
   * group is left out.
   */
  onClose?(): void;
  closeLabel?: string;
  /** Of the title, for the layer that it names. */
  id?: string;
}

export function OverlayHeader({
  title,
  lead,
  eyebrow,
  actions,
  onClose,
  closeLabel = 'Close',
  id,
}: HeaderProps) {
  // The close button calls `onClose` through an arrow function, which keeps the click event from
  // reaching it as an argument.
  return (
    <header className="vk-header">
      <div className="vk-header-main">
        {eyebrow && <span className="vk-eyebrow">{eyebrow}</span>}
        <h2 id={id}>{title}</h2>
        {lead && <p className="vk-lead">{lead}</p>}
      </div>
      {(actions || onClose) && (
        <div className="vk-header-actions">
          {actions}
          {onClose && <IconButton label={closeLabel} icon={<X />} onClick={() => onClose()} />}
        </div>
      )}
    </header>
  );
}

interface SheetProps extends Omit<HeaderProps, 'id'> {
  /**
   * Required here though optional in the header, as Escape needs it as well.
   */
  onClose(): void;
  size?: LayerSize;
  side?: 'start' | 'end';
  footer?: ReactNode;
  className?: string;
  label?: string;
  children?: ReactNode;
}

/** Stays where the caller places it, and leaves the office usable beside it. */
export function OverlaySheet({
  size = 'md',
  side = 'end',
  footer,
  className,
  label,
  children,
  ...header
}: SheetProps) {
  const sheet = useRef<HTMLElement>(null);
  const titleId = useId();
  // The ref is still null during the first render, so the hook gets the ref itself and not the
  // element.
  useFocusTrap(sheet);
  useEscape(header.onClose, 'panel');
  // Where both are given, `aria-labelledby` takes precedence over `aria-label`, so the title names
  // the sheet and `label` counts only if the title yields no text.
  return (
    <section
      ref={sheet}
      className={classNames('vk-glass vk-sheet', className)}
      data-size={size}
      data-side={side}
      role="dialog"
      aria-labelledby={titleId}
      aria-label={label}
    >
      <OverlayHeader {...header} id={titleId} />
      <div className="vk-sheet-body">{children}</div>
      {footer && <footer className="vk-sheet-footer">{footer}</footer>}
    </section>
  );
}
