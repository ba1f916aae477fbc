/*
 * Lists the quick replies, articles or links attached to a reply, with the count and the most that
 * the kind permits. The component keeps no state of its own: richItemsOf turns the content into
 * rows on each render, and a remove button passes what removeRichItem gives back to onChange. The
 * closing note depends on the channel: web has its own words, the others are told that the content
 * goes as text.
 */
import { BookOpen, Link2, MousePointerClick, X } from 'lucide-react';
import type { ReplyAddition } from '#contracts/support/conversations.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { MOST_RICH_ITEMS, removeRichItem, richItemsOf } from '#rules/support/rich-content-rules.ts';
import { useSupportText } from '#support/support-texts.ts';

/**
 * Keyed by content.kind, which also completes the text key of the heading and picks the maximum.
 */
const ICONS = { quick_replies: MousePointerClick, articles: BookOpen, links: Link2 };

interface SummaryProps {
  content: ReplyAddition;
  channelType: ChannelType;
  needsText: boolean;
  /**
   * Null means that the reply has no addition left.
   */
  onChange(content: ReplyAddition | null): void;
}

export function RichContentSummary({ content, channelType, needsText, onChange }: SummaryProps) {
  const { s } = useSupportText();
  // The index of a row here is what removeRichItem receives, so the rows must stay unsorted and
  // unfiltered.
  const items = richItemsOf(content);
  const Icon = ICONS[content.kind];
  return (
    <section className="sup-panel" aria-label={s('ibRichAttached')}>
      <p className="sup-line">
        <Icon /> {s(`ibRichKind_${content.kind}`)}
        <span className="app-count">
          {s('ibRichCount', { n: items.length, max: MOST_RICH_ITEMS[content.kind] })}
        </span>
      </p>
      <ul ref={keepFocusInList} className="sup-line sup-staged">
        {items.map(({ key, label, url }, index) => (
          <li key={key} className="sup-file">
            <bdi>{label}</bdi>
            {url && <small dir="ltr">{url}</small>}
            <IconButton
              size="sm"
              label={s('ibRemoveFile', { name: label })}
              icon={<X />}
              onClick={() => onChange(removeRichItem(content, index))}
            />
          </li>
        ))}
      </ul>
      <p className="app-note">
        {channelType === 'web'
          ? s('ibRichOnWeb')
          : s('ibRichAsText', { channel: s(`ch_${channelType}`) })}{' '}
        {needsText && s('ibRichNeedsText')}
      </p>
    </section>
  );
}
