/*
 * Connects a page's events to its one tooltip by delegation: capture listeners on the document
 * look up the nearest `data-tip` ancestor of the event's target, then schedule the tip for it or
 * hide it. One abort signal removes the listeners, disposes of the tooltip and lets a later call
 * install again.
 */
import { Tooltip } from './tooltip.ts';

let isInstalled = false;

/** Gives every element with `data-tip` a tooltip, until the returned remover is called. */
export function installTooltips(page: Document | undefined = globalThis.document): () => void {
  const window = page?.defaultView;
  // A second call gets a remover that does nothing, so it can't take down the first installation.
  if (isInstalled || !window) return () => {};
  isInstalled = true;

  const tooltip = new Tooltip(window);
  const installation = new AbortController();
  listen(window, tooltip, installation.signal);
  installation.signal.addEventListener('abort', () => {
    tooltip.dispose();
    isInstalled = false;
  });
  return () => installation.abort();
}

function listen(window: Window, tooltip: Tooltip, signal: AbortSignal): void {
  const hide = () => tooltip.hide();
  const on = <Type extends keyof DocumentEventMap>(
    type: Type,
    handle: (event: DocumentEventMap[Type]) => void,
  ) => window.document.addEventListener(type, handle, { capture: true, signal });

  on('pointerover', (event) => {
    if (event.pointerType === 'touch') return;
    const target = tipTargetOf(event.target);
    if (target) tooltip.schedule(target, 'pointer');
    else hide();
  });
  on('pointerout', (event) => {
    // Crossing between children of one tipped element finds the same target on both sides, and the
    // tip stays.
    const target = tipTargetOf(event.target);
    if (target && target !== tipTargetOf(event.relatedTarget)) hide();
  });
  on('focusin', (event) => {
    const target = tipTargetOf(event.target);
    if (target?.matches(':focus-visible')) tooltip.schedule(target, 'keyboard');
  });
  on('keydown', (event) => {
    if (event.key === 'Escape') hide();
  });
  on('focusout', hide);
  on('pointerdown', hide);
  // An inner element's scroll doesn't bubble; capture still brings it to the window.
  window.addEventListener('scroll', hide, { capture: true, signal });
  window.addEventListener('resize', hide, { signal });
  window.addEventListener('blur', hide, { signal });
}

function tipTargetOf(node: EventTarget | null): HTMLElement | null {
  return node instanceof Element ? node.closest<HTMLElement>('[data-tip]') : null;
}
