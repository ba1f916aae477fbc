/*
 * Shows the inputs for the selected field. Each input builds a partial change, which is laid over
 * the field as last rendered and committed through the editing object; the result returns as a new
 * field prop. Most inputs therefore hold no state. The lines of a dropdown are the exception, as
 * their raw text differs from the options stored.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import {
  type EnvelopeRecipient,
  SIGN_VALIDATION_FORMATS,
  type SignField,
} from '#contracts/sign/sign.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { namesApart } from '#sign/prepare/recipient-names.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { groupKeyFrom, MAX_OPTIONS, optionsFrom, withBox } from './field-rules.ts';
import type { FieldEditing } from './use-field-editing.ts';

/**
 * Pairs a measure of the field with the key of its label. Measures are stored as fractions and
 * shown as percent with one decimal: 0.333333 appears as 33.3. A typed value passes through
 * withBox, so 95 for the x of a field 0.2 wide ends as 0.8, shown as 80.
 */
const MEASURES = [
  ['x', 'posX'],
  ['y', 'posY'],
  ['width', 'width'],
  ['height', 'height'],
] as const;

interface FieldPropertiesProps {
  field: SignField;
  recipients: readonly EnvelopeRecipient[];
  editing: FieldEditing;
}

export function FieldProperties({ field, recipients, editing }: FieldPropertiesProps) {
  const { s } = useSignText();
  const nameOf = namesApart(recipients);
  // Each call is a change of its own with its own undo step. The rest of the field is copied from
  // this render, so two calls in one handler would lose the first; changes that belong together go
  // into one object.
  const edit = (changes: Partial<SignField>) => editing.change({ ...field, ...changes });
  return (
    <section className="sign-field-properties">
      <h2>{s(`ft_${field.type}`)}</h2>
      {/* First, to be in sight: buttons of two questions must not share a group by accident. */}
      <TypeProperty field={field} edit={edit} />
      <Field label={s('recipients')}>
        <Select
          value={field.recipientId}
          onChange={(recipientId) => edit({ recipientId })}
          options={recipients.map((one) => ({ value: one.id, label: nameOf(one) }))}
        />
      </Field>
      {field.type !== 'date_signed' && (
        <CheckField
          label={s('required')}
          checked={field.required}
          onChange={(required) => edit({ required })}
        />
      )}
      <Field label={s('label')}>
        <TextInput maxLength={120} value={field.label} onChange={(label) => edit({ label })} />
      </Field>
      <fieldset>
        <legend>{s('position')}</legend>
        <div className="sign-measures">
          {MEASURES.map(([name, label]) => (
            <Field key={name} label={s(label)}>
              <NumberInput
                required
                decimal
                min={0}
                max={100}
                value={Math.round(field[name] * 1000) / 10}
                onChange={(percent) => edit(withBox(field, { [name]: percent / 100 }))}
              />
            </Field>
          ))}
        </div>
      </fieldset>
      <Button variant="danger" size="sm" icon={<Trash2 />} onClick={() => editing.remove(field)}>
        {s('deleteField')}
      </Button>
    </section>
  );
}

interface TypePropertyProps {
  field: SignField;
  edit(changes: Partial<SignField>): void;
}

/**
 * Picks the one input that depends on the type: options for a dropdown, a group for a radio
 * button, a format for text. Other types get nothing.
 */
function TypeProperty({ field, edit }: TypePropertyProps) {
  const { s } = useSignText();
  if (field.type === 'dropdown') return <OptionLines field={field} edit={edit} />;
  // The text is reduced to a key as it is typed, so "Plan B!" is stored as "planb". When nothing
  // usable is left the key becomes undefined and the input shows empty.
  if (field.type === 'radio') {
    return (
      <Field label={s('group')} hint={s('groupHint')}>
        <TextInput
          dir="ltr"
          maxLength={40}
          value={field.groupKey ?? ''}
          onChange={(text) => edit({ groupKey: groupKeyFrom(text) })}
        />
      </Field>
    );
  }
  if (field.type !== 'text') return null;
  // The format is laid over the existing validation, so that other settings in it survive the
  // choice.
  return (
    <Field label={s('format')}>
      <Select
        value={field.validation?.format ?? 'none'}
        onChange={(format) => edit({ validation: { ...field.validation, format } })}
        options={SIGN_VALIDATION_FORMATS.map((value) => ({ value, label: s(`fmt_${value}`) }))}
      />
    </Field>
  );
}

/** Shows what is typed until it is left: tidied at once, no space or new line could be begun. */
function OptionLines({ field, edit }: TypePropertyProps) {
  const { s } = useSignText();
  // Null means that the stored options are shown. The parent keys the properties by the field's
  // id, so text typed for one dropdown cannot turn up in another.
  const [typed, setTyped] = useState<string | null>(null);

  function type(text: string) {
    // The raw text stays in sight while the tidied lines are stored: after "Yes" and a new line
    // the area holds both, but the options are just "Yes".
    setTyped(text);
    edit({ options: optionsFrom(text) });
  }

  // Those beyond the limit stay in sight until somebody has chosen which go.
  const isTooMany =
    typed !== null && typed.split('\n').filter((line) => line.trim()).length > MAX_OPTIONS;
  // With 31 lines that are not blank, the first 30 are stored and the hint appears. Leaving the
  // area then keeps the raw text; with 30 or fewer it returns to the stored options.
  const hint = isTooMany ? s('tooManyOptions', { most: String(MAX_OPTIONS) }) : undefined;

  return (
    <Field label={s('options')} hint={hint}>
      <TextArea
        rows={4}
        value={typed ?? field.options.join('\n')}
        onChange={type}
        onBlur={() => isTooMany || setTyped(null)}
      />
    </Field>
  );
}
