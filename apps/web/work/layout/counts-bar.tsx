/*
 * Draws a labelled row of counts, each a button when it can be pressed and plain text otherwise.
 */
import type { ReactNode } from 'react';
import './work-controls.css';

export function CountsBar({ label, children }: { label: string; children: ReactNode }) {
  return (
    <nav className="wk-counts" aria-label={label}>
      {children}
    </nav>
  );
}

interface CountLinkProps {
  isAlarming?: boolean;
  /** Without it the count leads nowhere. */
  onPress?(): void;
  children: ReactNode;
}

export function CountLink({ isAlarming, onPress, children }: CountLinkProps) {
  // A span takes no keyboard focus. `type` is set for the real button only, and keeps it from
  // submitting a form around it.
  const Element = onPress ? 'button' : 'span';
  return (
    <Element
      type={onPress && 'button'}
      className="wk-count-link"
      data-tone={isAlarming ? 'danger' : 'muted'}
      onClick={onPress}
    >
      {children}
    </Element>
  );
}
