import { flushSync } from 'react-dom';
import { canvasState } from './canvas-state.ts';

interface WrittenWords {
  blockId: string;
  surface: HTMLElement;
  range: Range | undefined;
}

/** Where somebody writes on the canvas, or did until a menu or a dialog took the focus. */
let written: WrittenWords | null = null;

export function beginWriting(blockId: string, surface: HTMLElement): void {
  written = { blockId, surface, range: undefined };
}

/** Another text that takes the focus has a selection of its own. */
export function leaveWriting(next: EventTarget | null): void {
  const isText = next instanceof HTMLElement && next.matches('textarea, [contenteditable]');
  const selection = getSelection();
  if (isText || !selection?.rangeCount) written = null;
  else if (written) written.range = selection.getRangeAt(0).cloneRange();
}

/** Selects the same words again, so that a command acts on them. False where nobody wrote. */
export function returnToWriting(blockId: string): boolean {
  if (written?.blockId !== blockId || !written.surface.isConnected) return false;
  const { surface, range } = written;
  if (document.activeElement === surface) return true;
  flushSync(() => canvasState.setState({ writingId: blockId }));
  surface.focus();
  getSelection()?.removeAllRanges();
  if (range) getSelection()?.addRange(range);
  return true;
}

export function stopWriting(): void {
  written = null;
}
