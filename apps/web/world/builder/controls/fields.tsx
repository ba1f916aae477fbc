/*
 * Puts inputs into labelled overlay fields that take a value and hand back a plain one instead of
 * an event. They keep no state of their own here, so the caller decides when a change counts, for
 * instance through `useTypedFields`.
 */
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { OverlayField, OverlaySelect, type SelectProps } from '#core/kit/overlay/fields.tsx';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import './controls.css';

interface ValueProps<Value> {
  label: string;
  value: Value;
  onChange(value: Value): void;
}

/** Below a thousand: "1.250" and "1,250" are both a little more than a metre. */
const MOST_METRES = 999;

/** `min` and `step` are hints only: the engine says what it does not take. */
export function DecimalField(props: ValueProps<number> & { min?: number; step?: number }) {
  // The field shows whole centimetres: 1.23456 becomes 123.456, then 123, then 1.23. This rounds
  // only what is shown; the caller's value keeps its digits until something is typed.
  const { label, value, onChange, min, step = 0.1 } = props;
  return (
    <OverlayField label={label}>
      <NumberInput
        required
        decimal
        max={MOST_METRES}
        data-min={min}
        data-step={step}
        value={Math.round(value * 100) / 100}
        onChange={onChange}
      />
    </OverlayField>
  );
}

/**
 * With `dir="auto"` a name runs in the direction of its own letters, whatever the language of the
 * page.
 */
export function NameField({ label, ...input }: ValueProps<string>) {
  return (
    <OverlayField label={label}>
      <TextInput dir="auto" autoComplete="off" {...input} />
    </OverlayField>
  );
}

/**
 * Generic, so `onChange` gives back one of the option values and not just any string.
 */
export function ChoiceField<Value extends string>(props: SelectProps<Value> & { label: string }) {
  return (
    <OverlayField label={props.label}>
      <OverlaySelect<Value> {...props} />
    </OverlayField>
  );
}

/**
 * React reports each colour tried while the picker is open, so a caller that writes at once would
 * write many times for one choice.
 */
export function ColourField({ value, onChange }: Omit<ValueProps<string>, 'label'>) {
  const { b } = useBuilderText();
  return (
    <OverlayField label={b('color')}>
      <input
        type="color"
        className="builder-colour"
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    </OverlayField>
  );
}
