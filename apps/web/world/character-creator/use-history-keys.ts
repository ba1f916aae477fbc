/*
 * Listens for undo and redo shortcuts for as long as the component is mounted, and takes over the
 * key press only when it stands for one of them. Ctrl or Cmd with Z undoes; with Shift+Z or Y it
 * redoes.
 */
import { useEffect } from 'react';
import { keyName } from '#core/browser/key-name.ts';
import type { AppearanceHistory } from './history.ts';

/** On the document: a button that is disabled by its own press drops the focus to the body. */
export function useHistoryKeys({ undo, redo }: AppearanceHistory): void {
  useEffect(() => {
    function onKeyDown(event: KeyboardEvent) {
      const step = stepAskedBy(event);
      if (!step) return;
      event.preventDefault();
      if (step === 'undo') undo();
      else redo();
    }
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, [undo, redo]);
}

function stepAskedBy(event: KeyboardEvent): 'undo' | 'redo' | null {
  const { target } = event;
  if (!(event.ctrlKey || event.metaKey) || event.altKey) return null;
  // Other inputs, such as text fields, keep the browser's own undo for what is typed in them.
  if (target instanceof HTMLInputElement && !['color', 'radio'].includes(target.type)) return null;
  const key = keyName(event);
  if (key === 'z') return event.shiftKey ? 'redo' : 'undo';
  return key === 'y' ? 'redo' : null;
}
