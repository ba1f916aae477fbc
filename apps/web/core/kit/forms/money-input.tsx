import { type ComponentProps, useEffect } from 'react';
import {
  currencyExponent,
  type ExponentMap,
  isCurrencyCode,
  minorToDecimal,
} from '#rules/finance/money.ts';
import { amountIn, type TypedAmount } from '#rules/finance/typed-amount.ts';
import { useFormText } from './form-texts.ts';
import { TextInput } from './text-inputs.tsx';

interface MoneyInputProps extends Omit<ComponentProps<typeof TextInput>, 'value' | 'onChange'> {
  value: TypedAmount;
  onChange(value: TypedAmount): void;
  /** The one beside the field; empty until it and its digits are known: nothing is tidied before. */
  currency: string;
  exponents?: ExponentMap;
  /** Zero will not do. */
  positive?: boolean;
}

/**
 * Holds the amount as it is typed, for `amountIn`. Once the field is left, it shows what was read:
 * "1.234,50" and "1,234.50" end as the same amount. Beside another currency the number is the same.
 */
export function MoneyInput(props: MoneyInputProps) {
  const { value, onChange, currency, exponents, positive, problem, onBlur, ...input } = props;
  const t = useFormText();
  const { text, minor } = amountIn(currency, value, exponents);
  const exponent = currencyExponent(currency, exponents);
  const isWrong = minor === null ? text.trim() !== '' : positive && minor === '0';
  const isKnown = isCurrencyCode(currency);

  const write = (next: string) =>
    onChange({ text: next, currency: next && isKnown ? currency : '' });

  // What was typed before any currency stood here is read in the first that does.
  const isUnread = value.text !== '' && value.currency === '' && isKnown;
  useEffect(() => {
    if (isUnread) write(value.text);
  });

  return (
    <TextInput
      dir="ltr"
      inputMode="decimal"
      autoComplete="off"
      {...input}
      problem={isKnown ? (isWrong ? t('noAmount', { n: exponent }) : problem) : ''}
      value={text}
      onChange={write}
      onBlur={(event) => {
        const read = minor === null ? text : minorToDecimal(minor, exponent);
        if (read !== text) write(read);
        onBlur?.(event);
      }}
    />
  );
}
