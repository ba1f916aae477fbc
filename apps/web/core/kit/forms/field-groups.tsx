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
  options,
  ...radios
}: RadioGroupProps<Value>) {
  return (
    <FieldGroup label={label} hint={hint}>
      <Radios
        {...radios}
        options={options.map((option) => ({ ...option, label: <span>{option.label}</span> }))}
      />
    </FieldGroup>
  );
}

interface CheckGroupProps<Value extends string> {
  label: string;
  options: readonly { value: Value; label: string; note?: string }[];
  value: readonly Value[];
  onChange(value: Value[]): void;
  /** The last one then stays ticked. */
  needsOne?: boolean;
  /** For short words: side by side, as far as there is room. */
  inRow?: boolean;
}

/** Any of a few, given in the order of `options`. What stands there and is not offered stays. */
export function CheckGroup<Value extends string>(props: CheckGroupProps<Value>) {
  const { label, options, value: ticked, onChange, needsOne, inRow } = props;
  const values = options.map(({ value }) => value);
  const notOffered = ticked.filter((one) => !values.includes(one));
  return (
    <FieldGroup label={label}>
      <div className={inRow ? 'app-checks-in-row' : undefined}>
        {options.map(({ value, ...words }) => (
          <CheckField
            key={value}
            {...words}
            checked={ticked.includes(value)}
            disabled={needsOne && ticked.length === 1 && ticked.includes(value)}
            onChange={(isTicked) =>
              onChange([
                ...values.filter((one) => (one === value ? isTicked : ticked.includes(one))),
                ...notOffered,
              ])
            }
          />
        ))}
      </div>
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
