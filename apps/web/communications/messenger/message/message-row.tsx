import { type MouseEvent, memo, useRef, useState } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { MessageActions } from './message-actions.tsx';
import { MessageBubble } from './message-bubble.tsx';
import { Acknowledgement, FailedNotice, LinesAbove, ThreadLink } from './message-lines.tsx';
import { MessageMeta } from './message-meta.tsx';
import { Reactions } from './message-reactions.tsx';
import { isMine } from './message-rules.ts';
import { type MessageProps, rowViewKey } from './row-context.ts';
import './message-row.css';
import '#communications/messenger/thread/message-log.css';

interface MessageRowProps extends MessageProps {
  /** Of its sender's group. */
  last: boolean;
  /** Only of the member's own latest message, and only with read receipts. */
  seenBy: readonly string[] | null;
  /** From `rowViewKey`. */
  viewKey: string;
}

const CONTROLS = 'a, button, input, textarea, audio, video, [role="slider"], [popover]';

export const MessageRow = memo(Row, showsTheSame);

function Row({ message, context, last, seenBy }: MessageRowProps) {
  const row = useRef<HTMLDivElement>(null);
  // Thousands of rows may be loaded: each gets its toolbar when pointer or focus first come to it.
  const [isVisited, setVisited] = useState(false);
  const [isTapped, setTapped] = useState(false);
  const { id, priority = 'normal', deletedAt, pending, failed } = message;
  const isEdited = context.editing === id && !deletedAt;
  // The service knows nothing of a message that was not sent, so nothing can be done with it.
  const hasActions = !deletedAt && !pending && !failed && !isEdited;
  const parts = { message, context };

  function tap({ target }: MouseEvent) {
    const isOnControl = target instanceof Element && target.closest(CONTROLS);
    if (!isOnControl && matchMedia('(hover: none)').matches) setTapped(!isTapped);
  }

  return (
    // biome-ignore lint/a11y: the keyboard shows the same actions by focusing the bubble
    <div
      ref={row}
      id={`msg-${id}`}
      className="app-chat-msg"
      data-mine={isMine(message, context.userId) || undefined}
      data-highlight={context.highlight === id || undefined}
      data-priority={priority === 'normal' ? undefined : priority}
      data-actions={isTapped || undefined}
      onPointerOver={() => setVisited(true)}
      onFocus={() => setVisited(true)}
      onClick={tap}
    >
      {!deletedAt && <LinesAbove {...parts} />}
      <div className="app-chat-line">
        {isEdited ? context.renderEditor(message) : <MessageBubble {...parts} />}
        {hasActions && isVisited && <MessageActions {...parts} row={row} />}
      </div>
      {failed && <FailedNotice {...parts} />}
      {!deletedAt && <Reactions {...parts} />}
      {!deletedAt && priority === 'urgent' && <Acknowledgement {...parts} />}
      {context.onThread && <ThreadLink {...parts} />}
      <MessageMeta {...parts} last={last} seenBy={seenBy} />
    </div>
  );
}

function showsTheSame(before: MessageRowProps, after: MessageRowProps): boolean {
  return (
    before.message === after.message &&
    before.context === after.context &&
    before.last === after.last &&
    before.viewKey === after.viewKey &&
    before.seenBy?.join('|') === after.seenBy?.join('|')
  );
}

interface MessageLineProps extends MessageProps {
  /** Its place in its sender's group. */
  first: boolean;
  last: boolean;
  showsName: boolean;
  seenBy?: readonly string[] | null;
}

/** A row and, at the head of somebody else's group, their face and name. */
export function MessageLine(props: MessageLineProps) {
  const t = useMessengerText();
  const { message, context, first, last, showsName, seenBy = null } = props;
  const { name, senderUserId } = message;
  const isMine = senderUserId === context.userId;
  const introduces = first && !isMine;
  return (
    // The eye knows by side and face whose words these are, the ear only by this name.
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div
      role="group"
      aria-label={isMine ? t('you') : name}
      className="app-chat-turn"
      data-first={first || undefined}
      data-own={isMine || undefined}
    >
      {introduces && <Avatar size="sm" name={name} seed={senderUserId} />}
      {introduces && showsName && (
        <p className="app-chat-sender">
          <bdi>{name}</bdi>
        </p>
      )}
      <MessageRow {...{ message, context, last, seenBy }} viewKey={rowViewKey(message, context)} />
    </div>
  );
}
