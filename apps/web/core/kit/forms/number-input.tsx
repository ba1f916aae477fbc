import { type ComponentProps, useState } from 'react';
import { readDecimal } from '#rules/reading/numbers.ts';
import { useFormText } from './form-texts.ts';
import { TextInput } from './text-inputs.tsx';

interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'ref'> {
  value: number | null;
  /** Gets the number within `min` and `max`, and null for an empty field. */
  onChange(value: number | null): void;
  min?: number;
  max?: number;
  /** Allows fractions. */
  decimal?: boolean;
  /** Why the number will not do, as for `TextInput`. */
  problem?: string | undefined;
}

/**
 * Shows what is typed until the field is left, so that "1" on the way to "15" does not jump to a
 * minimum of 10, nor "2." lose its point. Then it shows `value`.
 *
 * What cannot be read changes nothing: it stays, is marked, and keeps its form from being sent.
 */
export function NumberInput({
  value,
  onChange,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  decimal = false,
  problem,
  onBlur,
  ...input
}: NumberInputProps) {
  const t = useFormText();
  const [typed, setTyped] = useState<string | null>(null);
  /** What `value` was when the field was left unreadable. Another one takes the text's place. */
  const [left, setLeft] = useState<{ value: number | null }>();
  const isTyped = typed !== null && (!left || Object.is(left.value, value));
  const isUnreadable = isTyped && readNumber(typed, decimal, max) === 'unreadable';

  function type(entry: string) {
    setTyped(entry);
    setLeft(undefined);
    const number = readNumber(entry, decimal, max);
    if (number === 'unreadable') return;
    onChange(number === null ? null : Math.min(max, Math.max(min, number)));
  }

  return (
    <TextInput
      dir="ltr"
      inputMode={decimal ? 'decimal' : 'numeric'}
      autoComplete="off"
      {...input}
      problem={isUnreadable ? t(decimal ? 'noNumber' : 'noWholeNumber') : problem}
      value={isTyped ? typed : String(value ?? '')}
      onChange={type}
      onBlur={(event) => {
        if (isUnreadable) setLeft({ value });
        else setTyped(null);
        onBlur?.(event);
      }}
    />
  );
}

/** Where thousands are out of reach, "1.250" and "1,250" can only have decimals. */
function readNumber(typed: string, decimal: boolean, max: number): number | null | 'unreadable' {
  const read = readDecimal(typed, decimal && max < 1000 ? 'decimals' : 'thousands');
  if (read === null || read === 'unreadable') return read;
  const number = Number(read);
  return decimal || Number.isInteger(number) ? number : 'unreadable';
}
