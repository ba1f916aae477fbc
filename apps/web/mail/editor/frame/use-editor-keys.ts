/*
 * Turns key presses into saving, changes of the design and steps out of it. Saving is heard on the
 * whole window and in both modes; the canvas keys and Escape need the builder and a design that
 * may be changed. Canvas keys go through changeByKey, which reads the store at the moment of the
 * press and answers whether it took the key. Only then is the browser's own action held back.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';
import { isInField } from '#core/browser/in-field.ts';
import { usePageKeys } from '#core/browser/use-page-keys.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import type { MoveDirection } from '#mail/design/store/block-operations.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { usePlaceAnnouncement } from '#mail/editor/canvas/use-place-announcement.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

const ARROWS: Record<string, MoveDirection> = {
  ArrowUp: 'up',
  ArrowDown: 'down',
  ArrowLeft: 'left',
  ArrowRight: 'right',
};

export function useEditorKeys(editor: RefObject<HTMLElement | null>, onSave: () => void): void {
  const readOnly = useReadOnly();
  const announcePlace = usePlaceAnnouncement();
  const isInBuilder = mailBuilderStore(({ meta }) => meta.mode === 'builder');
  const hasSelection = mailBuilderStore(({ selection }) => selection !== null);
  const actsOnDesign = isInBuilder && !readOnly;

  const saveByKey = useEffectEvent((event: KeyboardEvent) => {
    // A press that another handler has already dealt with is left alone. A read-only design still
    // holds back the browser's own save, though nothing is saved.
    if (!isShortcut(event, 's') || event.defaultPrevented) return;
    event.preventDefault();
    if (!readOnly) onSave();
  });
  // The listener is added once, yet the effect event gives it the latest onSave and readOnly.
  // Aborting removes it.
  useEffect(() => {
    const shown = new AbortController();
    window.addEventListener('keydown', (event) => saveByKey(event), { signal: shown.signal });
    return () => shown.abort();
  }, []);

  usePageKeys((event) => {
    const isInMenu = event.target instanceof Element && event.target.closest('[role="menu"]');
    if (!actsOnDesign || isInMenu || !changeByKey(event)) return;
    event.preventDefault();
    if (event.key in ARROWS) announcePlace();
  }, editor);

  // As a layer of its own: over the office the key would close the sheet around the editor.
  useEscape(leaveFieldOrSelection, 'modal', actsOnDesign && hasSelection);
}

/**
 * From a field, Escape first goes back to the selected node, or just leaves the field if there is
 * none; pressed again outside a field, it drops the selection.
 */
function leaveFieldOrSelection(): void {
  const { activeElement } = document;
  const node = document.querySelector<HTMLElement>('.mail-page-sheet [data-selected][tabindex]');
  if (isInField(activeElement)) node ? node.focus({ preventScroll: true }) : activeElement.blur();
  else mailBuilderStore.getState().select(null);
}

/** Says whether the key was one of the canvas. */
function changeByKey(event: KeyboardEvent): boolean {
  const store = mailBuilderStore.getState();
  const { selection } = store;
  // Undo and redo stand before the look at the selection because they need none.
  if (isShortcut(event, 'z')) event.shiftKey ? store.redo() : store.undo();
  else if (isShortcut(event, 'y')) store.redo();
  else if (!selection || selection.kind === 'column') return false;
  else {
    const { kind, id } = selection;
    const direction = ARROWS[event.key];
    if (isShortcut(event, 'd'))
      kind === 'block' ? store.duplicateBlock(id) : store.duplicateSection(id);
    else if (event.key === 'Delete' || event.key === 'Backspace') {
      // Held a moment too long, it must not go on to the neighbours.
      if (event.repeat) return true;
      kind === 'block' ? store.deleteBlock(id) : store.deleteSection(id);
    } else if (direction && kind === 'block') store.moveBlockDirection(id, direction);
    else if (direction === 'up' || direction === 'down')
      store.moveSectionBy(id, direction === 'up' ? -1 : 1);
    else return false;
  }
  return true;
}

/** By its place where the keyboard writes no Latin letters. */
function isShortcut({ ctrlKey, metaKey, key, code }: KeyboardEvent, letter: string): boolean {
  // A typed Latin letter decides by itself, so a W in the place of KeyZ is no undo, while a
  // Cyrillic letter there is.
  const isLatin = /^[a-z]$/i.test(key);
  const isLetter = isLatin ? key.toLowerCase() === letter : code === `Key${letter.toUpperCase()}`;
  return (ctrlKey || metaKey) && isLetter;
}
