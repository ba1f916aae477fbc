/*
 * Draws what a list shows in place of its rows: a status box with a title when it is empty, or a
 * few lines marked busy; neither keeps state.
 */
import { DoorIcon } from '#core/kit/brand/door-icon.tsx';
import type { EmptyStateProps } from '#core/kit/overlay/states.tsx';
import '#core/kit/overlay/states.css';
import './states.css';

export function EmptyState({ title, lead, icon, action }: EmptyStateProps) {
  return (
    <div className="app-empty" role="status">
      {icon ?? <DoorIcon />}
      <strong>{title}</strong>
      {lead && <span>{lead}</span>}
      {action}
    </div>
  );
}

/**
 * Widths come from the index, so a redraw keeps them: the four default lines get 70, 83, 96 and 79
 * per cent.
 */
export function SkeletonLines({ rows = 4 }: { rows?: number }) {
  const lines = Array.from({ length: rows }, (_, line) => line);
  return (
    <div className="app-skeleton-lines" aria-busy="true">
      {lines.map((line) => (
        <span
          key={line}
          className="app-skeleton"
          aria-hidden="true"
          style={{ width: `${70 + ((13 * line) % 30)}%` }}
        />
      ))}
    </div>
  );
}
