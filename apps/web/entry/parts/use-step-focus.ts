import { useEffect, useRef } from 'react';

/** The button that led to a new step is gone with the old one: the keyboard starts at this element. */
export function useStepFocus<Target extends HTMLElement>(step: string) {
  const target = useRef<Target>(null);
  useEffect(() => {
    if (document.activeElement === document.body) target.current?.focus({ preventScroll: true });
    scrollTo(0, 0);
  }, [step]);
  return target;
}
