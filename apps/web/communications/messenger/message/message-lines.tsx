/*
 * Supplies the strips around a message bubble: its origin, priority and quoted message above, and
 * below it the failure notice, the acknowledgement and the link to its thread. Row decides which
 * of them to mount, and some also return nothing by themselves when the message lacks their data.
 * Text comes from the messenger's translations, while clicks go to the engine or to a handler of
 * the context. Buttons whose label would read the same in many rows carry spokenMessage as a
 * description, so a screen reader can tell which message they act on.
 */
import { CheckCheck, CircleAlert, Flag, Forward, Reply } from 'lucide-react';
import {
  joinNames,
  repliesLabel,
  useMessageTimes,
  useMessengerText,
} from '#communications/messenger/messenger-texts.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { AvatarGroup } from '#core/kit/page/avatar.tsx';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { isMine, spokenMessage } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';
import './message-lines.css';

/**
 * Each strip appears independently, so a forwarded urgent reply shows all three. The quote falls
 * back in order: a notice if the quoted message was deleted, then its plain text, then the word
 * for an attachment when that text is empty.
 */
export function LinesAbove({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { forwarded, priority, replyTo } = message;
  return (
    <>
      {forwarded && (
        <div className="app-chat-forwarded">
          <Forward />
          {t('forwardedFrom', { name: forwarded.name })}
        </div>
      )}
      {priority && priority !== 'normal' && (
        <div className="app-chat-priority" data-level={priority}>
          {priority === 'urgent' ? <CircleAlert /> : <Flag />}
          {t(priority)}
        </div>
      )}
      {replyTo && (
        <>
          <div className="app-chat-replied">
            <Reply />
            {t('repliedTo', { name: replyTo.name })}
          </div>
          <button
            type="button"
            className="app-chat-quote"
            onClick={() => context.onJump(replyTo.id)}
          >
            <span dir="auto">
              {replyTo.deleted
                ? t('deletedMessage')
                : richTextToPlain(replyTo.body) || t('attachment')}
            </span>
          </button>
        </>
      )}
    </>
  );
}

export function FailedNotice({ message, context }: MessageProps) {
  const t = useMessengerText();
  // Shared by both buttons. The const assertion keeps 'sm' a literal type, which a plain object
  // would widen to string.
  const button = { size: 'sm', 'aria-description': spokenMessage(message) } as const;
  return (
    <div className="app-chat-failed">
      <CircleAlert />
      {t('notSent')}
      <Button {...button} variant="tertiary" onClick={() => context.engine.retry(message)}>
        {t('sendAgain')}
      </Button>
      <Button {...button} variant="ghost" onClick={() => context.engine.discard(message)}>
        {t('remove')}
      </Button>
    </div>
  );
}

/**
 * The sender, and a reader who has already acknowledged, see the count with the names as a tip.
 * Everybody else gets the button. When joinNames yields an empty string, the tip attribute is left
 * out.
 */
export function Acknowledgement({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { acks } = message;
  if (!acks) return null;
  return (
    <div className="app-chat-ack">
      {acks.mine || isMine(message, context.userId) ? (
        <span data-tip={joinNames(acks.names) || undefined}>
          <CheckCheck />
          {t('acknowledgedBy', { n: acks.count })}
        </span>
      ) : (
        <Button
          variant="primary"
          size="sm"
          aria-description={spokenMessage(message)}
          onClick={() => context.engine.ack(message)}
        >
          {t('acknowledge')}
        </Button>
      )}
    </div>
  );
}

export function ThreadLink({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { shortTime } = useMessageTimes();
  const { replyCount, threadPeople = [], lastReplyAt } = message;
  // Covers zero as well as a missing count, so a message without replies gets no link.
  if (!replyCount) return null;
  // Faces are seeded by user id, the same seed MessageLine gives a sender's avatar.
  const people = threadPeople.map(({ userId, name }) => ({ name, seed: userId }));
  return (
    <button
      type="button"
      className="app-chat-threadlink"
      aria-description={spokenMessage(message)}
      onClick={() => context.onThread?.(message)}
    >
      {people.length > 0 && <AvatarGroup people={people} />}
      <b>{repliesLabel(replyCount, t)}</b>
      {lastReplyAt && <time dateTime={lastReplyAt}>{shortTime(lastReplyAt)}</time>}
    </button>
  );
}
