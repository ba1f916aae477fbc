import { type ComponentProps, useState } from 'react';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { TextInput } from './text-inputs.tsx';

const NUMBER = /^-?(\d+\.?\d*|\.\d+)$/;

interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  value: number | null;
  /** Gets the number within `min` and `max`; null for an empty field or what is no number. */
  onChange(value: number | null): void;
  min?: number;
  max?: number;
  /** Allows fractions. */
  decimal?: boolean;
}

/**
 * Shows what is typed until the field is left, so that "1" on the way to "15" does not jump to a
 * minimum of 10, nor "2." lose its point. Then it shows `value`.
 */
export function NumberInput({
  value,
  onChange,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  decimal,
  onBlur,
  ...input
}: NumberInputProps) {
  const [typed, setTyped] = useState<string | null>(null);

  function type(entry: string) {
    setTyped(entry);
    const text = toLatinDigits(entry);
    if (!NUMBER.test(text.trim())) return onChange(null);
    const number = decimal ? Number(text) : Math.trunc(Number(text));
    onChange(Math.min(max, Math.max(min, number)));
  }

  return (
    <TextInput
      dir="ltr"
      inputMode={decimal ? 'decimal' : 'numeric'}
      autoComplete="off"
      {...input}
      value={typed ?? String(value ?? '')}
      onChange={type}
      onBlur={(event) => {
        setTyped(null);
        onBlur?.(event);
      }}
    />
  );
}
