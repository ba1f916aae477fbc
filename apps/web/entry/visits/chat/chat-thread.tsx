/*
 * Draws an open conversation: its messages and the line to write the next one. Neither part keeps
 * state of its own; messages and draft come in as props, and joining, resending, typing and
 * sending go out through callbacks. A message can carry a button to join a meeting or, after a
 * failed send, one to send it again.
 */
import { Video } from 'lucide-react';
import { type FormEvent, useEffect, useRef } from 'react';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { useLiveLog } from '#core/browser/use-live-log.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { formatTime } from '#rules/texts/formats.ts';
import { isOwnMessage, meetingIdFromText } from '#rules/visitors/visit-chat-rules.ts';

/**
 * Limits the raw text of the input, before it is trimmed.
 */
const LONGEST_MESSAGE = 8000;

interface MessageActions {
  visitId: string;
  isJoining: boolean;
  onJoin(meetingId: string): void;
  onResend(message: ChatMessage): void;
}

export function Messages({
  messages,
  ...actions
}: MessageActions & { messages: readonly ChatMessage[] | undefined }) {
  const live = useLiveLog(!messages);
  const list = useRef<HTMLOListElement>(null);
  const newest = messages?.at(-1);
  // Depends on the newest message rather than the whole list, so a refresh that keeps the same
  // last object does not pull a reader back down from older messages.
  useEffect(() => {
    if (newest) list.current?.scrollTo({ top: list.current.scrollHeight });
  }, [newest]);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, so the keyboard must reach it
    <ol ref={list} className="visit-chat-messages" aria-live={live} tabIndex={0}>
      {messages
        ?.filter(({ deletedAt }) => !deletedAt)
        .map((message) => (
          <Message key={message.id} message={message} {...actions} />
        ))}
    </ol>
  );
}

function Message({
  message,
  visitId,
  isJoining,
  onJoin,
  onResend,
}: MessageActions & { message: ChatMessage }) {
  const { v, language } = useVisitText();
  const isOwn = isOwnMessage(message, visitId);
  // False for the visitor's own messages, so a meeting mentioned in one's own text gets no join
  // button.
  const meetingId = !isOwn && meetingIdFromText(message.body);
  return (
    <li data-own={isOwn}>
      {!isOwn && <bdi className="vk-note">{message.name}</bdi>}
      <p dir="auto">{message.body}</p>
      {meetingId && (
        <SecondaryButton
          size="sm"
          icon={<Video />}
          disabled={isJoining}
          onClick={() => onJoin(meetingId)}
        >
          {v('joinMeeting')}
        </SecondaryButton>
      )}
      <time className="vk-note" dateTime={message.sentAt}>
        {formatTime(message.sentAt, language)}
      </time>
      {message.failed && (
        <Button size="sm" variant="danger" onClick={() => onResend(message)}>
          {v('visitChatFailed')}
        </Button>
      )}
    </li>
  );
}

/**
 * The draft belongs to the parent, which lets it outlive the composer when the visitor goes back
 * to the list.
 */
interface ComposerProps {
  draft: string;
  onDraft(text: string): void;
  onSend(body: string): void;
}

export function Composer({ draft, onDraft, onSend }: ComposerProps) {
  const { v } = useVisitText();
  // Only spaces count as nothing: the button is then disabled, and browsers do not submit on Enter
  // while a form's default button is disabled.
  const body = draft.trim();

  function submit(event: FormEvent) {
    event.preventDefault();
    // Clearing the draft first is harmless to the message, since body was fixed in this render: a
    // draft of ' hi ' is cleared and 'hi' is sent.
    onDraft('');
    onSend(body);
  }

  return (
    <form className="visit-chat-composer" onSubmit={submit}>
      <TextInput
        autoFocus
        value={draft}
        onChange={onDraft}
        maxLength={LONGEST_MESSAGE}
        placeholder={v('visitChatPlaceholder')}
        aria-label={v('visitChatPlaceholder')}
      />
      <PrimaryButton type="submit" disabled={!body}>
        {v('visitChatSend')}
      </PrimaryButton>
    </form>
  );
}
