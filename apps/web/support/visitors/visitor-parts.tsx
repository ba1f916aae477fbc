/*
 * Provides the small pieces that the visitor views share: a flag, the clock of a visit and a badge
 * for its state. They draw what they are given, and only the clock changes by itself.
 */
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { useNow } from '#core/async/use-now.ts';
import { SupportBadge } from '#support/parts/badges.tsx';
import { useSupportText } from '#support/support-texts.ts';
import { flagOf, formatVisitClock } from './visitor-formats.ts';
import './visitors.css';

export function Flag({ country }: { country: string | null }) {
  return (
    <span className="sup-flag" aria-hidden="true">
      {flagOf(country)}
    </span>
  );
}

export function VisitClock({ visitor }: { visitor: WebsiteVisitor }) {
  const { startedAt = '', endedAt, online } = visitor;
  const isRunning = online && !endedAt;
  // Ticks are requested once a second only while the visit runs.
  const now = useNow(isRunning ? 1000 : null);
  // A finished visit is measured to its end. If the start or the needed end is missing, parsing
  // the empty text gives NaN, which the formatter shows as a dash.
  const ms = (isRunning ? now : Date.parse(endedAt ?? '')) - Date.parse(startedAt);
  return (
    <span className="sup-visit-clock" dir="ltr">
      {formatVisitClock(ms / 1000)}
    </span>
  );
}

export function VisitorState({ visitor: { online, hidden } }: { visitor: WebsiteVisitor }) {
  const { s } = useSupportText();
  // Being gone outranks `hidden`, which is only looked at for a visitor still online.
  if (!online) return <SupportBadge label={s('viGone')} />;
  return (
    <SupportBadge
      tone={hidden ? 'warning' : 'success'}
      label={s(hidden ? 'viHidden' : 'viOnSite')}
    />
  );
}
