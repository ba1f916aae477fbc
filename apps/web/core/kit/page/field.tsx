import { type ClipboardEvent, useState } from 'react';
import type { FieldProps } from '#core/kit/overlay/fields.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import '#core/kit/overlay/fields.css';
import './fields.css';

const TEXTS = defineTexts({
  textCut: [
    'This field holds {n} characters. The end of what you pasted was left out.',
    'الحد الأقصى لأحرف هذا الحقل: {n}. حُذفت نهاية النص الذي لصقته.',
  ],
});

export function Field({ label, hint, children }: FieldProps) {
  const t = useTexts(TEXTS);
  const [exceeded, setExceeded] = useState(0);
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children
    <label
      className="app-field"
      onFocus={() => setExceeded(0)}
      onPaste={(event) => setExceeded(exceededLimit(event))}
      onInput={({ target, nativeEvent }) => {
        // Whoever shortens the text has seen to it. A paste that was cut at an emoji is short as well.
        const isPasted = (nativeEvent as InputEvent).inputType === 'insertFromPaste';
        const { length } = (target as HTMLInputElement).value;
        if (exceeded && !isPasted && length < exceeded) setExceeded(0);
      }}
    >
      <span>{label}</span>
      {children}
      {exceeded > 0 && (
        <small className="app-field-problem" role="alert">
          {t('textCut', { n: exceeded })}
        </small>
      )}
      {hint && <small className="app-note">{hint}</small>}
    </label>
  );
}

/** Browsers drop the end of what is pasted into a full field, mostly out of sight. */
function exceededLimit({ target, clipboardData }: ClipboardEvent): number {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return 0;
  const { maxLength, value, selectionStart, selectionEnd } = target;
  const kept = value.length - ((selectionEnd ?? 0) - (selectionStart ?? 0));
  // On Windows, lines are copied with two characters at their end, and fields keep one.
  const pasted = clipboardData.getData('text').trim().replaceAll('\r\n', '\n');
  return kept + pasted.length > maxLength ? maxLength : 0;
}
