import { Check, Search } from 'lucide-react';
import type { ChangeEvent, Ref } from 'react';
import { useGoneOptions } from '#core/kit/forms/use-gone-options.ts';
import { useSettledChoice } from '#core/kit/forms/use-settled-choice.ts';
import type { SearchProps, SelectProps } from '#core/kit/overlay/fields.tsx';
import { SelectOptions } from '#core/kit/overlay/select-options.tsx';
import { useSteadyControl } from '#core/kit/overlay/use-steady-control.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import '#core/kit/overlay/fields.css';
import '#core/kit/overlay/badge.css';
import './fields.css';

/** The entry pages take it from there, and load none of the controls below. */
export { Field } from './field.tsx';

interface PageSelectProps<Value extends string> extends SelectProps<Value> {
  /** When given, even empty, a first option stands for no value. */
  placeholder?: string;
  required?: boolean;
  /** For a choice that is acted on at once: keys only try it, until Enter or until it is left. */
  actsAtOnce?: boolean;
  'data-autofocus'?: true;
}

export function Select<Value extends string>({
  value,
  onChange,
  options,
  label,
  size,
  disabled,
  placeholder,
  required,
  actsAtOnce,
  'data-autofocus': takesFocus,
}: PageSelectProps<Value>) {
  const { isHeld, control } = useSteadyControl(disabled);
  const choose = (chosen: Value) => isHeld || onChange(chosen);
  const settled = useSettledChoice(value, choose);
  const gone = useGoneOptions(options, [value]);
  const plain = {
    value,
    onChange: (event: ChangeEvent<HTMLSelectElement>) => choose(event.target.value as Value),
  };
  return (
    <select
      data-autofocus={takesFocus}
      className={classNames('app-select', size === 'sm' && 'app-select-sm')}
      {...(actsAtOnce ? settled : plain)}
      {...control}
      onBlur={(event) => {
        control.onBlur(event);
        if (actsAtOnce) settled.onBlur();
      }}
      aria-label={label}
      required={required}
    >
      {placeholder !== undefined && <option value="">{placeholder}</option>}
      {gone.map(({ value, label }) => (
        <option key={value} value={value} disabled>
          {label}
        </option>
      ))}
      <SelectOptions options={options} />
    </select>
  );
}

interface PageSearchProps extends SearchProps {
  autoFocus?: boolean;
  ref?: Ref<HTMLInputElement>;
  /** The key that leads here, shown while the field is empty. */
  shortcut?: string;
}

export function SearchInput({
  value,
  onChange,
  placeholder,
  label,
  size,
  ref,
  shortcut,
  autoFocus,
}: PageSearchProps) {
  return (
    <span className="app-search">
      <Search />
      <input
        ref={ref}
        type="search"
        className={classNames('app-input', size === 'sm' && 'app-input-sm')}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={label}
        // biome-ignore lint/a11y/noAutofocus: for a view that is opened in order to search
        autoFocus={autoFocus}
      />
      {shortcut && !value && <kbd className="vk-kbd">{shortcut}</kbd>}
    </span>
  );
}

interface CheckboxProps {
  checked: boolean;
  /** Without it the box only shows its state. */
  onChange?(checked: boolean): void;
  label: string;
  disabled?: boolean;
  tabIndex?: number;
}

export function Checkbox({ checked, onChange, label, disabled, tabIndex }: CheckboxProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button can hold the check mark and a large target
    <button
      type="button"
      className="app-check"
      role="checkbox"
      tabIndex={tabIndex}
      aria-checked={checked}
      aria-label={label}
      disabled={disabled || !onChange}
      onClick={() => onChange?.(!checked)}
    >
      <Check strokeWidth={3} />
    </button>
  );
}
