import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useChatDraft } from '#communications/chat/use-chat-draft.ts';
import type { TextEdit } from '#communications/messenger/rich-text/markers.ts';
import { CHAT_LIMITS } from '#contracts/chat.ts';

export type Draft = ReturnType<typeof useDraft>;

/** A conversation's draft is the engine's; that of a reply in a thread is the composer's own. */
export function useDraft(
  engine: ChatEngine,
  conversationId: string,
  { thread }: { thread: boolean },
) {
  const field = useRef<HTMLTextAreaElement>(null);
  const kept = useChatDraft(engine, conversationId);
  const [own, setOwn] = useState('');
  const text = thread ? own : kept;
  const setText = (next: string) => (thread ? setOwn(next) : engine.setDraft(conversationId, next));

  /** Changes the text around the field's selection, and returns the focus to it. */
  function edit(change: (value: string, start: number, end: number) => TextEdit) {
    const { selectionStart = text.length, selectionEnd = text.length } = field.current ?? {};
    const { value, start, end } = change(text, selectionStart, selectionEnd);
    if (value.length > CHAT_LIMITS.body) return;
    flushSync(() => setText(value));
    field.current?.focus();
    field.current?.setSelectionRange(start, end);
  }

  /** What could not be sent goes back in, before anything typed since. */
  function restore(unsent: string) {
    const joined = (typed: string) => (typed ? `${unsent}\n${typed}` : unsent);
    if (thread) setOwn(joined);
    else setText(joined(engine.draftFor(conversationId)));
  }

  return { field, text, setText, edit, restore };
}
