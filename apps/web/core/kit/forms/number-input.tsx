import { type ComponentProps, useState } from 'react';
import { isPercentage, readDecimal, unclearMarkUpTo } from '#rules/reading/numbers.ts';
import { useFormText } from './form-texts.ts';
import { TextInput } from './text-inputs.tsx';

type InputProps = Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'required' | 'ref'>;

interface NumberProps extends InputProps {
  value: number | null;
  min?: number;
  max?: number;
  /** Allows fractions. */
  decimal?: boolean;
  /** Nobody reaches a thousand percent: "99.999" has decimals. For a size, "50 %" will not do. */
  percent?: boolean | 'never';
  /** Why the number will not do, as for `TextInput`. */
  problem?: string | undefined;
}

/** Gets the number within `min` and `max`, and null for an empty field, unless it is `required`. */
type NumberInputProps = NumberProps &
  (
    | { required: true; onChange(value: number): void }
    | { required?: false; onChange(value: number | null): void }
  );

/**
 * Shows what is typed until the field is left, so that "1" on the way to "15" does not jump to a
 * minimum of 10, nor "2." lose its point. Then it shows `value`.
 *
 * What cannot be read changes nothing: it stays, is marked, and keeps its form from being sent. So
 * does an empty field that is `required`.
 */
export function NumberInput(props: NumberInputProps) {
  const { value, onChange, min, max, decimal = false, percent, problem, onBlur, ...input } = props;
  const t = useFormText();
  const [typed, setTyped] = useState<string | null>(null);
  /** What `value` was when the field was left unread. Another one takes the text's place. */
  const [left, setLeft] = useState<{ value: number | null }>();
  const shown = typed !== null && (!left || Object.is(left.value, value)) ? typed : null;
  const isUnread = shown !== null && !isGood(readNumber(shown, props), props);

  function type(entry: string) {
    setTyped(entry);
    setLeft(undefined);
    const number = readNumber(entry, props);
    if (number === 'unreadable') return;
    if (number !== null) onChange(Math.min(max ?? number, Math.max(min ?? number, number)));
    else if (!props.required) props.onChange(null);
  }

  return (
    <TextInput
      dir="ltr"
      inputMode={decimal ? 'decimal' : 'numeric'}
      autoComplete="off"
      {...input}
      problem={isUnread ? t(decimal ? 'noNumber' : 'noWholeNumber') : problem}
      value={shown ?? String(value ?? '')}
      onChange={type}
      onBlur={(event) => {
        if (isUnread) setLeft({ value });
        else setTyped(null);
        onBlur?.(event);
      }}
    />
  );
}

type Read = number | null | 'unreadable';

type Range = Pick<NumberProps, 'decimal' | 'percent' | 'max'>;

function readNumber(typed: string, { decimal, percent, max }: Range): Read {
  if (percent === 'never' && isPercentage(typed)) return 'unreadable';
  const unclear = percent === true ? 'decimals' : unclearMarkUpTo(max);
  const read = readDecimal(typed, decimal ? unclear : 'thousands');
  if (read === null || read === 'unreadable') return read;
  const number = Number(read);
  return decimal || Number.isInteger(number) ? number : 'unreadable';
}

function isGood(read: Read, { required }: { required?: boolean }): boolean {
  return read !== 'unreadable' && !(read === null && required);
}
