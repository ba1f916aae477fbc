/*
 * Draws the chat log: the stored messages, the answer that is streaming, and the loading, missing,
 * failed and welcome states. Each part selects only what it needs from the conversation's store,
 * which keeps a growing answer from redrawing the whole list. When the last question was asked
 * elsewhere, the list polls the thread until its answer arrives or has taken too long. What the
 * user sends or starts anew goes up through the callbacks.
 */
import { RotateCw } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { RichText } from '#assistant/rich-text/rich-text.tsx';
import { useInterval } from '#core/async/use-interval.ts';
import { useLiveLog } from '#core/browser/use-live-log.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import type { Conversation, ConversationState } from './conversation.ts';
import { Bubble, Message } from './message.tsx';
import { isAnswerAwaited, questionToRetry } from './message-rules.ts';
import { assistantToolLabel } from './tool-words.ts';

interface MessageListProps {
  chat: Conversation;
  partner: string | undefined;
  welcome: ReactNode;
  onSend(text: string): void;
  onNew(): void;
  onDecided(): void;
}

const REFRESH_MS = 3000;

/**
 * The answer belongs to its own thread, so it is hidden while another one is open. In a new chat
 * both ids are undefined and therefore equal, which shows the answer before the service has named
 * a thread.
 */
const shownAnswer = ({ streaming, openId }: ConversationState) =>
  streaming?.threadId === openId ? streaming : null;

export function MessageList({
  chat,
  partner,
  welcome,
  onSend,
  onNew,
  onDecided,
}: MessageListProps) {
  const { z } = useAssistantText();
  const load = chat.store((state) => state.load);
  const live = useLiveLog(load === 'loading');
  const messages = chat.store((state) => state.messages);
  // Selecting a boolean rather than the answer matters: it stays true from one piece of text to
  // the next, so the store gives this component no reason to draw again.
  const isAnswering = chat.store((state) => shownAnswer(state) !== null);
  // Only the last message is handed this text, and not while an answer streams here. The others
  // get undefined, so a change of it leaves their props alone.
  const retried = questionToRetry(messages);
  const hasFailed = chat.store(({ failed }) => failed !== null);
  // A question that failed here is not on its way, so it must not start polling. Otherwise a last
  // message from the user counts for three minutes: at two minutes old it is awaited, at four it
  // is not.
  const isAwaited = !isAnswering && !hasFailed && isAnswerAwaited(messages);
  // A null delay stands for no polling. The refresh drops what it loaded if the messages changed
  // or an answer began streaming in the meantime, so polling cannot overwrite newer state.
  useInterval(() => void chat.refresh(), isAwaited ? REFRESH_MS : null);
  return (
    // It runs from its end, so that a loaded thread starts there and a growing answer stays in view.
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
    <div className="ai-log" role="log" aria-live={live} aria-busy={isAnswering} tabIndex={0}>
      <div className="ai-log-column">
        {load === 'idle' && messages.length === 0 && !isAnswering && welcome}
        {load === 'loading' && <LoadingLine />}
        {load === 'missing' && (
          <EmptyState
            title={z('threadMissing')}
            lead={z('threadMissingBody')}
            action={<SecondaryButton onClick={onNew}>{z('newChat')}</SecondaryButton>}
          />
        )}
        {load === 'failed' && (
          <Callout tone="error">
            <div className="ai-failed">
              <p>{z('threadLoadFailed')}</p>
              <SecondaryButton size="sm" icon={<RotateCw />} onClick={() => chat.reload()}>
                {z('retry')}
              </SecondaryButton>
            </div>
          </Callout>
        )}
        <div className="ai-messages">
          {messages.map((message) => (
            <Message
              key={message.id}
              chat={chat}
              message={message}
              partner={partner}
              retried={message === messages.at(-1) && !isAnswering ? retried : undefined}
              onSend={onSend}
              onDecided={onDecided}
            />
          ))}
        </div>
        {isAnswering && <AnswerInProgress chat={chat} partner={partner} />}
        {isAwaited && (
          <Bubble author="assistant" employee={partner}>
            <p className="app-lead">{z('thinking')}</p>
          </Bubble>
        )}
      </div>
    </div>
  );
}

/** Nothing else is drawn again for a piece of text. */
function AnswerInProgress({ chat, partner }: Pick<MessageListProps, 'chat' | 'partner'>) {
  const { z, language } = useAssistantText();
  // This subscription changes with every piece of text, which is why it sits in this small
  // component and not in the list.
  const answer = chat.store(shownAnswer);
  const place = useRef<HTMLDivElement>(null);
  // The log runs from its end, so top 0 is where the newest message is. It scrolls once, when the
  // answer appears; later pieces do not pull back a reader who has scrolled away.
  useEffect(() => {
    place.current?.closest('.ai-log')?.scrollTo({ top: 0, behavior: 'smooth' });
  }, []);
  // The store can drop the answer before the list has taken this component away. The check has to
  // follow the hooks, which must run on every render.
  if (!answer) return null;
  return (
    <div ref={place} className="ai-answering">
      <Bubble author="user">
        <RichText text={answer.user} />
      </Bubble>
      <Bubble author="assistant" employee={partner}>
        {answer.text ? (
          <RichText text={answer.text} />
        ) : (
          <p className="app-lead">{z('thinking')}</p>
        )}
        <div className="ai-chips">
          {answer.tools.map((tool) => (
            <Chip key={tool}>{z('working', { tool: assistantToolLabel(tool, language) })}</Chip>
          ))}
        </div>
      </Bubble>
    </div>
  );
}
