import type { ComponentProps, KeyboardEvent } from 'react';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';

interface OneLineAreaProps extends ComponentProps<typeof TextArea> {
  onEnter(field: HTMLTextAreaElement): void;
  /** The key goes no further: a panel around the field stays open. */
  onEscape(field: HTMLTextAreaElement): void;
}

/** For a task's name, which wraps but holds no line break. */
export function OneLineArea({ onChange, onEnter, onEscape, ...area }: OneLineAreaProps) {
  function onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    if (event.nativeEvent.isComposing || !['Enter', 'Escape'].includes(event.key)) return;
    event.preventDefault();
    (event.key === 'Enter' ? onEnter : onEscape)(event.currentTarget);
  }
  return (
    <TextArea
      rows={1}
      maxLength={MAX_WORK_NAME_LENGTH}
      onChange={(text) => onChange(text.replace(/[\r\n\t]+/g, ' '))}
      onKeyDown={onKeyDown}
      {...area}
    />
  );
}
