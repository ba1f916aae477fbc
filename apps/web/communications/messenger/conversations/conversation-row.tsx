/*
 * Draws the inside of one row: avatar, name, signs for starred and muted, time, preview and unread
 * count. The exported version is memoized, so it is skipped while its props stay the same, and a
 * changed conversation has to arrive as a new object. A row far down begins as a bare name and is
 * filled in once it comes near the screen.
 */
import { BellOff, Star } from 'lucide-react';
import { memo } from 'react';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import {
  conversationTitle,
  lastMessagePreview,
} from '#communications/messenger/conversation-rules.ts';
import { listTimeLabel } from '#communications/messenger/day-labels.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { directionOf } from '#rules/texts/bidi.ts';
import { shownCount } from '#rules/texts/formats.ts';

/** What the row's button holds. */
export const ConversationRow = memo(Row);

interface RowProps {
  conversation: Conversation;
  userId: string;
  /** Tells them from another of the same name. */
  mark: string | undefined;
  /** Far down the list, where only its name is drawn until it comes near the screen. */
  isFar: boolean;
}

function Row({ conversation, userId, mark, isFar }: RowProps) {
  // A row that isn't far counts as near from its first drawing, so the top of the list appears
  // complete at once.
  const { row, isNear } = useOnceNear<HTMLElement>(!isFar);
  const t = useMessengerText();
  const language = useLanguage();
  const { starred, mutedUntil, lastMessage, unreadCount } = conversation;
  // `author` is set just for somebody else's message outside direct chats. The preview takes its
  // direction from `text` alone, and the names before it are isolated so that a Latin name can't
  // reorder an Arabic message.
  const { author, text } = lastMessagePreview(conversation, t);
  const name = <bdi className="app-chat-row-name">{conversationTitle(conversation, t)}</bdi>;
  // The placeholder carries the ref, as it is the element whose approach is watched. This return
  // must stay below the hooks, which React needs in the same order on each drawing.
  if (!isNear) return <span ref={row}>{name}</span>;
  // Only inline elements are used, because the row sits in a button, which may not hold blocks.
  return (
    <>
      <ConversationAvatar conversation={conversation} userId={userId} />
      <span className="app-chat-row-text">
        <span>
          {name}
          {starred && <Star className="app-chat-star" role="img" aria-label={t('starred')} />}
          {mutedUntil && <BellOff role="img" aria-label={t('muted')} />}
          {lastMessage && (
            <time dateTime={lastMessage.sentAt}>
              {listTimeLabel(lastMessage.sentAt, language, t('yesterday'))}
            </time>
          )}
        </span>
        <span>
          <bdi className="app-chat-row-preview" dir={directionOf(text)}>
            {mark && (
              <>
                <bdi>{mark}</bdi> ·{' '}
              </>
            )}
            {author && (
              <>
                <bdi>{author}</bdi>:{' '}
              </>
            )}
            <WrittenText>{text}</WrittenText>
          </bdi>
          {unreadCount > 0 && (
            <span
              className="app-chat-count"
              role="img"
              aria-label={t('unreadCount', { n: unreadCount })}
              data-muted={mutedUntil ? '' : undefined}
            >
              <bdi dir="ltr">{shownCount(unreadCount)}</bdi>
            </span>
          )}
        </span>
      </span>
    </>
  );
}
