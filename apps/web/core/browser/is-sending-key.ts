import type { KeyboardEvent } from 'react';

/** Enter sends. With Shift it breaks the line, and it may also end a word that is being composed. */
export function isSendingKey({ key, shiftKey, nativeEvent }: KeyboardEvent): boolean {
  return key === 'Enter' && !shiftKey && !nativeEvent.isComposing;
}
