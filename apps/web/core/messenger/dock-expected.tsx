import { useLayoutEffect } from 'react';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** Keeps requests for a chat waiting for the dock, whose code may come after the panel's. */
export function DockExpected({ enabled }: { enabled: boolean }) {
  useLayoutEffect(() => {
    communicationsPanelStore.setState({ hasDock: enabled });
    return () => communicationsPanelStore.setState({ hasDock: false });
  }, [enabled]);
  return null;
}
