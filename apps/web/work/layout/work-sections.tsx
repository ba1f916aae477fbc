/*
 * Lays out a titled list of rows, and the message for when there is nothing to list.
 * `WorkEmptyState` takes dictionary keys and translates them, whereas `WorkSection` takes finished
 * text.
 */
import type { ReactNode } from 'react';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { type DictionaryKey, useText } from '#core/texts/dictionary.ts';
import '#work/rows/task-row.css';
import './work-sections.css';

interface WorkEmptyStateProps {
  icon?: ReactNode;
  title: DictionaryKey;
  lead?: DictionaryKey;
  action?: ReactNode;
}

export function WorkEmptyState({ icon, title, lead, action }: WorkEmptyStateProps) {
  const { t } = useText();
  return <EmptyState icon={icon} title={t(title)} lead={lead && t(lead)} action={action} />;
}

interface WorkSectionProps {
  id?: string;
  icon?: ReactNode;
  title: ReactNode;
  /**
   * Zero is shown; only undefined leaves the number out.
   */
  count?: number;
  tone?: Tone;
  action?: ReactNode;
  /** Shown whenever it is given. */
  empty?: string;
  children?: ReactNode;
}

/**
 * The children go straight into a `ul`, so each has to be a list item. `empty` doesn't depend on
 * them: the caller decides when there is nothing to list.
 */
export function WorkSection({
  id,
  icon,
  title,
  count,
  tone,
  action,
  empty,
  children,
}: WorkSectionProps) {
  return (
    <section id={id} className="wk-section" data-tone={tone}>
      <div className="wk-section-head">
        {icon}
        <h3>{title}</h3>
        {count !== undefined && <span>{count}</span>}
        {action && <div>{action}</div>}
      </div>
      <ul ref={keepFocusInList} className="wk-rows">
        {children}
      </ul>
      {empty && <p className="app-lead">{empty}</p>}
    </section>
  );
}
