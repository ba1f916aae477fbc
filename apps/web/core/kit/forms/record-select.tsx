import type { ReactNode } from 'react';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useFormText } from './form-texts.ts';
import { useGoneText } from './use-gone-options.ts';

interface Offered {
  id: string;
  name: string;
  note?: string | undefined;
  disabled?: boolean;
}

interface RecordSelectProps {
  label: string;
  hint?: ReactNode;
  /** What is wrong with the choice. */
  problem?: string | false | null | undefined;
  value: string | null | undefined;
  onChange: (id: string | null) => void;
  /** Undefined until they are known. */
  options: readonly Offered[] | undefined;
  /** What the edited record holds, and knows by name, though it may not be among them. */
  own?: { id: string | null; name: string | null };
  /** The first entry, which stands for null. */
  placeholder?: string;
  required?: boolean;
  disabled?: boolean;
  actsAtOnce?: boolean;
}

/**
 * One of a few records. What was chosen and is gone stays in sight, and chosen, so that saving does
 * not change it; where a record is `required`, another has to take its place first.
 */
export function RecordSelect(props: RecordSelectProps) {
  const { label, hint, problem, value, onChange, options, own, placeholder, ...select } = props;
  const t = useFormText();
  const goneText = useGoneText();
  const offered = (options ?? []).map(({ id, name, note, disabled }) => ({
    value: id,
    label: note ? `${name} — ${note}` : name,
    disabled,
  }));
  const isGone = value && !offered.some((option) => option.value === value);
  const knownName = value === own?.id ? own?.name : null;
  const gone = isGone && {
    value,
    label: knownName ?? (options ? goneText('gone') : '…'),
    disabled: true,
  };
  const mustChange = gone && options && select.required;
  return (
    <Field label={label} hint={hint}>
      <Select
        {...select}
        label={label}
        placeholder={mustChange ? gone.label : (placeholder ?? t('choose'))}
        options={gone && !mustChange ? [...offered, gone] : offered}
        value={mustChange ? '' : (value ?? '')}
        onChange={(id) => onChange(id || null)}
      />
      {problem && (
        <small className="app-field-problem" role="alert">
          {problem}
        </small>
      )}
    </Field>
  );
}
