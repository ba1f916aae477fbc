/*
 * Gives the task panel's sections a common heading, with an optional count and action, and
 * provides the button that opens another task by name.
 */
import type { ReactNode } from 'react';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import './task-sections.css';

interface TaskSectionProps {
  title: string;
  /** Not shown when it is 0. */
  count?: number | string;
  action?: ReactNode;
  children: ReactNode;
}

/**
 * Boolean(count) is needed because React would print a bare 0.
 */
export function TaskSection({ title, count, action, children }: TaskSectionProps) {
  return (
    <PanelSection>
      <div className="wk-task-section-head">
        <h3>
          {title} {Boolean(count) && <small>{count}</small>}
        </h3>
        {action}
      </div>
      {children}
    </PanelSection>
  );
}

interface TaskLinkProps {
  /**
   * Lets another control refer to the name, as a subtask's checkbox does for its description.
   */
  id?: string;
  name: string;
  onOpen(): void;
}

export function TaskLink({ id, name, onOpen }: TaskLinkProps) {
  return (
    <button id={id} type="button" className="wk-item-name" onClick={onOpen}>
      <bdi>{name}</bdi>
    </button>
  );
}
