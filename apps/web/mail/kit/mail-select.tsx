import { Field } from '#core/kit/page/fields.tsx';
import { useMailText } from '#mail/mail-texts.ts';

interface MailSelectProps {
  label: string;
  /** An option's id; empty for none. */
  value: string;
  onChange(id: string): void;
  options: readonly { id: string; name: string; disabled?: boolean; note?: string | undefined }[];
  /** What no choice reads. */
  empty?: string;
  disabled?: boolean;
  required?: boolean;
}

/** For choosing a record. What was chosen and is no longer on offer shows as no choice. */
export function MailSelect(props: MailSelectProps) {
  const { t } = useMailText();
  const { label, value, onChange, options, empty = t('choose'), disabled, required } = props;
  return (
    <Field label={label}>
      <select
        className="app-select"
        value={value}
        disabled={disabled}
        required={required}
        onChange={(event) => onChange(event.target.value)}
      >
        <option value="">{empty}</option>
        {options.map(({ id, name, note, ...option }) => (
          <option key={id} value={id} disabled={option.disabled}>
            {note ? `${name} — ${note}` : name}
          </option>
        ))}
      </select>
    </Field>
  );
}
