import { useState } from 'react';
import { useInterval } from '#core/async/use-interval.ts';
import { splitLinks } from '#support/model/split-links.ts';
import { formatDateTime, formatSupportRelativeTime } from '#support/model/support-formats.ts';
import { useSupportText } from '#support/support-texts.ts';

const REDRAW_MS = 60_000;

export function LinkifiedText({ text }: { text: string }) {
  return splitLinks(text).map((segment, index) =>
    segment.kind === 'link' ? (
      <a
        key={index}
        href={segment.href}
        dir="ltr"
        target="_blank"
        rel="noopener noreferrer nofollow"
      >
        {segment.text}
      </a>
    ) : (
      segment.text
    ),
  );
}

export function RelativeTime({ time }: { time: string | null | undefined }) {
  const { language } = useSupportText();
  const [, redraw] = useState(0);
  useInterval(() => redraw(Date.now()), time ? REDRAW_MS : null);
  if (!time) return null;
  return (
    <time dateTime={time} title={formatDateTime(time, language)}>
      {formatSupportRelativeTime(time, language)}
    </time>
  );
}
