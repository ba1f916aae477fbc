import type { ComponentProps } from 'react';
import { minorToDecimal, parseMoneyToMinor } from '#rules/finance/money.ts';
import { useFormText } from './form-texts.ts';
import { TextInput } from './text-inputs.tsx';

interface MoneyInputProps extends ComponentProps<typeof TextInput> {
  /** The decimals of the currency. */
  exponent: number;
  /** Zero will not do. */
  positive?: boolean;
}

/**
 * Holds the amount as it is typed, for `parseMoneyToMinor`. Once the field is left, it shows what
 * was read: "1.234,50" and "1,234.50" end as the same amount.
 */
export function MoneyInput({ exponent, positive, problem, ...input }: MoneyInputProps) {
  const t = useFormText();
  const { value, onChange, onBlur } = input;
  const amount = parseMoneyToMinor(value, exponent);
  const isWrong = amount === null ? value.trim() !== '' : positive && amount === '0';
  return (
    <TextInput
      dir="ltr"
      inputMode="decimal"
      autoComplete="off"
      {...input}
      problem={isWrong ? t('noAmount', { n: exponent }) : problem}
      onBlur={(event) => {
        const read = amount === null ? value : minorToDecimal(amount, exponent);
        if (read !== value) onChange(read);
        onBlur?.(event);
      }}
    />
  );
}
