import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import type { DefaultCopy } from '#rules/mail/design/block-rules.ts';
import { canvasState, endDrag } from './canvas-state.ts';

/** The gap before the first element whose middle lies below the pointer. */
export function gapAt(elements: readonly Element[], clientY: number): number {
  const at = elements.findIndex((element) => {
    const { top, height } = element.getBoundingClientRect();
    return top + height / 2 > clientY;
  });
  return at < 0 ? elements.length : at;
}

/** Does what the drag was for. A pairing that makes no sense changes nothing. */
export function finishDrop(copy: DefaultCopy): void {
  const { payload, target } = canvasState.getState();
  endDrag();
  if (!payload || !target) return;
  const store = mailBuilderStore.getState();
  if (target.kind === 'block') {
    if (payload.kind === 'palette') store.addBlock(payload.type, copy, target);
    else if (payload.kind === 'block') store.moveBlock(payload.id, target);
  } else if (payload.kind === 'layout') store.insertSection(payload.preset, target.index);
  else if (payload.kind === 'section') store.moveSection(payload.id, target.index);
}
