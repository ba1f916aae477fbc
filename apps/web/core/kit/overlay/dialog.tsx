/*
 * Draws a modal dialog out of a `ModalLayer`, the header it shares with the sheet, a body and an
 * optional footer. The same `onClose` serves the layer and the header's close button, so the
 * caller has one place in which to take the dialog away.
 */
import { type ReactNode, useId } from 'react';
import { ModalLayer } from '#core/kit/layers/modal-layer.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { type LayerSize, OverlayHeader } from './sheet.tsx';

interface OverlayDialogProps {
  title: ReactNode;
  lead?: ReactNode;
  onClose(): void;
  closeLabel?: string;
  size?: LayerSize;
  footer?: ReactNode;
  className?: string;
  children?: ReactNode;
}

export function OverlayDialog({
  size = 'md',
  footer,
  className,
  children,
  ...header
}: OverlayDialogProps) {
  // Ties the layer to its heading, which gives the dialog its accessible name.
  const titleId = useId();
  return (
    <ModalLayer
      onClose={header.onClose}
      backdropClassName="vk-dialog-backdrop"
      className={classNames('vk-glass vk-dialog', className)}
      data-size={size}
      aria-labelledby={titleId}
    >
      <OverlayHeader {...header} id={titleId} />
      <div className="vk-sheet-body">{children}</div>
      {footer && <footer className="vk-sheet-footer">{footer}</footer>}
    </ModalLayer>
  );
}
