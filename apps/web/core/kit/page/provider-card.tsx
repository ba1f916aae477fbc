/*
 * Draws a card with a mark, a name and a foot for status and actions, plus the mark itself as an
 * icon. The two are independent: `mark` accepts any node, and `IconMark` can stand elsewhere.
 * Neither keeps state.
 */
import type { ComponentProps, ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './card.css';
import './provider-card.css';

interface ProviderCardProps extends Omit<ComponentProps<'section'>, 'children'> {
  mark: ReactNode;
  name: ReactNode;
  line?: ReactNode;
  status?: ReactNode;
  actions?: ReactNode;
}

export function ProviderCard({
  mark,
  name,
  line,
  status,
  actions,
  className,
  ...rest
}: ProviderCardProps) {
  // `className` is taken out of the rest, so it adds to the card's classes instead of replacing
  // them.
  return (
    <section className={classNames('app-card app-provider', className)} {...rest}>
      <div className="app-provider-head">
        {mark}
        <div className="app-provider-name">
          <strong>{name}</strong>
          {line}
        </div>
      </div>
      {(status || actions) && (
        <div className="app-provider-actions">
          {status && <div className="app-provider-status">{status}</div>}
          {actions && <div className="app-provider-buttons">{actions}</div>}
        </div>
      )}
    </section>
  );
}

interface IconMarkProps {
  /** One path in a box of 24 by 24. */
  path?: string;
  /** Hexadecimal, with or without "#". */
  color?: string;
  label: string;
  size?: 'sm' | 'md' | 'lg';
  children?: ReactNode;
}

/**
 * A path wins over `children`, which are the fallback. Both "#1a2b3c" and "1a2b3c" fill with
 * "#1a2b3c"; without a colour the icon takes that of the text. The label sits on the span, so the
 * drawing inside is hidden from screen readers.
 */
export function IconMark({ path, color, label, size = 'md', children }: IconMarkProps) {
  return (
    <span className="app-mark" data-size={size} role="img" aria-label={label}>
      {path ? (
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d={path} fill={color ? `#${color.replace(/^#/, '')}` : 'currentColor'} />
        </svg>
      ) : (
        children
      )}
    </span>
  );
}
