/*
 * Shows one thread beside its conversation: the root message, a divider with the number of
 * replies, the replies, and a place to write another. The outer component waits until the engine
 * has both a root and a selected conversation, then mounts a fresh inner one for each root. The
 * inner one tells the engine while it is on screen, gives all rows one shared context, and keeps
 * the newest reply in view.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { ImageViewer } from '#communications/image-viewer.tsx';
import { WritingPlace } from '#communications/messenger/composer/message-composer.tsx';
import { conversationTitle } from '#communications/messenger/conversation-rules.ts';
import { MessageLine } from '#communications/messenger/message/message-row.tsx';
import { useSteadyContext } from '#communications/messenger/message/row-context.ts';
import { repliesLabel, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead } from '#communications/messenger/pane.tsx';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { MessageLog } from './message-log.tsx';

interface ThreadPanelProps {
  engine: ChatEngine;
  org: string;
  userId: string;
  onClose(): void;
}

export function ThreadPanel(props: ThreadPanelProps) {
  const { threadRoot, selected } = props.engine;
  if (!threadRoot || !selected) return null;
  // The key remounts everything when another thread opens, so an open picture or a scroll position
  // is not carried over.
  return <Replies key={threadRoot.id} {...props} root={threadRoot} conversation={selected} />;
}

function Replies(props: ThreadPanelProps & { root: ChatMessage; conversation: Conversation }) {
  const t = useMessengerText();
  const { engine, org, userId, onClose, root, conversation } = props;
  const replies = engine.threadMessages;
  const log = useRef<HTMLDivElement>(null);
  const { setThreadShown } = engine;
  // The cleanup withdraws the report on unmount, which includes the switch to another root. The
  // setter is taken out of the engine first so that a new engine object alone does not repeat the
  // effect.
  useEffect(() => {
    setThreadShown(true);
    return () => setThreadShown(false);
  }, [setThreadShown]);
  // Set only in the desktop application; elsewhere pictures open in a new tab.
  const [image, setImage] = useState<{ source: string; name: string } | null>(null);
  // Editing and highlighting are switched off for rows in the thread, and a read-only engine
  // leaves them without a way to delete.
  const context = useSteadyContext({
    ...{ engine, org, userId, conversation, editing: null, highlight: null },
    onDelete: engine.isReadOnly ? undefined : engine.remove,
    onOpenImage(source, name) {
      // The desktop application would load a new window of its own origin in place of itself.
      if (isDesktop) setImage({ source, name });
      else window.open(source, '_blank', 'noopener');
    },
    // Looks only inside this log, because the same message may have a row in the main conversation
    // too. An id with no row here does nothing. The id is escaped since it may hold characters
    // that a selector would misread.
    onJump: (id) =>
      log.current
        ?.querySelector(`#${CSS.escape(`msg-${id}`)}`)
        ?.scrollIntoView({ block: 'nearest' }),
    // The context wants an editor, but with `editing` null there is none to draw.
    renderEditor: () => null,
  });
  // Each row counts as both first and last of its group, so every message shows its sender, even
  // after another by the same person.
  const line = (message: ChatMessage) => (
    <MessageLine key={message.id} message={message} context={context} first last showsName />
  );

  const newestId = replies.at(-1)?.id;
  // Runs before the browser paints, so the log is not seen at its old position. It depends on the
  // id alone: a reply that is edited does not scroll, a new one does. With no replies the root
  // stays at the top.
  useLayoutEffect(() => {
    if (newestId) log.current?.scrollTo({ top: log.current.scrollHeight });
  }, [newestId]);

  return (
    <section className="app-chat-pane app-chat-replies" aria-label={t('thread')}>
      <PaneHead
        title={t('thread')}
        note={
          <p>
            <bdi>{conversationTitle(conversation, t)}</bdi>
          </p>
        }
        onClose={onClose}
      />
      <MessageLog ref={log} isLoading={replies.length === 0 && Boolean(root.replyCount)}>
        {line(root)}
        <p className="app-chat-divider">{repliesLabel(replies.length, t)}</p>
        {replies.map(line)}
      </MessageLog>
      <ErrorLine engine={engine} />
      <WritingPlace {...{ engine, conversation, userId }} thread />
      {image && <ImageViewer {...image} onClose={() => setImage(null)} />}
    </section>
  );
}
