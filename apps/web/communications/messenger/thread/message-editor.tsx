import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { CHAT_LIMITS, type ChatMessage } from '#contracts/communications/chat.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';

interface MessageEditorProps {
  message: ChatMessage;
  onSave: ChatEngine['edit'];
  onEnd(): void;
}

/** Holds its text itself, so that a keystroke draws no other row; a failed save keeps it. */
export function MessageEditor({ message, onSave, onEnd }: MessageEditorProps) {
  const t = useMessengerText();
  const field = useRef<HTMLTextAreaElement>(null);
  const [text, setText] = useState(message.body);
  const [isSaving, setSaving] = useState(false);

  useEffect(() => {
    field.current?.focus();
    field.current?.setSelectionRange(CHAT_LIMITS.body, CHAT_LIMITS.body);
  }, []);

  async function save(): Promise<void> {
    const body = text.trim();
    if (!body || body === message.body) return onEnd();
    if (isSaving) return;
    setSaving(true);
    const isSaved = await onSave(message, body);
    setSaving(false);
    if (isSaved && field.current) onEnd();
  }

  function onKeyDown(event: KeyboardEvent): void {
    const saves = event.key === 'Enter' && !event.shiftKey;
    if (event.nativeEvent.isComposing || !(saves || event.key === 'Escape')) return;
    event.preventDefault();
    if (saves) void save();
    else onEnd();
  }

  return (
    <div className="app-chat-editor">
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
      <Button size="sm" onClick={onEnd}>
        {t('cancel')}
      </Button>
      <PrimaryButton size="sm" disabled={isSaving} onClick={save}>
        {t('saveEdit')}
      </PrimaryButton>
    </div>
  );
}
