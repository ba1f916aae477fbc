/*
 * Holds the question being written and hands it to the caller on a click or the sending key. The
 * text lives in kept state rather than in the component, under a key for the thread or partner.
 * While an answer streams, stop takes the place of send, but typing can go on.
 */
import { ArrowUp, Square } from 'lucide-react';
import { type KeyboardEvent, useEffect } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { MAX_QUESTION_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import { isSendingKey } from '#core/browser/is-sending-key.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Conversation } from './conversation.ts';

interface ComposerProps {
  chat: Conversation;
  compact: boolean;
  /** Whom or what is asked: each has a half-written question of its own. */
  keptAs: string;
  partner: string | undefined;
  /** A question from a link. It is put in, never sent. */
  prepared: string | undefined;
  disabled: boolean;
  onSend(text: string): void;
}

export function Composer({
  chat,
  compact,
  keptAs,
  partner,
  prepared,
  disabled,
  onSend,
}: ComposerProps) {
  const { z } = useAssistantText();
  const isStreaming = chat.store(({ streaming }) => streaming !== null);
  // In thread "t1" this is "question/t1". A new chat with neither agent nor prepared text gives
  // "question/new/", as join turns undefined into nothing.
  const key = `question/${keptAs}`;
  const [text = '', setText] = useKeptState<string>(key);
  useEffect(() => {
    // Fills an empty field only, so words already typed win. The cut is needed because maxLength
    // limits typing, not values set by code.
    if (prepared) setText((changed) => changed || prepared.slice(0, MAX_QUESTION_LENGTH));
  }, [prepared, setText]);
  useQuestionBeforeClosing(text.trim() !== '' && text !== prepared, key);
  const canSend = !disabled && !isStreaming && text.trim() !== '';
  const placeholder = partner
    ? z('askEmployeePlaceholder', { name: partner })
    : z('askPlaceholder');

  function send() {
    // The sending key gets here without passing the button's disabled state. Pressed during an
    // answer, it leaves the text in place.
    if (!canSend) return;
    setText(undefined);
    onSend(text);
  }

  function onKeyDown(event: KeyboardEvent) {
    if (!isSendingKey(event)) return;
    // Keeps the key from also putting a line break into the field.
    event.preventDefault();
    send();
  }

  return (
    <div className="ai-composer">
      <TextArea
        rows={compact ? 2 : 1}
        maxLength={MAX_QUESTION_LENGTH}
        aria-label={placeholder}
        placeholder={placeholder}
        disabled={disabled}
        value={text}
        onChange={setText}
        onKeyDown={onKeyDown}
      />
      {isStreaming ? (
        <SecondaryButton size="lg" icon={<Square />} onClick={() => chat.stop()}>
          {z('stop')}
        </SecondaryButton>
      ) : (
        <PrimaryButton size="lg" icon={<ArrowUp />} disabled={!canSend} onClick={send}>
          {z('send')}
        </PrimaryButton>
      )}
    </div>
  );
}
