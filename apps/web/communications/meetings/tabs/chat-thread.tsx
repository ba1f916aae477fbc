/*
 * Shows one conversation inside the meeting panel and lets the member write in it. Messages,
 * paging, drafts, sending and retrying all belong to the ChatEngine passed in; the components here
 * keep no state of their own. ChatThread draws the log and below it either the Composer or a note
 * that the chat is read only. A failed message calls back into the engine to be sent again.
 */
import type { SubmitEvent } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useChatDraft } from '#communications/chat/use-chat-draft.ts';
import { messageContent } from '#communications/messenger/conversation-rules.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { useLiveLog } from '#core/browser/use-live-log.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useTabText } from './tab-texts.ts';

interface ChatThreadProps {
  engine: ChatEngine;
  conversationId: string;
  userId: string;
}

export function ChatThread({ engine, conversationId, userId }: ChatThreadProps) {
  const { t } = useTabText();
  // A cursor means that earlier messages can be fetched, and without one the button is gone. An
  // empty list reads as loading or as an empty thread depending on threadLoading.
  const { messages, cursor, busy, threadLoading } = engine;
  // The aria-live value depends on whether the thread is loading, so that a whole history arriving
  // at once can be treated differently from a single new message.
  const live = useLiveLog(threadLoading);
  return (
    <>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard */}
      <div className="cm-chat-log" role="log" aria-live={live} tabIndex={0}>
        <div>
          {cursor && (
            <Button size="sm" disabled={busy} onClick={() => engine.loadEarlier()}>
              {t('chatLoadEarlier')}
            </Button>
          )}
          {messages.length === 0 && (
            <p className="vk-note">{t(threadLoading ? 'cmLoading' : 'chatEmptyThread')}</p>
          )}
          {messages.map((message) => (
            <Message
              key={message.id}
              message={message}
              isMine={message.senderUserId === userId}
              onRetry={() => engine.retry(message)}
            />
          ))}
        </div>
      </div>
      {engine.isReadOnly ? (
        <p className="vk-note">{t('readOnly')}</p>
      ) : (
        <Composer engine={engine} conversationId={conversationId} />
      )}
    </>
  );
}

/**
 * Draws one message in its state: pending, failed, deleted or sent.
 */
function Message({
  message,
  isMine,
  onRetry,
}: {
  message: ChatMessage;
  isMine: boolean;
  onRetry(): void;
}) {
  const { t, language } = useTabText();
  const { name, body, sentAt, pending, failed, deletedAt } = message;
  // A failed message turns into a real button, so that retrying also works by keyboard; any other
  // stays a div without a click handler.
  const Element = failed ? 'button' : 'div';
  // While a message is pending the word for sending takes the place of the time. A failure
  // outranks both where this is drawn.
  const time = pending
    ? t('chatSending')
    : formatDateTime(sentAt, language, { hour: '2-digit', minute: '2-digit' });
  // This small view draws words only, so anything else is named.
  const wordless = messageContent({ kind: message.poll ? 'poll' : 'text', body }, t);
  // The data attributes are undefined rather than false when they do not apply, because React
  // would write data-mine="false" and a style selecting on the bare attribute would match. A
  // deleted message shows its notice even if a body is still there.
  return (
    <Element
      type={failed ? 'button' : undefined}
      className="cm-chat-message"
      data-mine={isMine || undefined}
      data-pending={pending || undefined}
      data-failed={failed || undefined}
      onClick={failed ? onRetry : undefined}
    >
      <small className="vk-note">
        <bdi>{isMine ? t('chatYou') : name}</bdi> · {failed ? t('chatFailed') : time}
      </small>
      <span dir="auto">
        <WrittenText>{deletedAt ? t('deletedMessage') : body || wordless}</WrittenText>
      </span>
    </Element>
  );
}

/**
 * The text lives in the engine under its conversation id, so typing goes out through setDraft and
 * comes back through useChatDraft.
 */
function Composer({ engine, conversationId }: Omit<ChatThreadProps, 'userId'>) {
  const { t } = useTabText();
  const draft = useChatDraft(engine, conversationId);
  function send(event: SubmitEvent): void {
    // Otherwise the browser would submit the form itself and load the page anew, which would break
    // off a running meeting.
    event.preventDefault();
    void engine.send(conversationId, draft.trim());
  }
  // Spaces alone leave the button disabled. That also stops the Enter key, since browsers do not
  // submit a form whose default button is disabled.
  return (
    <form className="cm-chat-composer" onSubmit={send}>
      <TextInput
        aria-label={t('chatMessagePlaceholder')}
        placeholder={t('chatMessagePlaceholder')}
        maxLength={CHAT_LIMITS.body}
        value={draft}
        onChange={(text) => engine.setDraft(conversationId, text)}
      />
      <SecondaryButton type="submit" disabled={engine.busy || !draft.trim()}>
        {t('chatSend')}
      </SecondaryButton>
    </form>
  );
}
