import { type ReactNode, useId } from 'react';
import { CheckField } from './check-field.tsx';
import './forms.css';

interface RadioGroupProps<Value extends string> {
  label: string;
  hint?: ReactNode;
  options: readonly { value: Value; label: ReactNode; disabled?: boolean }[];
  value: Value;
  onChange(value: Value): void;
}

export function RadioGroup<Value extends string>(props: RadioGroupProps<Value>) {
  const name = useId();
  return (
    <FieldGroup label={props.label} hint={props.hint}>
      {props.options.map(({ value, label, disabled }) => (
        <label key={value} className="app-check-field">
          <input
            type="radio"
            name={name}
            checked={value === props.value}
            disabled={disabled}
            onChange={() => props.onChange(value)}
          />
          <span>{label}</span>
        </label>
      ))}
    </FieldGroup>
  );
}

interface CheckGroupProps<Value extends string> {
  label: string;
  options: readonly { value: Value; label: string; note?: string }[];
  value: readonly Value[];
  onChange(value: Value[]): void;
}

/** Any of a few, given in the order of `options`. */
export function CheckGroup<Value extends string>(props: CheckGroupProps<Value>) {
  const tick = (ticked: Value, isTicked: boolean) =>
    props.onChange(
      props.options
        .map(({ value }) => value)
        .filter((one) => (one === ticked ? isTicked : props.value.includes(one))),
    );
  return (
    <FieldGroup label={props.label}>
      {props.options.map(({ value, ...words }) => (
        <CheckField
          key={value}
          {...words}
          checked={props.value.includes(value)}
          onChange={(isTicked) => tick(value, isTicked)}
        />
      ))}
    </FieldGroup>
  );
}

/** A `Field` for several controls, each of which has a label of its own. */
export function FieldGroup(props: { label: ReactNode; hint?: ReactNode; children: ReactNode }) {
  return (
    <fieldset className="app-field-group">
      <legend>{props.label}</legend>
      {props.children}
      {props.hint && <small className="app-note">{props.hint}</small>}
    </fieldset>
  );
}
