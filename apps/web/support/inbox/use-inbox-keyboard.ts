import { type KeyboardEvent, type RefObject, useEffect, useRef } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';

const REPLY = '.sup-composer > textarea';

/** From a row to its reply by Enter, back by Escape, and on to the next customer once one is done. */
export function useInboxKeyboard(
  frame: RefObject<HTMLElement | null>,
  items: readonly SupportConversation[],
  selectedId: string | null,
) {
  const replyTo = useRef<string>(undefined);
  const find = (selector: string) => frame.current?.querySelector<HTMLElement>(selector);
  const rowOf = (id: string | null) => find(`.sup-row[data-id="${id}"]`);

  // A reply moves the row, or takes it off the list: next is who stood beside it when it was opened.
  const opened = useRef<{ id: string; next: string[] }>(undefined);
  const at = items.findIndex(({ id }) => id === selectedId);
  useEffect(() => {
    if (at < 0 || !selectedId || opened.current?.id === selectedId) return;
    const ids = items.map(({ id }) => id);
    opened.current = {
      id: selectedId,
      next: [...ids.slice(at + 1), ...ids.slice(0, at).reverse()],
    };
  }, [items, selectedId, at]);

  /** Unless they have gone elsewhere while it was loading. */
  function onShown(): void {
    const isWaiting = document.activeElement?.matches(`body, .sup-row[data-id="${selectedId}"]`);
    if (replyTo.current === selectedId && isWaiting) find(REPLY)?.focus();
    replyTo.current = undefined;
  }

  return {
    onShown,
    goToReply(id: string): void {
      if (id === selectedId) find(REPLY)?.focus();
      else replyTo.current = id;
    },
    goToNext(): void {
      const focused = document.activeElement;
      const isWriting = focused?.matches('input, textarea') && (focused as HTMLInputElement).value;
      if (isWriting || focused?.closest('.sup-list-pane')) return;
      const isKnown = opened.current?.id === selectedId;
      const next = isKnown && opened.current?.next.find(rowOf);
      // After the last one the keyboard must not stay on the button, which now reads "Reopen".
      (next ? rowOf(next) : find(REPLY))?.focus();
    },
    onKeyDown(event: KeyboardEvent): void {
      const isReply = event.target instanceof Element && event.target.matches(REPLY);
      if (event.key !== 'Escape' || !isReply || event.nativeEvent.isComposing) return;
      // Or it would close the sheet around the inbox.
      event.preventDefault();
      rowOf(selectedId)?.focus();
    },
  };
}
