import { useEffect } from 'react';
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
  if (target instanceof HTMLInputElement && target.type !== 'color') return null;
  const letter = latinLetterOf(event);
  if (letter === 'Z') return event.shiftKey ? 'redo' : 'undo';
  return letter === 'Y' ? 'redo' : null;
}

/** An Arabic keyboard has no Z: there the key's place counts. */
function latinLetterOf({ key, code }: KeyboardEvent): string {
  return /^[ -}]$/.test(key) ? key.toUpperCase() : code.replace('Key', '');
}
