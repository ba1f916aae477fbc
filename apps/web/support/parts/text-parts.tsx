/*
 * Supplies small pieces for showing text in either writing direction: message text with clickable
 * links, a time relative to now, and a two-line cell. The pieces are independent of each other.
 */
import type { ReactNode } from 'react';
import { useNow } from '#core/async/use-now.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { formatDateTime } from '#rules/texts/formats.ts';
import { splitLinks } from '#support/model/split-links.ts';
import { formatSupportRelativeTime } from '#support/model/support-formats.ts';
import { useSupportText } from '#support/support-texts.ts';
import './parts.css';

/**
 * Splits the text into segments and draws links apart from plain text. Links open in a new tab
 * without access to this page or a referrer.
 */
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
      <WrittenText key={index}>{segment.text}</WrittenText>
    ),
  );
}

export function RelativeTime({ time }: { time: string | null | undefined }) {
  const { language } = useSupportText();
  const now = useNow();
  // Stands after the hooks, which must run in the same order on every render, even when the time
  // is missing.
  if (!time) return null;
  return (
    <time dateTime={time} title={formatDateTime(time, language)}>
      {formatSupportRelativeTime(time, language, now)}
    </time>
  );
}

/** A cell's text, with a smaller line below it. */
export function TwoLines({ first, second }: { first: ReactNode; second?: ReactNode }) {
  // Each line is isolated with bdi, so a name in another script does not disturb its surroundings.
  return (
    <span className="sup-two-lines">
      <bdi>{first}</bdi>
      {second && (
        <small className="app-note">
          <bdi>{second}</bdi>
        </small>
      )}
    </span>
  );
}
