/*
 * Turns a list of options into `option` elements and lets `useNamesakes` relabel them where labels
 * repeat.
 */
import { memo } from 'react';
import { repeatedIn, useNamesakes } from '#core/kit/forms/use-namesakes.ts';

export interface SelectOption<Value extends string = string> {
  value: Value;
  label: string;
  disabled?: boolean;
}

interface SelectOptionsProps {
  options: readonly SelectOption[];
}

/** Drawn again only for another list: one of all members is long. */
export const SelectOptions = memo(({ options }: SelectOptionsProps) => {
  // Two options labelled "Ann" are enough to take the longer way; a list without repeats skips the
  // hook.
  const hasNamesakes = repeatedIn(options.map(({ label }) => label)).size > 0;
  return hasNamesakes ? <Namesakes options={options} /> : options.map(asOption);
});

/**
 * A component of its own, because a hook must not be called conditionally.
 */
function Namesakes({ options }: SelectOptionsProps) {
  const nameOf = useNamesakes(options.map(({ label }) => label));
  return options.map((option) =>
    asOption({ ...option, label: nameOf(option.value, option.label) }),
  );
}

function asOption({ value, label, disabled }: SelectOption) {
  return (
    <option key={value} value={value} disabled={disabled}>
      {label}
    </option>
  );
}
