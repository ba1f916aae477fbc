/*
 * Edits the conditions of a routing rule as rows of field, operator and value. The rows hold no
 * state: a row reports its whole changed condition, ConditionRows puts it into a new array, and
 * the owner gets that array through onChange. The chosen field decides which operators are offered
 * and whether the value is picked from a list or typed.
 */
import { Plus, X } from 'lucide-react';
import { CONDITION_FIELDS, operatorsOf } from '#contracts/support/routing.ts';
import { MAX_CONDITIONS } from '#contracts/support/support-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem, type Problem } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { FIELD_LABELS, OPERATOR_LABELS, type RuleLookups } from './rule-describer.ts';
import { type ConditionForm, newCondition } from './rule-forms.ts';

/**
 * Domains read from left to right in a right-to-left language too, hence the fixed direction.
 */
export const DOMAIN_INPUT = { dir: 'ltr', maxLength: 253, placeholder: 'shop.example.com' };

/**
 * Shared by the whole list and by a single row; Value is the array in one case and one condition
 * in the other.
 */
interface Edited<Value> {
  value: Value;
  onChange(value: Value): void;
  choices: RuleLookups['choices'];
}

export function ConditionRows(props: Edited<ConditionForm[]> & { problem: Problem }) {
  const { value: conditions, onChange, choices, problem } = props;
  const { sa } = useSupportAdminText();
  // Both with and toSpliced return a new array and leave the given one untouched, so the owner
  // sees a change: removing index 1 from a, b, c hands over a, c. At MAX_CONDITIONS the add button
  // disappears, and below it a new row starts on the channel field.
  return (
    <FieldGroup title={sa('conditions')} note={sa('conditionsHint')}>
      {conditions.map((condition, index) => (
        <div key={index} className="sups-removable">
          <ConditionFields
            value={condition}
            choices={choices}
            onChange={(changed) => onChange(conditions.with(index, changed))}
          />
          <IconButton
            label={sa('removeCondition')}
            icon={<X />}
            onClick={() => onChange(conditions.toSpliced(index, 1))}
          />
        </div>
      ))}
      <FieldProblem message={problem} />
      {conditions.length < MAX_CONDITIONS && (
        <div>
          <SecondaryButton
            size="sm"
            icon={<Plus />}
            onClick={() => onChange([...conditions, newCondition('channel')])}
          >
            {sa('addCondition')}
          </SecondaryButton>
        </div>
      )}
    </FieldGroup>
  );
}

function ConditionFields({ value: condition, onChange, choices }: Edited<ConditionForm>) {
  const { sa } = useSupportAdminText();
  // A field with an entry in choices gets a select; a field without one gets a text input.
  const options = choices[condition.field];
  const valueField = {
    label: sa('conditionValue'),
    value: condition.value,
    // The select can report null when nothing is chosen, while a condition holds a string, so null
    // is stored as an empty one.
    onChange: (value: string | null) => onChange({ ...condition, value: value ?? '' }),
  };
  // A new field replaces the whole condition, since the old operator and value may not fit it. A
  // new operator keeps the value. Only the domain field uses DOMAIN_INPUT; other typed values stop
  // at 80 characters.
  return (
    <div className="sups-field-row">
      <ChoiceField
        label={sa('conditionField')}
        value={condition.field}
        choices={CONDITION_FIELDS}
        nameOf={(field) => sa(FIELD_LABELS[field])}
        onChange={(field) => onChange(newCondition(field))}
      />
      <ChoiceField
        label={sa('conditionOp')}
        value={condition.op}
        choices={operatorsOf(condition.field)}
        nameOf={(op) => sa(OPERATOR_LABELS[op])}
        onChange={(op) => onChange({ ...condition, op })}
      />
      {options ? (
        <RecordSelect {...valueField} options={options} />
      ) : (
        <TextField
          {...valueField}
          {...(condition.field === 'domain' ? DOMAIN_INPUT : { maxLength: 80 })}
        />
      )}
    </div>
  );
}
