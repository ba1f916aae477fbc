/*
 * Ties a text field to a draft stored in the engine under draftId. Changes are written to the
 * engine and come back through useChatDraft, while the ref gives access to selection and focus.
 */
import { useRef } from 'react';
import { flushSync } from 'react-dom';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useChatDraft } from '#communications/chat/use-chat-draft.ts';
import type { TextEdit } from '#communications/messenger/rich-text/markers.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat.ts';

export type Draft = ReturnType<typeof useDraft>;

export function useDraft(engine: ChatEngine, draftId: string) {
  const field = useRef<HTMLTextAreaElement>(null);
  const text = useChatDraft(engine, draftId);
  const setText = (next: string) => engine.setDraft(draftId, next);

  /** Changes the text around the field's selection, and returns the focus to it. */
  function edit(change: (value: string, start: number, end: number) => TextEdit) {
    // With no field mounted, the change is applied at the end of the text.
    const { selectionStart = text.length, selectionEnd = text.length } = field.current ?? {};
    const { value, start, end } = change(text, selectionStart, selectionEnd);
    if (value.length > CHAT_LIMITS.body) return;
    // Renders at once, so that the selection below is set on the new text.
    flushSync(() => setText(value));
    field.current?.focus();
    field.current?.setSelectionRange(start, end);
  }

  /** What could not be sent goes back in, before anything typed since. */
  function restore(unsent: string) {
    // Asks the engine for the current draft, since text may be out of date after a wait.
    const typed = engine.draftFor(draftId);
    setText(typed ? `${unsent}\n${typed}` : unsent);
  }

  return { field, text, setText, edit, restore };
}
