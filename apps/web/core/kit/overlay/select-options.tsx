import { memo } from 'react';

export interface SelectOption<Value extends string = string> {
  value: Value;
  label: string;
  disabled?: boolean;
}

interface SelectOptionsProps {
  options: readonly SelectOption[];
}

/** Drawn again only for another list: one of all members is long. */
export const SelectOptions = memo(({ options }: SelectOptionsProps) =>
  options.map(({ value, label, disabled }) => (
    <option key={value} value={value} disabled={disabled}>
      {label}
    </option>
  )),
);
