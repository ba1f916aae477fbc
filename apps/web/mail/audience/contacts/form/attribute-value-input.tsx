/*
 * Picks the input that fits an attribute's type while the form sees only strings. Each branch
 * converts its control's value to and from text, and the empty string stands for no value
 * throughout. Types without a branch of their own get a text input.
 */
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';

interface AttributeValueInputProps {
  attribute: ContactAttribute;
  value: string;
  onChange(value: string): void;
}

export function AttributeValueInput({ attribute, value, onChange }: AttributeValueInputProps) {
  const { t } = useContactText();
  const { name, type } = attribute;
  if (type === 'date') {
    // Keeps the day and drops a time behind it: '2024-05-01T08:00:00Z' becomes '2024-05-01'. Text
    // that doesn't start in this shape leaves the date empty.
    const day = /^\d{4}-\d{2}-\d{2}/.exec(value)?.[0] ?? '';
    // Not a `Field`: a label holds one control, and a date has three.
    return (
      <div className="app-field">
        <span>{name}</span>
        <DateSelect label={name} value={day} onChange={onChange} />
      </div>
    );
  }
  // A select and not a checkbox, because there are three states: yes, no and nothing said.
  if (type === 'boolean') {
    const options = [
      { value: 'true', label: t('yes') },
      { value: 'false', label: t('no') },
    ];
    return (
      <Field label={name}>
        <Select value={value} onChange={onChange} options={options} placeholder={t('none')} />
      </Field>
    );
  }
  // Empty text must become null first, since Number('') is 0. On the way back null turns into '',
  // while 0 stays '0'.
  if (type === 'number') {
    return (
      <Field label={name}>
        <NumberInput
          decimal
          value={value === '' ? null : Number(value)}
          onChange={(number) => onChange(String(number ?? ''))}
        />
      </Field>
    );
  }
  return (
    <Field label={name}>
      <TextInput
        value={value}
        onChange={onChange}
        dir="auto"
        maxLength={CONTACT_LENGTHS.attributeValue}
      />
    </Field>
  );
}
