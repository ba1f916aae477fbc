/*
 * Draws titled windows on a `ModalLayer`: a dialog, and a drawer that adds an eyebrow and actions
 * to the head. Both hand closing and `isBegun` on to the layer and put the content between a head
 * with a cross and an optional foot. While a drawer is mounted it also holds the page's scrolling,
 * through a count that all drawers share.
 */
import { X } from 'lucide-react';
import { type ReactNode, useEffect, useId } from 'react';
import { ModalLayer } from '#core/kit/layers/modal-layer.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import type { LayerSize } from '#core/kit/overlay/sheet.tsx';
import './dialog.css';

interface DialogProps {
  title: ReactNode;
  lead?: ReactNode;
  onClose(): void;
  closeLabel: string;
  size?: LayerSize;
  /** As for `ModalLayer`. */
  isBegun?: boolean | undefined;
  footer?: ReactNode;
  children?: ReactNode;
}

export function Dialog({
  title,
  lead,
  onClose,
  closeLabel,
  size = 'md',
  isBegun,
  footer,
  children,
}: DialogProps) {
  // Made for each instance, so that two dialogs open at once don't take their names from the same
  // heading.
  const titleId = useId();
  // Handed to the layer only when there is a lead, as the description would otherwise point to an
  // element that isn't drawn.
  const leadId = useId();
  return (
    <ModalLayer
      {...{ onClose, isBegun }}
      backdropClassName="app-dialog-backdrop"
      className="app-dialog"
      data-size={size}
      aria-labelledby={titleId}
      aria-describedby={lead ? leadId : undefined}
    >
      <div className="app-dialog-head">
        <div>
          <h2 id={titleId}>{title}</h2>
          {lead && (
            <p id={leadId} className="app-lead">
              {lead}
            </p>
          )}
        </div>
        <IconButton label={closeLabel} icon={<X />} onClick={() => onClose()} />
      </div>
      <div className="app-dialog-body">{children}</div>
      {footer && <div className="app-dialog-foot">{footer}</div>}
    </ModalLayer>
  );
}

interface DrawerProps extends DialogProps {
  eyebrow?: ReactNode;
  actions?: ReactNode;
  label?: string;
  /** It closes once it is saved: until then, what is typed in it is guarded as in a dialog. */
  isForm?: boolean;
}

export function Drawer({
  title,
  eyebrow,
  lead,
  onClose,
  closeLabel,
  size = 'md',
  isBegun,
  actions,
  footer,
  label,
  isForm = false,
  children,
}: DrawerProps) {
  const titleId = useId();
  const leadId = useId();
  // Passed as it is: the function locks on mounting, and what it returns is the clean-up that
  // unlocks.
  useEffect(lockScrolling, []);
  // The layer is told that this shows a record unless `isForm` is set, which it is not by default.
  return (
    <ModalLayer
      showsRecord={!isForm}
      {...{ onClose, isBegun }}
      backdropClassName="app-drawer-backdrop"
      className="app-drawer"
      data-size={size}
      aria-labelledby={titleId}
      aria-describedby={lead ? leadId : undefined}
      aria-label={label}
    >
      <div className="app-drawer-head">
        <div>
          {eyebrow && <span className="app-eyebrow">{eyebrow}</span>}
          <h2 id={titleId}>{title}</h2>
          {lead && (
            <p id={leadId} className="app-note">
              {lead}
            </p>
          )}
        </div>
        {actions}
        <IconButton label={closeLabel} icon={<X />} onClick={() => onClose()} />
      </div>
      <div className="app-drawer-body">{children}</div>
      {footer && <div className="app-drawer-foot">{footer}</div>}
    </ModalLayer>
  );
}

/**
 * How many drawers hold the lock now. It lives outside the components because they all change the
 * same `body`.
 */
let scrollLocks = 0;
let overflowBeforeLock = '';

/** Counted, because two drawers need not close in the order in which they opened. */
function lockScrolling(): () => void {
  const { style } = document.body;
  // Only the first drawer saves the value. A second would find "hidden" there, and restoring that
  // would leave the page stuck.
  if (scrollLocks++ === 0) overflowBeforeLock = style.overflow;
  style.overflow = 'hidden';
  return () => {
    // With A and B open the count is 2. If A closes first it falls to 1 and the page stays locked;
    // B then brings it to 0 and the saved value returns.
    if (--scrollLocks === 0) style.overflow = overflowBeforeLock;
  };
}
