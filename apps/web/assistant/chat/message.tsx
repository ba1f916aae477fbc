/*
 * Draws one chat message in a bubble, with its sources, its proposed actions and the buttons to
 * copy, rate or retry. Bubble is also used on its own for text that is not yet a stored message,
 * such as a streaming answer. Ratings go straight to the conversation, while a retry goes up
 * through onSend like any other question.
 */
import { Check, Copy, RotateCw, ThumbsDown, ThumbsUp } from 'lucide-react';
import { memo, type ReactNode } from 'react';
import { Link } from 'react-router';
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { RichText } from '#assistant/rich-text/rich-text.tsx';
import type { AssistantMessage, Citation } from '#contracts/assistant/assistant.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { Conversation } from './conversation.ts';
import { MessageActions } from './message-actions.tsx';
import './message.css';

const COPIED_MS = 1500;

/**
 * The author decides both the accessible name and whether there is an avatar, so employee has no
 * effect on a user's bubble.
 */
export function Bubble({
  author,
  employee,
  children,
}: {
  author: AssistantMessage['role'];
  employee?: string | undefined;
  children: ReactNode;
}) {
  const { z } = useAssistantText();
  return (
    <article
      className="ai-message"
      data-role={author}
      aria-label={z(author === 'user' ? 'you' : 'aiBadge')}
    >
      {author === 'assistant' && <AssistantAvatar size={28} employee={employee} />}
      <div className="ai-bubble">{children}</div>
    </article>
  );
}

interface MessageProps {
  chat: Conversation;
  message: AssistantMessage;
  /** Who answers, unless it is Ailune. */
  partner: string | undefined;
  /** The question that Retry sends, where it is offered. */
  retried: string | undefined;
  onSend(text: string): void;
  onDecided(): void;
}

/**
 * memo compares props by identity. The conversation keeps the same object for messages that a
 * rating or a decision does not touch, so those need not draw again, provided the callbacks are
 * stable too.
 */
export const Message = memo(function Message(props: MessageProps) {
  const { chat, message, partner, onDecided } = props;
  const { z } = useAssistantText();
  // An answer stopped before its first piece of text has an empty body, and the stopped text takes
  // its place. One stopped halfway shows the text it has.
  const { role, body, status, citations, actions } = message;
  return (
    <Bubble author={role} employee={partner}>
      <RichText text={body || (status === 'stopped' ? z('stopped') : '')} />
      {citations.length > 0 && <Sources citations={citations} />}
      {actions.length > 0 && <MessageActions chat={chat} message={message} onDecided={onDecided} />}
      {role === 'assistant' && <Tools {...props} />}
    </Bubble>
  );
});

function Sources({ citations }: { citations: Citation[] }) {
  const { z } = useAssistantText();
  // A citation's href is relative to the company's home and has no leading slash, because one is
  // put between the two. Without an href the label is plain text.
  const home = companyHomePath(useWorkspace().organizationId);
  return (
    <ul className="ai-chips ai-sources" aria-label={z('sources')}>
      {citations.map(({ type, id, label, href }) => (
        <li key={`${type} ${id}`} dir="auto">
          {href ? <Link to={`${home}/${href}`}>{label}</Link> : <span>{label}</span>}
        </li>
      ))}
    </ul>
  );
}

/**
 * The same click sets and clears a rating: helpful turns -1 or null into 1, and 1 back into null.
 * The active state follows the message in the store, which changes before the service has replied.
 */
function Tools({ chat, message, retried, onSend }: MessageProps) {
  const { z } = useAssistantText();
  const [copied, setCopied] = useFleeting<true>(COPIED_MS);
  // The label changes only when the copy succeeded; otherwise the button stays as it was.
  const copy = async () => (await copyToClipboard(message.body)) && setCopied(true);
  return (
    <div className="ai-tools">
      <Button size="sm" variant="ghost" icon={copied ? <Check /> : <Copy />} onClick={copy}>
        {z(copied ? 'copied' : 'copy')}
      </Button>
      <IconButton
        size="sm"
        label={z('helpful')}
        icon={<ThumbsUp />}
        active={message.feedback === 1}
        onClick={() => chat.rate(message, 1)}
      />
      <IconButton
        size="sm"
        label={z('notHelpful')}
        icon={<ThumbsDown />}
        active={message.feedback === -1}
        onClick={() => chat.rate(message, -1)}
      />
      {retried && (
        <Button size="sm" variant="ghost" icon={<RotateCw />} onClick={() => onSend(retried)}>
          {z('retry')}
        </Button>
      )}
    </div>
  );
}
