/*
 * Renders the structured part of a message: a titled list of replies, articles or links, or an
 * invitation to a live session. List items with an address become links if it is a web address.
 * The invitation keeps its own clock and redraws itself as expired without new data.
 */
import { ArrowUpRight, BookOpen, Video } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { RichContent } from '#contracts/support/conversations.ts';
import { parseUrl } from '#core/browser/safe-address.ts';
import { richItemsOf } from '#rules/support/rich-content-rules.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { formatSupportRelativeTime } from '#support/model/support-formats.ts';
import { useSupportText } from '#support/support-texts.ts';

/**
 * Browsers hold a timer's delay in a signed 32-bit number, at most 2,147,483,647 ms; a longer one
 * would fire at once.
 */
const LONGEST_TIMER_MS = 2_000_000_000;
/**
 * Puts the wake-up just past the expiry, so that the time left is then below zero.
 */
const AFTER_EXPIRY_MS = 250;

const TITLES = {
  quick_replies: 'ibContentQuick',
  articles: 'ibContentArticles',
  links: 'ibContentLinks',
} as const;

export function MessageContent({ content }: { content: RichContent }) {
  const { s } = useSupportText();
  if (content.kind === 'live_invite') return <LiveInviteCard expiresAt={content.expiresAt} />;
  // Kinds without a title draw nothing, which also keeps the lookup below from missing.
  if (!(content.kind in TITLES)) return null;
  const title = s(TITLES[content.kind]);
  return (
    <>
      <p className="sup-bubble-line">{title}</p>
      <ul className="sup-cards" data-kind={content.kind} aria-label={title}>
        {richItemsOf(content).map(({ key, label, url }) => (
          <li key={key}>
            {content.kind === 'articles' && <BookOpen />}
            {url === undefined ? <bdi>{label}</bdi> : <LinkButton label={label} url={url} />}
          </li>
        ))}
      </ul>
    </>
  );
}

function LinkButton({ label, url }: { label: string; url: string }) {
  const { s } = useSupportText();
  const address = parseUrl(url);
  const words = (
    <>
      <bdi>{label}</bdi> <small dir="ltr">{address?.host || url}</small>
    </>
  );
  // Only web addresses become links. A "javascript:" address, or one that does not parse, stays as
  // text.
  if (address?.protocol !== 'https:' && address?.protocol !== 'http:') return words;
  return (
    <a href={address.href} target="_blank" rel="noopener noreferrer">
      {words}
      <span className="vk-visually-hidden">{s('ibContentNewTab')}</span>
      <ArrowUpRight className="vk-mirror" />
    </a>
  );
}

function LiveInviteCard({ expiresAt }: { expiresAt: string }) {
  const { s, language } = useSupportText();
  const [now, setNow] = useState(Date.now);
  // A date that cannot be parsed gives NaN, which is not above zero, so the card reads as expired
  // and sets no timer.
  const leftMs = Date.parse(expiresAt) - now;
  const isOpen = leftMs > 0;

  useEffect(() => {
    if (!isOpen) return;
    // An invitation with 30 days left, 2,592,000,000 ms, first waits the maximum. That leaves
    // 592,000,000 ms, the effect runs again, and the second timer ends 250 ms after expiry.
    const timer = setTimeout(
      () => setNow(Date.now()),
      Math.min(leftMs + AFTER_EXPIRY_MS, LONGEST_TIMER_MS),
    );
    return () => clearTimeout(timer);
  }, [isOpen, leftMs]);

  return (
    <div className="sup-invite" data-expired={!isOpen || undefined}>
      <p className="sup-line">
        <Video /> {s('ibContentInvite')}
      </p>
      <small className="app-note" title={formatDateTime(expiresAt, language)}>
        {isOpen
          ? s('ibContentInviteExpires', { when: formatSupportRelativeTime(expiresAt, language) })
          : s('ibContentInviteExpired')}
      </small>
    </div>
  );
}
