/*
 * Sets a message row into its sender's group. The place in the group and the sender decide whether
 * a face and a name go before the row, and the same two facts are put on the wrapper as data
 * attributes.
 */
import { MessageRow } from '#communications/messenger/message/message-row.tsx';
import { type MessageProps, rowViewKey } from '#communications/messenger/message/row-context.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import './message-log.css';

interface MessageLineProps extends MessageProps {
  /** Its place in its sender's group. */
  first: boolean;
  last: boolean;
  showsName: boolean;
  seenBy?: readonly string[] | null;
}

/** A row and, at the head of somebody else's group, their face and name. */
export function MessageLine(props: MessageLineProps) {
  const { message, context, first, last, showsName, seenBy = null } = props;
  const { name, senderUserId } = message;
  const isMine = senderUserId === context.userId;
  const introduces = first && !isMine;
  // With undefined React leaves a data attribute out, whereas false would be written as "false"
  // and still match a selector for its presence.
  return (
    <div className="app-chat-turn" data-first={first || undefined} data-own={isMine || undefined}>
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
