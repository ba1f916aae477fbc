/*
 * Draws small inline marks: a badge with an optional status dot, and a key cap.
 */
import type { ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './badge.css';

interface BadgeProps {
  status?: string;
  accent?: boolean;
  className?: string;
  children: ReactNode;
}

export function Badge({ status, accent, className, children }: BadgeProps) {
  // `data-status` goes on both the badge and its dot; the dot itself is hidden from screen
  // readers, so the children must tell the status.
  return (
    <span
      className={classNames('vk-badge', accent && 'vk-badge-accent', className)}
      data-status={status}
    >
      {status && <i className="vk-dot" data-status={status} aria-hidden="true" />}
      {children}
    </span>
  );
}

export function Kbd({ children }: { children: ReactNode }) {
  return <kbd className="vk-kbd">{children}</kbd>;
}
