import { type RefObject, useEffect, useRef } from 'react';
import { reveal } from './reveal.ts';

/**
 * "Next" stands below a long step: without this, the following one would begin at its middle, and
 * the keyboard beneath it, on a button that may now read "Send".
 */
export function useWizardFocus(steps: RefObject<HTMLElement | null>, step: string | number): void {
  const lastStep = useRef<typeof step>(undefined);
  useEffect(() => {
    reveal(steps.current);
    const isLost = document.activeElement === document.body;
    const isNew = lastStep.current !== undefined && lastStep.current !== step;
    lastStep.current = step;
    if (!isLost && !isNew) return;
    const current = steps.current?.querySelector<HTMLElement>('[aria-current="step"]');
    current?.focus({ preventScroll: true });
  }, [steps, step]);
}
