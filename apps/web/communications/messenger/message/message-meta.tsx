/*
 * Draws the small line under a message: marks for pinned, saved or reminder, then the time and the
 * delivery ticks.
 */
import { AlarmClock, Bookmark, Check, CheckCheck, Pin } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  joinNames,
  useMessageTimes,
  useMessengerText,
} from '#communications/messenger/messenger-texts.ts';
import { isMine } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';

interface MessageMetaProps extends MessageProps {
  last: boolean;
  /**
   * Null means no ticks at all, while an empty list means delivered but not yet seen.
   */
  seenBy: readonly string[] | null;
}

export function MessageMeta({ message, context, last, seenBy }: MessageMetaProps) {
  const t = useMessengerText();
  const { shortTime, fullTime } = useMessageTimes();
  const { pinned, saved, remindAt, pending, failed, sentAt } = message;
  // Time and ticks belong to the last message of a group. An earlier one needs this line only for
  // a pin or a bookmark.
  if (!last && !pinned && !saved) return null;
  // A pending or failed message gets no ticks, which would claim delivery.
  const isOwnAndSent = isMine(message, context.userId) && !pending && !failed;
  return (
    <div className="app-chat-meta">
      {pinned && <Mark label={t('pinned')} icon={<Pin />} />}
      {saved && !remindAt && <Mark label={t('saved')} icon={<Bookmark />} />}
      {saved && remindAt && (
        <Mark label={t('reminderAt', { time: fullTime(remindAt) })} icon={<AlarmClock />} />
      )}
      {last && (pending ? t('sending') : <time dateTime={sentAt}>{shortTime(sentAt)}</time>)}
      {last && isOwnAndSent && seenBy && <Ticks seenBy={seenBy} />}
    </div>
  );
}

/**
 * The icon has no text, so the label serves as both accessible name and visible tip.
 */
function Mark({ label, icon }: { label: string; icon: ReactNode }) {
  return (
    <span role="img" aria-label={label} data-tip={label}>
      {icon}
    </span>
  );
}

/**
 * One name in `seenBy` is enough for the double tick.
 */
function Ticks({ seenBy }: { seenBy: readonly string[] }) {
  const t = useMessengerText();
  const isSeen = seenBy.length > 0;
  const label = isSeen ? t('seenBy', { names: joinNames(seenBy) }) : t('delivered');
  return (
    <span className="app-chat-ticks" data-seen={isSeen || undefined} data-tip={label}>
      {isSeen ? <CheckCheck /> : <Check />}
      <span className="vk-visually-hidden">{label}</span>
    </span>
  );
}
