/*
 * Draws the pieces that a panel's content is built from, a head with a cross and sections below
 * it, without any state of their own.
 */
import { X } from 'lucide-react';
import type { ReactNode } from 'react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import './panel-parts.css';

interface PanelHeadProps {
  /** Where the record belongs. */
  crumb: ReactNode;
  /** Buttons before the cross. */
  tools?: ReactNode;
  closeLabel: string;
  onClose(): void;
}

/** The first line of a `SidePanel`. */
export function PanelHead({ crumb, tools, closeLabel, onClose }: PanelHeadProps) {
  // The cross calls `onClose` without arguments, whatever the button itself passes on.
  return (
    <div className="app-panel-head">
      <div className="app-eyebrow">{crumb}</div>
      {tools && <div className="app-panel-tools">{tools}</div>}
      <IconButton label={closeLabel} icon={<X />} onClick={() => onClose()} />
    </div>
  );
}

interface PanelSectionProps {
  title?: ReactNode;
  /**
   * Shown beside the title, also when it is 0; without a title it isn't drawn at all.
   */
  count?: number;
  children: ReactNode;
}

export function PanelSection({ title, count, children }: PanelSectionProps) {
  return (
    <section className="app-panel-section">
      {title && (
        <h3>
          {title} {count !== undefined && <small>{count}</small>}
        </h3>
      )}
      {children}
    </section>
  );
}
