import { useEffectEvent, useLayoutEffect, useMemo } from 'react';

/** What lies over what, whichever opened first. */
const HEIGHTS = { panel: 0, modal: 1, menu: 2 };

interface OpenLayer {
  height: number;
  turn: number;
  dismiss(): void;
}

const openLayers = new Set<OpenLayer>();
let lastTurn = 0;

/**
 * Escape closes one layer only: the highest, and among equals the one opened last. A control that
 * uses the key itself keeps it by preventing its default. Listeners on the window hear the key only
 * while no layer is open.
 */
export function useEscape(onEscape: () => void, kind: keyof typeof HEIGHTS, isOpen = true): void {
  const dismiss = useEffectEvent(onEscape);
  // Taken while drawing: effects run children first, and would put a layer above those inside it.
  const turn = useMemo(() => (isOpen ? ++lastTurn : null), [isOpen]);

  // Before the layer is seen: a key pressed at once must reach it.
  useLayoutEffect(() => {
    if (turn === null) return;
    const layer = { height: HEIGHTS[kind], turn, dismiss };
    openLayers.add(layer);
    document.addEventListener('keydown', dismissTopLayer);
    return () => {
      openLayers.delete(layer);
      if (openLayers.size === 0) document.removeEventListener('keydown', dismissTopLayer);
    };
  }, [kind, turn]);
}

function dismissTopLayer(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  event.preventDefault();
  event.stopPropagation();
  // A key held a moment too long must not clear the whole stack.
  if (event.repeat) return;
  const [top] = [...openLayers].sort(
    (one, other) => other.height - one.height || other.turn - one.turn,
  );
  top?.dismiss();
}
