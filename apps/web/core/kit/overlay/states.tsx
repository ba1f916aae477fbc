/*
 * Draws what stands in for content that is empty, failed or still loading. The error is an alert,
 * which screen readers announce at once, while the other two are statuses, which wait for a pause.
 */
import { CircleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { DoorIcon } from '#core/kit/brand/door-icon.tsx';
import './states.css';

export interface EmptyStateProps {
  title: ReactNode;
  lead?: ReactNode;
  icon?: ReactNode;
  action?: ReactNode;
}

export function OverlayEmptyState({ title, lead, icon, action }: EmptyStateProps) {
  // Only a null or undefined icon brings the door; false shows none.
  return (
    <div className="vk-empty" role="status">
      {icon ?? <DoorIcon />}
      <strong>{title}</strong>
      {lead && <span>{lead}</span>}
      {action}
    </div>
  );
}

interface ErrorStateProps extends Omit<EmptyStateProps, 'icon'> {
  reference?: string | null;
}

export function OverlayErrorState({ title, lead, reference, action }: ErrorStateProps) {
  // The reference keeps its left-to-right order on a right-to-left page, too.
  return (
    <div className="vk-error" role="alert">
      <CircleAlert />
      <strong>{title}</strong>
      {lead && <span>{lead}</span>}
      {reference && <small className="vk-note" dir="ltr">{`Reference: ${reference}`}</small>}
      {action}
    </div>
  );
}

export function OverlayLoading({ label }: { label: ReactNode }) {
  return (
    <div className="vk-loading" role="status">
      <span className="vk-spinner" aria-hidden="true" />
      {label}
    </div>
  );
}
