/*
 * Form controls for visitors pages: places to tick or type, a count, and a time zone. Each is
 * controlled by its owner, which holds the value and hears of every change. The two that take free
 * text also keep what was typed, since the value made from it may read differently.
 */
import { useId, useState } from 'react';
import { isValidTimeZone, supportedTimeZones } from '#contracts/time-zones.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { splitIdList } from '#rules/visitors/visitors-rules.ts';
import { type Place, withChosen } from './place-options.ts';
import './visitors-parts.css';

/** What a part of a form is given. */
export interface Editing<Values> {
  values: Values;
  /**
   * Takes only the fields that change, as in `change({ service })`.
   */
  change(changes: Partial<Values>): void;
}

interface Control<Value> {
  label: string;
  hint?: string;
  value: Value;
  onChange(value: Value): void;
}

/** Without options, the published world could not be read, and ids are typed. */
export function PlaceList({
  options,
  ...list
}: Control<string[]> & { options: readonly Place[] | undefined }) {
  // Only a missing list leads to typing. An empty one still gives a check list, which shows the
  // ids already chosen.
  if (!options) return <TypedIds {...list} />;
  const offered = options.map(({ id, name }) => ({ value: id, label: name }));
  return <CheckList {...list} options={withChosen(offered, list.value)} />;
}

/**
 * The typed text stays as it is for as long as it reads as the current value. Showing the joined
 * value instead could take away a separator just typed, before the next id follows. Once the value
 * is changed from elsewhere, the two differ and the joined ids are shown.
 */
function TypedIds({ label, value, onChange }: Control<string[]>) {
  const { v } = useVisitorsText();
  const [typed, setTyped] = useState('');
  const isCurrent = splitIdList(typed).join() === value.join();
  function type(text: string) {
    setTyped(text);
    onChange(splitIdList(text));
  }
  return (
    <Field label={label} hint={v('idsHint')}>
      <TextInput dir="ltr" value={isCurrent ? typed : value.join(', ')} onChange={type} />
    </Field>
  );
}

/**
 * The least number is 1, and null stands for no number at all.
 */
export function CountInput(props: Control<number | null> & { max: number }) {
  const { label, hint, ...input } = props;
  return (
    <Field label={label} hint={hint}>
      <NumberInput min={1} {...input} />
    </Field>
  );
}

/** Shows what is typed until it is left, so that it can be emptied on the way to another zone. */
export function TimeZoneInput({ label, value, onChange }: Control<string>) {
  // Ties the input to its own list of zones, even with several such inputs on a page.
  const listId = useId();
  // Passed without being called, so React runs it once on mount and not on every render.
  const [zones] = useState(supportedTimeZones);
  // Null means nothing is being typed and the value shows. An emptied field is '' and not null, so
  // `??` leaves it empty.
  const [typed, setTyped] = useState<string | null>(null);
  // The owner hears of each keystroke, so its value can be an unfinished zone for a while; the
  // field is marked invalid meanwhile.
  function type(text: string) {
    setTyped(text.trim());
    onChange(text.trim());
  }
  return (
    <Field label={label}>
      <TextInput
        dir="ltr"
        required
        list={listId}
        aria-label={label}
        aria-invalid={!isValidTimeZone(value)}
        value={typed ?? value}
        onChange={type}
        onBlur={() => setTyped(null)}
      />
      <datalist id={listId}>
        {zones.map((zone) => (
          <option key={zone} value={zone} />
        ))}
      </datalist>
    </Field>
  );
}
