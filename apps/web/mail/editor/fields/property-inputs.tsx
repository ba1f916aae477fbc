/*
 * Provides the labelled text, number and colour inputs for a property. Values are owned by the
 * parent and come back through onChange, with undefined standing for an optional property left at
 * its default. The colour input alone keeps a draft, because a half-typed colour must be visible
 * without being stored.
 */
import { type ReactNode, type Ref, useState } from 'react';
import { MAIL_COLOUR_PATTERN } from '#contracts/colours.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import './property-inputs.css';

interface PropertyTextInputProps {
  label: string;
  value: string;
  onChange(value: string): void;
  placeholder?: string;
  multiline?: boolean;
  hint?: string;
  maxLength?: number;
  dir?: 'ltr' | 'rtl' | 'auto';
  inputRef?: Ref<HTMLTextAreaElement>;
}

export function PropertyTextInput(props: PropertyTextInputProps) {
  // What remains in input goes to whichever control is drawn. The ref reaches the multi-line one
  // only, and a dir given by the caller wins over the auto of the single-line one, since it is
  // spread later.
  const { label, hint, multiline, inputRef, ...input } = props;
  return (
    <Field label={label} hint={hint}>
      {multiline ? <TextArea ref={inputRef} {...input} /> : <TextInput dir="auto" {...input} />}
    </Field>
  );
}

interface PropertyNumberInputProps {
  label: string;
  value: number | undefined;
  /** An optional number that is emptied becomes undefined. */
  onChange(value: number | undefined): void;
  min?: number;
  max?: number;
  /** From 1 on, numbers are whole. */
  step?: number;
  optional?: boolean;
  unit?: ReactNode;
}

export function PropertyNumberInput(props: PropertyNumberInputProps) {
  const { label, value, onChange, min = 0, max = 1000, step = 1, optional, unit } = props;
  const { t } = useEditorText();

  // With step 1, 7.6 is reported as 8; with step 0.1 it stays 7.6. Null on a required number
  // reports nothing, so the stored value remains.
  function change(number: number | null) {
    if (number !== null) onChange(step < 1 ? number : Math.round(number));
    else if (optional) onChange(undefined);
  }

  return (
    <Field label={label}>
      <span className="mail-number" data-unit={unit}>
        <NumberInput
          decimal
          percent={unit === '%' || 'never'}
          placeholder={optional ? t('bDefault') : undefined}
          value={value ?? null}
          onChange={change}
          {...{ min, max }}
        />
        {unit && <span>{unit}</span>}
      </span>
    </Field>
  );
}

interface PropertyColorInputProps {
  label: string;
  value: string | undefined;
  onChange(value: string | undefined): void;
  optional?: boolean;
  /** What the picker shows while there is no colour. */
  fallback?: string | undefined;
}

/**
 * Captures the three digits one by one, so that pickable can double each of them.
 */
const SHORT_COLOUR = /^#([0-9a-f])([0-9a-f])([0-9a-f])$/i;

export function PropertyColorInput(props: PropertyColorInputProps) {
  const { label, value, onChange, optional = false, fallback } = props;
  const { t } = useEditorText();
  // The draft while someone types; null means that the stored value is shown.
  const [typed, setTyped] = useState<string | null>(null);

  // Each keystroke updates the draft, but only text that matches the pattern is reported, or an
  // empty one if the colour is optional. Anything else is dropped on blur, and the field returns
  // to the stored value.
  function type(text: string) {
    const colour = text.trim();
    setTyped(colour);
    if (MAIL_COLOUR_PATTERN.test(colour)) onChange(colour);
    else if (!colour && optional) onChange(undefined);
  }

  return (
    <div className="app-field">
      <span>{label}</span>
      <span className="mail-colour">
        <input
          type="color"
          aria-label={label}
          value={pickable(value) ?? pickable(fallback) ?? '#000000'}
          onChange={(event) => {
            // Without this an unfinished draft would go on hiding the colour just picked, as the
            // draft is shown before the value.
            setTyped(null);
            onChange(event.target.value);
          }}
        />
        <TextInput
          dir="ltr"
          spellCheck={false}
          aria-label={label}
          placeholder={optional ? t('bDefault') : '#000000'}
          value={typed ?? value ?? ''}
          onChange={type}
          onBlur={() => setTyped(null)}
        />
        {optional && value && (
          <Button size="sm" onClick={() => onChange(undefined)}>
            {t('bDefault')}
          </Button>
        )}
      </span>
    </div>
  );
}

/** The browser's picker knows colours of six digits only. */
function pickable(colour = ''): string | undefined {
  // #1af becomes #11aaff, and a colour of six digits passes unchanged.
  const long = colour.replace(SHORT_COLOUR, '#$1$1$2$2$3$3');
  // A missing colour or one without a hash gives undefined, which lets the caller try the fallback
  // and then black.
  return long.startsWith('#') ? long : undefined;
}
