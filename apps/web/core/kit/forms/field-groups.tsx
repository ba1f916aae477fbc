import type { ComponentProps, ReactNode } from 'react';
import { CheckField } from './check-field.tsx';
import { Radios } from './radios.tsx';
import './forms.css';

type RadioGroupProps<Value extends string> = Omit<ComponentProps<typeof Radios<Value>>, 'label'> & {
  label: string;
  hint?: ReactNode;
};

export function RadioGroup<Value extends string>({
  label,
  hint,
  ...radios
}: RadioGroupProps<Value>) {
  return (
    <FieldGroup label={label} hint={hint}>
      <Radios {...radios} />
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
