/*
 * Shows the fields of one automation step and hands back a changed copy of it. Nothing is stored
 * here, so the caller must pass the new step in again for a change to show. The step's type picks
 * the fields, and each change made here spreads the old step first, so that its type and other
 * members stay as they were. Waiting is left to WaitFields, and the lists, templates and
 * attributes on offer come from useFlowOptions.
 */
import type { AutomationStep } from '#contracts/mail/automations/automations.ts';
import { AUTOMATION_BOUNDS } from '#contracts/mail/mail-limits.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { RuleGroupEditor } from '#mail/audience/segments/rules/rule-group-editor.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { AttributeKeyInput } from './attribute-key-input.tsx';
import { useFlowOptions } from './flow-options.ts';
import { valueAsKept } from './flow-rules.ts';
import { WaitFields } from './wait-fields.tsx';

export interface StepEditorProps {
  step: AutomationStep;
  onChange(step: AutomationStep): void;
}

export function StepEditor({ step, onChange }: StepEditorProps) {
  const { t } = useAutomationText();
  const { lists, templates, fields } = useFlowOptions();
  switch (step.type) {
    // An emptied choice is kept as an empty string, so templateId does not turn null or undefined.
    case 'send_email':
      return (
        <RecordSelect
          required
          label={t('template')}
          value={step.templateId}
          onChange={(id) => onChange({ ...step, templateId: id ?? '' })}
          options={templates.map(({ id, name, kind }) => ({ id, name, note: t(`kind_${kind}`) }))}
        />
      );
    case 'wait':
      return <WaitFields step={step} onChange={onChange} />;
    // Both kinds carry a listId, and the spread keeps the type, so that adding does not turn into
    // removing.
    case 'add_to_list':
    case 'remove_from_list':
      return (
        <RecordSelect
          required
          label={t('navLists')}
          value={step.listId}
          onChange={(id) => onChange({ ...step, listId: id ?? '' })}
          options={lists}
        />
      );
    case 'update_attribute': {
      // Attributes stand among the rule fields under a prefix: the key "city" is looked up as
      // "attr:city". A key that is not found gives no type, and valueAsKept then gets undefined.
      // It is called when the input is left, not with each letter, so that a half-typed value is
      // not rewritten.
      const type = fields.fields.find(({ key }) => key === `attr:${step.key}`)?.type;
      return (
        <div className="mail-fields">
          <AttributeKeyInput value={step.key} onChange={(key) => onChange({ ...step, key })} />
          <Field label={t('attributeValue')}>
            <TextInput
              dir="auto"
              value={step.value}
              onChange={(value) => onChange({ ...step, value })}
              onBlur={() => onChange({ ...step, value: valueAsKept(type, step.value) })}
            />
          </Field>
        </div>
      );
    }
    case 'condition':
      return (
        <div className="app-form">
          <RuleGroupEditor
            group={step.rule}
            fields={fields}
            onChange={(rule) => onChange({ ...step, rule })}
          />
          <Field label={t('skipSteps')}>
            <NumberInput
              required
              {...AUTOMATION_BOUNDS.skip}
              value={step.skip}
              onChange={(skip) => onChange({ ...step, skip })}
            />
          </Field>
        </div>
      );
  }
}
