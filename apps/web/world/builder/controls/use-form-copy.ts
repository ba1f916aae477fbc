import { type FocusEvent, type KeyboardEvent, useRef } from 'react';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import { useLocalCopy } from './use-local-copy.ts';

/**
 * A copy to type in, which counts once its form is left, by key or by a press elsewhere: whoever
 * types a name and goes on has named the thing. Give `form` to the element around the fields.
 */
export function useFormCopy<Value>(source: Value, apply: (copy: Value) => void) {
  const [copy, setCopy] = useLocalCopy(source);
  const area = useRef<HTMLDivElement>(null);
  // What the office refuses is refused once, not at each press.
  const tried = useRef('');

  function leave() {
    const typed = JSON.stringify(copy);
    if (typed === JSON.stringify(source) || typed === tried.current) return;
    tried.current = typed;
    apply(copy);
  }

  usePressOutside(area, leave);
  const form = {
    ref: area,
    onBlur(event: FocusEvent) {
      if (!event.currentTarget.contains(event.relatedTarget)) leave();
    },
    onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Enter' && event.target instanceof HTMLInputElement) leave();
    },
  };
  return { copy, setCopy, form };
}
