/*
 * Shows the selected conversation as a pane with head, log, notices and a place to write. Thread
 * owns what is in progress, namely the reply, the edit, the opened image and the message to
 * forward, and gives the rows the callbacks that change it through one shared context. The
 * engine's messages, less those that the deletion hook hides, go through LogContent to
 * MessageDays.
 */
import { ArrowDown } from 'lucide-react';
import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { ImageViewer } from '#communications/image-viewer.tsx';
import { WritingPlace } from '#communications/messenger/composer/message-composer.tsx';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import { conversationTitle } from '#communications/messenger/conversation-rules.ts';
import {
  type MessageRowContext,
  useSteadyContext,
} from '#communications/messenger/message/row-context.ts';
import { joinNames, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead } from '#communications/messenger/pane.tsx';
import { usePartnerMark } from '#communications/messenger/use-partner-mark.ts';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { ForwardDialog } from './forward-dialog.tsx';
import { MessageDays } from './message-days.tsx';
import { MessageEditor } from './message-editor.tsx';
import { MessageLog } from './message-log.tsx';
import { lastEditable, statusLine } from './thread-rules.ts';
import { useMessageJump } from './use-message-jump.ts';
import { useScrollAnchor } from './use-scroll-anchor.ts';
import { useUndoableDeletion } from './use-undoable-deletion.ts';

interface ConversationThreadProps {
  engine: ChatEngine;
  org: string;
  userId: string;
  onBack?(): void;
  actions?: ReactNode;
  /**
   * Counts as true when left out; false takes the onThread callback from the rows.
   */
  canThread?: boolean;
  jumpTarget?: string | null;
}

type ThreadProps = ConversationThreadProps & { conversation: Conversation };

/** Nothing of one conversation, be it a reply, an edit or a place, carries over into the next. */
export function ConversationThread(props: ConversationThreadProps) {
  const { selected } = props.engine;
  // A changed id is a changed key, so React builds a new Thread whose state and refs start over.
  // With nothing selected, nothing is drawn.
  return selected && <Thread key={selected.id} {...props} conversation={selected} />;
}

function Thread(props: ThreadProps) {
  const t = useMessengerText();
  const { engine, org, userId, conversation, canThread = true, jumpTarget } = props;
  const [replyTo, setReplyTo] = useState<ChatMessage | null>(null);
  // The key holds the conversation's id, so an unfinished edit belongs to this conversation alone.
  // Setting undefined ends the edit, and the default turns that into null.
  const [editing = null, setEditing] = useKeptState<string>(`chat/${conversation.id}/edited`);
  const [image, setImage] = useState<{ source: string; name: string } | null>(null);
  const [forwarded, setForwarded] = useState<ChatMessage | null>(null);
  const deletion = useUndoableDeletion(engine.remove);
  // One ref to the log is shared: the scroll anchor provides it, the jump works on it and
  // goOnWriting starts its search there. MessageLog must therefore keep passing it on to its
  // element.
  const { log, onScroll, hasNews, showLatest } = useScrollAnchor(engine, userId);
  const { highlight, jump } = useMessageJump(engine, log, jumpTarget);
  // The array stays the same object until the messages or the hidden ids change, which spares
  // MessageDays from grouping them again on every other render.
  const messages = useMemo(
    () => engine.messages.filter(({ id }) => !deletion.hiddenIds.includes(id)),
    [engine.messages, deletion.hiddenIds],
  );

  function goOnWriting(): void {
    // The input is looked up in the DOM, from the log to the section around both, because the
    // composer is given no ref. If there is no input, nothing happens.
    log.current?.closest('section')?.querySelector<HTMLElement>('.app-chat-input')?.focus();
  }

  function endEditing(id: string): void {
    // An id other than the edited one is ignored: a save ends after an await, and by then the edit
    // may have moved on to another message. The context is declared further down, which works
    // because this runs only after rendering.
    if (context.editing !== id) return;
    setEditing(undefined);
    goOnWriting();
  }

  // MessageDays does not compare the context when it decides what to redraw. A value added here
  // that changes how rows look has to go into its view key as well. With a read-only engine the
  // callbacks for replying, editing, forwarding and deleting are absent.
  const context = useSteadyContext({
    ...{ engine, org, userId, conversation, editing, highlight },
    onThread: canThread ? engine.openThread : undefined,
    ...(!engine.isReadOnly && {
      onReply: setReplyTo,
      onEdit: ({ id }: ChatMessage) => setEditing(id),
      onForward: setForwarded,
      onDelete: deletion.start,
    }),
    onOpenImage: (source, name) => setImage({ source, name }),
    onJump: jump,
    renderEditor: (message) => (
      <MessageEditor message={message} onSave={engine.edit} onEnd={() => endEditing(message.id)} />
    ),
  });

  const title = conversationTitle(conversation, t);
  return (
    <section className="app-chat-pane app-chat-thread" aria-label={title}>
      <ThreadHead {...props} />
      <MessageLog ref={log} isLoading={engine.threadLoading} onScroll={onScroll}>
        <LogContent messages={messages} context={context} />
      </MessageLog>
      {hasNews && (
        <div className="app-chat-latest">
          <SecondaryButton size="sm" icon={<ArrowDown />} onClick={showLatest}>
            {t('latest')}
          </SecondaryButton>
        </div>
      )}
      {deletion.canUndo && (
        <DeletedNotice
          key={deletion.hiddenIds.at(-1)}
          onUndo={deletion.undo}
          onFocusLost={goOnWriting}
        />
      )}
      <ErrorLine engine={engine} />
      <WritingPlace
        {...{ engine, conversation, userId, replyTo }}
        onCancelReply={() => setReplyTo(null)}
        onEditLast={() => setEditing(lastEditable(messages, userId)?.id)}
      />
      {image && <ImageViewer {...image} onClose={() => setImage(null)} />}
      {forwarded && (
        <ForwardDialog
          {...{ engine, userId }}
          message={forwarded}
          onClose={() => setForwarded(null)}
        />
      )}
    </section>
  );
}

interface DeletedNoticeProps {
  onUndo(): void;
  onFocusLost(): void;
}

/** Whoever deletes by key loses the message's menu with it, and has little time for "Undo". */
function DeletedNotice({ onUndo, onFocusLost }: DeletedNoticeProps) {
  const t = useMessengerText();
  const button = useRef<HTMLButtonElement>(null);
  // The cleanup below is set up once, on mounting; the effect event lets it still call the latest
  // onFocusLost.
  const goOn = useEffectEvent(onFocusLost);
  // The cleanup of a layout effect runs while the button is still in the page and can hold the
  // focus. That of a passive effect would come after the removal, when the focus is already gone.
  useLayoutEffect(() => {
    const undo = button.current;
    return () => {
      // Only a button focused by keyboard passes its focus on. The microtask waits until React is
      // through with the removal.
      if (undo?.matches(':focus-visible')) queueMicrotask(() => goOn());
    };
  }, []);
  useEffect(() => {
    const undo = button.current;
    // Focus that still lies somewhere, for example in the input, stays there.
    if (!undo || !isFocusLost()) return;
    undo.focus({ preventScroll: true });
    // After a press by mouse or finger, the next key is meant for something else.
    if (!undo.matches(':focus-visible')) undo.blur();
  }, []);
  return (
    <div className="app-chat-notice" role="status">
      {t('deleted')}
      <Button ref={button} variant="tertiary" size="sm" onClick={onUndo}>
        {t('undo')}
      </Button>
    </div>
  );
}

function ThreadHead({ engine, conversation, userId, onBack, actions }: ThreadProps) {
  const t = useMessengerText();
  const names = joinNames(engine.typing.map(({ name }) => name));
  // As long as somebody is typing, their names take the place of the status line; the same test
  // sets data-typing on the note.
  const status = names ? t('typing', { names }) : statusLine(conversation, userId, t);
  // If the partner has a mark, it stands before the status. It is isolated there, so that its
  // writing direction cannot reorder the dot and the status behind it.
  const mark = usePartnerMark(engine.conversations, userId)(conversation);
  return (
    <PaneHead
      title={conversationTitle(conversation, t)}
      avatar={<ConversationAvatar conversation={conversation} userId={userId} size="sm" />}
      note={
        <p data-typing={names ? '' : undefined}>
          <bdi>{mark ? `${isolateText(mark)} · ${status}` : status}</bdi>
        </p>
      }
      onBack={onBack}
    >
      {actions}
    </PaneHead>
  );
}

function LogContent(props: { messages: readonly ChatMessage[]; context: MessageRowContext }) {
  const t = useMessengerText();
  const { engine, conversation, userId } = props.context;
  // Has to come before the check for a failure, which would otherwise show on each first load of a
  // conversation with messages. Messages that are already there stay visible during a reload.
  if (props.messages.length === 0 && engine.threadLoading) return <SkeletonLines rows={4} />;
  // A last message but an empty log means that loading failed. This asks the engine's list and not
  // the filtered one: if the only message has just been deleted, the engine still holds one, and
  // the greeting shows instead of an error.
  if (engine.messages.length === 0 && conversation.lastMessage) {
    const reopen = () => engine.open(conversation.id);
    const retry = <SecondaryButton onClick={reopen}>{t('retry')}</SecondaryButton>;
    return <EmptyState title={t('loadFailed')} action={retry} />;
  }
  if (props.messages.length === 0) {
    return (
      <div className="app-chat-hello">
        <ConversationAvatar conversation={conversation} userId={userId} size="xl" />
        <b dir="auto">{conversationTitle(conversation, t)}</b>
        <p dir="auto">{conversation.description || t('sayHello')}</p>
      </div>
    );
  }
  return (
    <>
      {engine.cursor && (
        <div className="app-chat-earlier">
          <Button
            variant="tertiary"
            size="sm"
            disabled={engine.loadingEarlier}
            onClick={engine.loadEarlier}
          >
            {t('loadEarlier')}
          </Button>
        </div>
      )}
      <MessageDays {...props} readMark={engine.readMark} />
    </>
  );
}
