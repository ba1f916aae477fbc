import type { ComponentProps } from 'react';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitText, VISIT_FIELD_KEYS } from '#entry/visits/visit-texts.ts';

export type DetailField = keyof typeof VISIT_FIELD_KEYS;

/** In the order of the forms, each under the name that the service takes it by. */
const INPUTS = {
  email: { name: 'email', type: 'email', autoComplete: 'email', maxLength: 254, dir: 'ltr' },
  company: { name: 'company', autoComplete: 'organization', maxLength: 160 },
  job_title: { name: 'jobTitle', autoComplete: 'organization-title', maxLength: 160 },
  phone: {
    name: 'phone',
    type: 'tel',
    inputMode: 'tel',
    autoComplete: 'tel',
    maxLength: 40,
    dir: 'ltr',
  },
} as const satisfies Record<DetailField, ComponentProps<'input'>>;

export const DETAIL_FIELDS = Object.keys(INPUTS) as DetailField[];

/** Blanks alone are no answer. */
const NOT_BLANK = '.*\\S.*';

interface NameFieldProps {
  label: string;
  /** Set by the link, and not to be changed. */
  fixedName?: string | null;
  maxLength?: number;
  onChange?(name: string): void;
}

export function NameField({ label, fixedName, maxLength = 80, onChange }: NameFieldProps) {
  return (
    <Field label={label}>
      <input
        name="name"
        autoComplete="name"
        required
        pattern={NOT_BLANK}
        maxLength={maxLength}
        defaultValue={fixedName ?? ''}
        readOnly={Boolean(fixedName)}
        onChange={(event) => onChange?.(event.target.value)}
      />
    </Field>
  );
}

export function DetailInput({ field, required }: { field: DetailField; required: boolean }) {
  const { v } = useVisitText();
  const label = v(VISIT_FIELD_KEYS[field]);
  return (
    <Field label={required ? label : `${label} ${v('optional')}`}>
      <input {...INPUTS[field]} required={required} pattern={required ? NOT_BLANK : undefined} />
    </Field>
  );
}

/** Trimmed, and without what was left empty or not asked for. */
export function detailsIn(form: FormData) {
  const told: Partial<Record<(typeof INPUTS)[DetailField]['name'], string>> = {};
  for (const { name } of Object.values(INPUTS)) {
    const value = String(form.get(name) ?? '').trim();
    if (value) told[name] = value;
  }
  return told;
}
