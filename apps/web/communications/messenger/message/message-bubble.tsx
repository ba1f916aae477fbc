/*
 * Draws the body of one message. The bubble frame carries state attributes for styling, the full
 * send time as its title and a tab stop, then holds either a deletion notice or the content.
 * Content turns mentioned ids into names and lays out poll, text and attachments in that order.
 */
import { withOwnInvitation } from '#communications/messenger/call-invitation.ts';
import { useMessageTimes, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ChatRichText } from '#communications/messenger/rich-text/chat-rich-text.tsx';
import { MessageAttachments } from './message-attachments.tsx';
import { isMine } from './message-rules.ts';
import { PollCard } from './poll-card.tsx';
import type { MessageProps } from './row-context.ts';

export function MessageBubble({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { fullTime } = useMessageTimes();
  const { pending, failed, deletedAt, deletedAs, poll, editedAt } = message;
  // The first true state wins, so a message both pending and deleted counts as pending. Undefined
  // leaves the attribute out altogether. A deleted poll loses its poll styling too, since only the
  // notice is drawn.
  return (
    <div
      className="app-chat-bubble"
      data-state={
        (pending && 'pending') || (failed && 'failed') || (deletedAt && 'deleted') || undefined
      }
      data-kind={poll && !deletedAt ? 'poll' : undefined}
      title={fullTime(message.sentAt)}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: its focus shows the message's actions
      tabIndex={0}
    >
      {deletedAt ? (
        <em className="app-chat-deleted">
          {t(deletedAs === 'moderator' ? 'deletedByModerator' : 'deletedMessage')}
        </em>
      ) : (
        <Content message={message} context={context} />
      )}
      {editedAt && !deletedAt && <span className="app-chat-edited">{t('edited')}</span>}
    </div>
  );
}

function Content({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { body, poll, mentions } = message;
  // Ids in the mentions that match no participant are dropped. Names come from the conversation,
  // which is why rowViewKey includes the participants for messages with mentions.
  const mentioned = context.conversation.participants.flatMap(({ userId, name }) =>
    userId && mentions?.includes(userId) ? [{ userId, name }] : [],
  );
  // PollCard renders nothing without a poll, and with one the body is not drawn. The arrow around
  // onOpenImage reads the handler at the click, as the steady context requires.
  return (
    <>
      <PollCard message={message} context={context} />
      {body && !poll && (
        <ChatRichText
          text={withOwnInvitation(body, t)}
          mentions={mentioned}
          selfId={context.userId}
        />
      )}
      <MessageAttachments
        message={message}
        org={context.org}
        mine={isMine(message, context.userId)}
        onOpenImage={(url, name) => context.onOpenImage(url, name)}
      />
    </>
  );
}
