import { type RefObject, useEffect, useRef } from 'react';
import { followEntered } from '#core/browser/entered.ts';

/** Text that is kept elsewhere, and there again when the layer is. */
const OUTLASTS = '[data-outlasts-layer]';

/**
 * Gives the question whether something typed or chosen in a layer would go with it. Beside a record
 * forms come and go, and one that is gone was sent or given up. Elsewhere a field is gone because
 * its step is done, and what was entered there is needed until nothing is left to send.
 */
export function useEntered(panel: RefObject<HTMLElement | null>, showsRecord: boolean) {
  const entered = useRef<ReturnType<typeof followEntered>>(undefined);

  useEffect(() => {
    if (!panel.current) return;
    entered.current = followEntered(panel.current, !showsRecord);
    return entered.current.stop;
  }, [panel, showsRecord]);

  return () => {
    const isToBeSent = !showsRecord && Boolean(panel.current?.querySelector('form'));
    const fields = entered.current?.changed() ?? [];
    return fields.some((field) => !field.matches(OUTLASTS) && (field.isConnected || isToBeSent));
  };
}
