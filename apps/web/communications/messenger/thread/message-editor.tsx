/*
 * Edits one message in place in the log. Typing fills the kept text, save() trims it and hands it
 * to onSave, and end() drops it and reports back. Cancelling, Escape and a successful save all
 * pass through end().
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { isSendingKey } from '#core/browser/is-sending-key.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';

interface MessageEditorProps {
  message: ChatMessage;
  onSave: ChatEngine['edit'];
  onEnd(): void;
}

/**
 * Holds its text itself, so that a keystroke draws no other row. A failed save keeps it, and so does
 * a look at another conversation, from which one comes back to the newest messages.
 */
export function MessageEditor({ message, onSave, onEnd }: MessageEditorProps) {
  const t = useMessengerText();
  const field = useRef<HTMLTextAreaElement>(null);
  const key = `chat/message/${message.id}`;
  const [kept, setText] = useKeptState<string>(key);
  const text = kept ?? message.body;
  // Typing a change and taking it back leaves nothing to ask about.
  useQuestionBeforeClosing(text !== message.body, key);
  // Settled at the first render, when a kept text means that an earlier edit goes on. It has to be
  // state, since the first keystroke fills kept in a new edit too.
  const [isResumed] = useState(kept !== undefined);
  const [isSaving, setSaving] = useState(false);

  useEffect(() => {
    // A resumed editor does not pull the focus to itself.
    if (!isResumed) field.current?.focus();
  }, [isResumed]);

  function end(): void {
    setText(undefined);
    onEnd();
  }

  async function save(): Promise<void> {
    const body = text.trim();
    // There is nothing to save: " Hello " over "Hello" trims to the same text, and an emptied
    // field leaves the message as it was instead of deleting it.
    if (!body || body === message.body) return end();
    // The disabled button does not stop the sending key, which could otherwise save twice.
    if (isSaving) return;
    setSaving(true);
    const isSaved = await onSave(message, body);
    setSaving(false);
    if (isSaved) end();
  }

  function onKeyDown(event: KeyboardEvent): void {
    const saves = isSendingKey(event);
    // While an input method is composing, Enter and Escape belong to it.
    if (event.nativeEvent.isComposing || !(saves || event.key === 'Escape')) return;
    event.preventDefault();
    if (saves) void save();
    else end();
  }

  return (
    // It stands in the log, which would read out each letter that is typed.
    <div className="app-chat-editor" aria-live="off">
      <TextArea
        ref={field}
        rows={2}
        aria-label={t('edit')}
        maxLength={CHAT_LIMITS.body}
        readOnly={isSaving}
        value={text}
        onChange={setText}
        onKeyDown={onKeyDown}
      />
      <Button size="sm" onClick={end}>
        {t('cancel')}
      </Button>
      <PrimaryButton size="sm" disabled={isSaving} onClick={save}>
        {t('saveEdit')}
      </PrimaryButton>
    </div>
  );
}
