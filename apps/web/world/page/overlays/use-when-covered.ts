import { useEffect, useEffectEvent } from 'react';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** Runs when a modal or the communications panel opens, whoever opened it. Says whether one is. */
export function useWhenCovered(onCovered: () => void): boolean {
  const modal = worldUiStore((ui) => ui.modal);
  const isPanelOpen = communicationsPanelStore(({ open }) => open);
  const report = useEffectEvent(onCovered);
  useEffect(() => {
    if (modal || isPanelOpen) report();
  }, [modal, isPanelOpen]);
  return modal !== null || isPanelOpen;
}
