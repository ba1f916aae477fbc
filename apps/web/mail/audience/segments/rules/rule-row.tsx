import {
  NO_VALUE_OPERATORS,
  type SegmentField,
  type SegmentFields,
  type SegmentOperator,
  type SegmentRule,
} from '#contracts/mail/audience/segments.ts';
import { Select } from '#core/kit/page/fields.tsx';
import { RULE_TEXTS, useRuleText } from './rule-texts.ts';
import { RuleValueInput } from './rule-value-input.tsx';

/** With the field's first condition, and nothing to compare with yet. */
export function newRule({ key, operators: [operator = 'equals'] }: SegmentField): SegmentRule {
  return { field: key, operator, value: '' };
}

interface RuleRowProps {
  rule: SegmentRule;
  number: string;
  fields: SegmentFields;
  onChange(rule: SegmentRule): void;
}

export function RuleRow({ rule, number, fields, onChange }: RuleRowProps) {
  const { t } = useRuleText();
  // The field may be gone, as a deleted attribute is: the rule keeps it until another is chosen.
  const field = fields.fields.find(({ key }) => key === rule.field) ?? fields.fields[0];
  if (!field) return null;

  /** Custom attributes bring their own name. */
  const nameOf = ({ key, label }: SegmentField) => {
    const text = `field_${key}`;
    return RULE_TEXTS.has(text) ? t(text) : label;
  };
  function chooseField(key: string) {
    const chosen = fields.fields.find((one) => one.key === key);
    if (chosen) onChange(newRule(chosen));
  }
  function chooseOperator(operator: SegmentOperator) {
    const { value, ...others } = rule;
    onChange({ ...others, operator, ...(!NO_VALUE_OPERATORS.has(operator) && { value }) });
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="mail-rule" role="group" aria-label={`${t('rule')} ${number}`}>
      <Select
        actsAtOnce // another field or condition may drop the value
        label={t('segmentField')}
        value={field.key}
        onChange={chooseField}
        options={fields.fields.map((one) => ({ value: one.key, label: nameOf(one) }))}
      />
      <Select
        actsAtOnce
        label={t('segmentOperator')}
        value={rule.operator}
        onChange={chooseOperator}
        options={field.operators.map((value) => ({ value, label: t(`op_${value}`) }))}
      />
      {!NO_VALUE_OPERATORS.has(rule.operator) && (
        <RuleValueInput
          rule={rule}
          field={field}
          fields={fields}
          onChange={(value) => onChange({ ...rule, value })}
        />
      )}
    </div>
  );
}
