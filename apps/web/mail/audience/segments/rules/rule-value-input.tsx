/*
 * Picks the input for a rule's value from its operator and field type, and hands the result to
 * onChange. The first check that matches wins, so their order matters, and plain text is what
 * remains at the end. The stored value is turned into text up front, and each input reads that
 * text in the form it needs.
 */
import {
  CAMPAIGN_OPERATORS,
  DAY_OPERATORS,
  LIST_OPERATORS,
  type RuleValue,
  type SegmentField,
  type SegmentFields,
  type SegmentRule,
} from '#contracts/mail/audience/segments.ts';
import { SEGMENT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { useRuleText } from './rule-texts.ts';

interface RuleValueInputProps {
  rule: SegmentRule;
  field: SegmentField;
  fields: SegmentFields;
  onChange(value: RuleValue): void;
}

/** The operator decides before the field: "within the last days" asks for a number of a date. */
export function RuleValueInput({ rule, field, fields, onChange }: RuleValueInputProps) {
  const { t } = useRuleText();
  const { type } = field;
  const options = field.options ?? [];
  const label = t('segmentValue');
  // A missing value becomes empty text, while false becomes "false" and so still matches its
  // option below.
  const text = String(rule.value ?? '');
  const choice = (offered: readonly { value: string; label: string }[]) => (
    <Select
      label={label}
      value={text}
      onChange={onChange}
      options={offered}
      placeholder={t('choose')}
    />
  );
  // The rule stores the record's id; the name is only for show.
  const records = (offered: SegmentFields['lists']) =>
    choice(offered.map(({ id, name }) => ({ value: id, label: name })));

  if (LIST_OPERATORS.has(rule.operator) || type === 'list') return records(fields.lists);
  if (CAMPAIGN_OPERATORS.has(rule.operator) || type === 'campaign') {
    return records(fields.campaigns);
  }
  if (type === 'status') {
    return choice(options.map(({ value }) => ({ value, label: t(mailStatusKey(value)) })));
  }
  // Offered options win over the number, date and boolean inputs, so this check has to stand
  // before them.
  if (options.length > 0 || type === 'select') return choice(options);
  if (DAY_OPERATORS.has(rule.operator) || type === 'number') {
    // Number('') would be 0, so empty text is turned into null first. Text that isn't a number
    // gives NaN, which is shown as empty too.
    const number = text === '' ? null : Number(text);
    return (
      <NumberInput
        decimal
        aria-label={label}
        value={Number.isNaN(number) ? null : number}
        onChange={onChange}
      />
    );
  }
  if (type === 'date') {
    // Keeps only the leading day: "2024-05-01T10:00" gives "2024-05-01", and text with no such
    // start gives an empty day.
    const [day = ''] = text.match(/^\d{4}-\d{2}-\d{2}/) ?? [];
    return <DateSelect label={label} value={day} onChange={onChange} />;
  }
  if (type === 'boolean') {
    // Options carry text, so the choice is turned back into a real boolean. A value not set yet
    // matches neither option.
    return (
      <Select
        label={label}
        value={text}
        onChange={(value) => onChange(value === 'true')}
        options={[
          { value: 'true', label: t('yes') },
          { value: 'false', label: t('no') },
        ]}
      />
    );
  }
  return (
    <TextInput
      aria-label={label}
      maxLength={SEGMENT_LENGTHS.value}
      value={text}
      onChange={onChange}
    />
  );
}
