/*
 * Holds the boxes a page is built from: a section with an optional head, a button styled as part
 * of a card, a single figure with smaller facts below it, and a list of labelled values. They keep
 * no state and draw what they are given. Only the facts below a figure depend on the language,
 * which sets the order of number and noun.
 */
import type { ComponentProps, ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import './card.css';

interface CardProps extends Omit<ComponentProps<'section'>, 'title'> {
  title?: ReactNode;
  /**
   * Drawn inside the head, which exists only with a title or an action, so a lead needs one of
   * them beside it.
   */
  lead?: ReactNode;
  action?: ReactNode;
  /** Without padding, for lists and tables that run from edge to edge. */
  flush?: boolean;
}

export function Card({ title, lead, action, flush, className, children, ...rest }: CardProps) {
  return (
    <section className={classNames('app-card', flush && 'app-card-flush', className)} {...rest}>
      {(title || action) && (
        <div className="app-card-head">
          <div>
            {title && <h2>{title}</h2>}
            {lead && <p className="app-lead">{lead}</p>}
          </div>
          {action}
        </div>
      )}
      {children}
    </section>
  );
}

/**
 * `type` stands before the spread: inside a form the button submits nothing by default, yet a
 * caller can still pass another type.
 */
export function CardLink({ className, ...rest }: ComponentProps<'button'>) {
  return <button type="button" className={classNames('app-card-link', className)} {...rest} />;
}

interface StatCardProps {
  icon?: ReactNode;
  label: ReactNode;
  value: ReactNode;
  tone?: Tone;
  /** A `note` explains its figure: on hover, and to whoever comes by keyboard. */
  foot?: readonly { label: string; value: ReactNode; tone?: Tone; note?: string }[];
  loading?: boolean;
}

/** Several of them inside `.app-stats` become the cells of one card. */
export function StatCard({ icon, label, value, tone, foot = [], loading }: StatCardProps) {
  // While loading, the figure's element stays but is empty; icon, label and foot are drawn as
  // usual. Foot items use their label as key, so labels must differ within one card.
  return (
    <section
      className={classNames('app-card app-stat', loading && 'app-stat-loading')}
      data-tone={tone}
    >
      <span className="app-stat-icon">{icon}</span>
      <div className="app-stat-value">
        <strong>{!loading && value}</strong>
        <span>{label}</span>
      </div>
      {foot.length > 0 && (
        <div className="app-stat-foot">
          {foot.map((item) => (
            <span key={item.label} title={item.note} tabIndex={item.note ? 0 : undefined}>
              <i className="vk-dot" data-tone={item.tone ?? 'muted'} />
              <StatFact {...item} />
            </span>
          ))}
        </div>
      )}
    </section>
  );
}

/** A number before its noun would bend the noun in Arabic, so there the noun comes first. */
function StatFact({ label, value }: { label: string; value: ReactNode }) {
  const isArabic = useLanguage() === 'ar';
  // Strict comparison lets zero through: 0 with "late" reads "0 late", while null or an empty
  // string leaves just "late".
  if (value === null || value === '') return label;
  return isArabic ? (
    <>
      {label}: <b>{value}</b>
    </>
  ) : (
    <>
      <b>{value}</b> {label}
    </>
  );
}

export function KeyValueList({
  items,
}: {
  /**
   * Labels may be any node and so cannot serve as keys; rows are keyed by position instead.
   */
  items: readonly { label: ReactNode; value: ReactNode }[];
}) {
  return (
    <dl className="app-kv">
      {items.map(({ label, value }, index) => (
        <div key={index}>
          <dt>{label}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
