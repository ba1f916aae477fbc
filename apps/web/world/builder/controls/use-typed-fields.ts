import { type FocusEvent, type FormEvent, useRef } from 'react';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import { useLocalCopy } from './use-local-copy.ts';

/**
 * The fields of something in the office. What is typed counts: it is written by Enter, by "Apply
 * changes" and at the latest when the focus leaves the form on which the third value is spread.
 */
export function useTypedFields<Value>(source: Value, write: (typed: Value) => void) {
  const [copy, setCopy] = useLocalCopy(source);
  const lastWritten = useRef('');
  const isChanged = JSON.stringify(copy) !== JSON.stringify(source);
  useQuestionBeforeClosing(isChanged);

  function writeOnce() {
    // The office takes a moment, and a refused value is refused only once.
    const step = JSON.stringify([source, copy]);
    if (!isChanged || lastWritten.current === step) return;
    lastWritten.current = step;
    write(copy);
  }

  const area = useRef<HTMLFormElement>(null);
  // A press in the office may choose another thing before the focus moves.
  usePressOutside(area, writeOnce);
  const form = {
    ref: area,
    onSubmit(event: FormEvent) {
      event.preventDefault();
      lastWritten.current = '';
      writeOnce();
    },
    onBlur({ currentTarget, relatedTarget }: FocusEvent) {
      if (!currentTarget.contains(relatedTarget as Node | null)) writeOnce();
    },
  };
  return [copy, setCopy, form] as const;
}
