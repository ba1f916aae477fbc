/*
 * Draws the form fields of the overlay kit: a labelled wrapper, a select and a search box. The
 * value lives with the caller, and changes go back as plain values, not as events.
 */
import { Search } from 'lucide-react';
import type { KeyboardEventHandler, ReactNode } from 'react';
import { useSettledChoice } from '#core/kit/forms/use-settled-choice.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import { Kbd } from './badge.tsx';
import type { ControlSize } from './buttons.tsx';
import { type SelectOption, SelectOptions } from './select-options.tsx';
import './fields.css';

export interface FieldProps {
  label: ReactNode;
  hint?: ReactNode;
  children: ReactNode;
}

/**
 * The label wraps its control, so no id is needed to join them, and a press on the text reaches
 * the control. The hint lies inside, too, and counts as label text.
 */
export function OverlayField({ label, hint, children }: FieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children
    <label className="vk-field">
      <span>{label}</span>
      {children}
      {hint && <small className="vk-note">{hint}</small>}
    </label>
  );
}

export interface SelectProps<Value extends string> {
  value: Value;
  /**
   * `NoInfer` leaves `value` alone to settle the type: with a value of 'a' | 'b', an option 'c' is
   * an error instead of widening the type.
   */
  onChange(value: NoInfer<Value>): void;
  options: readonly SelectOption<NoInfer<Value>>[];
  label?: string;
  size?: ControlSize;
  disabled?: boolean;
}

/** The office acts on a choice at once, so that keys only try it, until Enter or until it is left. */
export function OverlaySelect<Value extends string>({
  value,
  onChange,
  options,
  label,
  size,
  disabled,
}: SelectProps<Value>) {
  // The hook supplies the props that carry the value and report the choice, so `onChange` is not
  // attached here directly. `label` may be left out where a field around the select names it.
  return (
    <select
      className={classNames('vk-select', size === 'sm' && 'vk-select-sm')}
      {...useSettledChoice(value, onChange)}
      aria-label={label}
      disabled={disabled}
    >
      <SelectOptions options={options} />
    </select>
  );
}

export interface SearchProps {
  value: string;
  onChange(text: string): void;
  placeholder?: string;
  label: string;
  size?: ControlSize;
}

/**
 * `onKeyDown` reaches the input unchanged, for instance to lead from the text into a list of
 * results.
 */
interface OverlaySearchProps extends SearchProps {
  /** Takes the focus when the layer around it opens. */
  autoFocus?: boolean;
  shortcut?: string;
  onKeyDown?: KeyboardEventHandler<HTMLInputElement>;
}

export function OverlaySearch({
  onChange,
  label,
  size,
  autoFocus,
  shortcut,
  ...input
}: OverlaySearchProps) {
  // `onChange` is taken out of the props because it expects text; left in `input`, it would
  // replace the handler below and receive the event. `autoFocus` becomes a data attribute, so the
  // browser's own autofocus plays no part.
  return (
    <label className={classNames('vk-search', size === 'sm' && 'vk-input-sm')}>
      <Search />
      <input
        type="search"
        aria-label={label}
        data-autofocus={autoFocus || undefined}
        onChange={(event) => onChange(event.target.value)}
        {...input}
      />
      {shortcut && <Kbd>{shortcut}</Kbd>}
    </label>
  );
}
