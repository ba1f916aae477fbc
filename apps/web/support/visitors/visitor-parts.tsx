import { useState } from 'react';
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { useInterval } from '#core/async/use-interval.ts';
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

export function VisitClock({ visitor: { startedAt, endedAt } }: { visitor: WebsiteVisitor }) {
  const [now, setNow] = useState(Date.now);
  useInterval(() => setNow(Date.now()), endedAt ? null : 1000);
  const ms = (endedAt ? Date.parse(endedAt) : now) - Date.parse(startedAt);
  return (
    <span className="sup-visit-clock" dir="ltr">
      {formatVisitClock(ms / 1000)}
    </span>
  );
}

export function VisitorState({ visitor: { online, hidden } }: { visitor: WebsiteVisitor }) {
  const { s } = useSupportText();
  if (!online) return <SupportBadge label={s('viGone')} />;
  return (
    <SupportBadge
      tone={hidden ? 'warning' : 'success'}
      label={s(hidden ? 'viHidden' : 'viOnSite')}
    />
  );
}
