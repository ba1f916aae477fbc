/*
 * Lays out the lists of the integration screens: the list, its rows, the messages of a runner and
 * the link to a provider's page. The rules for accessible names are kept here, so callers need
 * only pass titles and labels.
 */
import { ExternalLink } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import { httpsOnly } from '#business/integrations/integration-rules.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import './rows.css';

/**
 * Children must render `li` elements, as `Row` does, because they are put straight into the `ul`.
 */
export function Rows({ label, children }: { label?: string; children: ReactNode }) {
  return (
    <ul ref={keepFocusInList} className="ig-rows" aria-label={label}>
      {children}
    </ul>
  );
}

interface RowProps {
  icon?: ReactNode;
  title: ReactNode;
  /** Chips and buttons. They move below the words where room is short. */
  end?: ReactNode;
  /** Small lines below the title. */
  children?: ReactNode;
}

export function Row({ icon, title, end, children }: RowProps) {
  // Ties the group of buttons to the row's title, so equal buttons in many rows can be told apart
  // by a screen reader. `useId` keeps the ids distinct between rows.
  const titleId = useId();
  return (
    <li>
      {icon}
      <div className="ig-row-words">
        <b id={titleId}>{title}</b>
        {children}
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="ig-actions" role="group" aria-labelledby={titleId}>
        {end}
      </div>
    </li>
  );
}

/** `hidesError` while a dialog shows it instead. */
export function RunnerLines({
  runner,
  hidesError,
}: {
  runner: ActionRunner;
  hidesError?: boolean;
}) {
  return (
    <>
      {!hidesError && <InlineError error={runner.error} />}
      {runner.notice && (
        <p className="app-note" role="status">
          {runner.notice}
        </p>
      )}
    </>
  );
}

export function ProviderLink({
  url,
  label,
  iconOnly,
}: {
  url: string | undefined;
  label: string;
  iconOnly?: boolean;
}) {
  // An address that is missing or not https gives no link at all, so callers can pass it
  // unchecked.
  const href = httpsOnly(url);
  if (!href) return null;
  // With the icon alone there are no words inside, so the label becomes the accessible name and
  // the tip.
  return (
    <a
      className={iconOnly ? 'vk-icon-btn vk-icon-btn-sm' : 'vk-btn vk-btn-ghost vk-btn-sm'}
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      {...(iconOnly && { 'aria-label': label, 'data-tip': label })}
    >
      <ExternalLink />
      {!iconOnly && label}
    </a>
  );
}
