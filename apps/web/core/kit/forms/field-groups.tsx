import { type ReactNode, useId } from 'react';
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
