/*
 * Lets the user choose what starts an automation and fill in what that kind of trigger needs.
 * TriggerEditor offers the kinds, and TriggerFields draws the rest by the trigger's type. Neither
 * keeps state of its own: each change goes up through onChange as a whole new trigger. A change of
 * kind starts from newTrigger, whereas a change within a kind spreads the present trigger, so that
 * its type and other members stay.
 */
import { type AutomationTrigger, TRIGGER_TYPES } from '#contracts/mail/automations/automations.ts';
import { AUTOMATION_BOUNDS } from '#contracts/mail/mail-limits.ts';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { AttributeKeyInput } from './attribute-key-input.tsx';
import { useFlowOptions } from './flow-options.ts';
import { newTrigger } from './flow-rules.ts';

interface TriggerEditorProps {
  trigger: AutomationTrigger;
  onChange(trigger: AutomationTrigger): void;
}

export function TriggerEditor({ trigger, onChange }: TriggerEditorProps) {
  const { t } = useAutomationText();
  return (
    <FieldGroup label={t('trigger')}>
      <div className="mail-fields">
        <Field label={t('when')}>
          <Select
            actsAtOnce // another kind drops what was chosen for this one
            value={trigger.type}
            onChange={(type) => onChange(newTrigger(type))}
            options={TRIGGER_TYPES.map((value) => ({ value, label: t(`trigger_${value}`) }))}
          />
        </Field>
        <TriggerFields trigger={trigger} onChange={onChange} />
      </div>
    </FieldGroup>
  );
}

/**
 * The kinds on offer come from TRIGGER_TYPES, so a kind added there also needs a case here and a
 * text named trigger_ plus its value. Without the case the switch ends with nothing to return, and
 * the kind can be chosen but has no fields.
 */
function TriggerFields({ trigger, onChange }: TriggerEditorProps) {
  const { t } = useAutomationText();
  const { lists, forms, fields } = useFlowOptions();
  switch (trigger.type) {
    // A cleared choice becomes an empty string; the choices of a form and of a campaign below do
    // the same.
    case 'list_joined':
      return (
        <RecordSelect
          required
          label={t('navLists')}
          value={trigger.listId}
          onChange={(id) => onChange({ ...trigger, listId: id ?? '' })}
          options={lists}
        />
      );
    case 'attribute_changed':
      return (
        <AttributeKeyInput value={trigger.key} onChange={(key) => onChange({ ...trigger, key })} />
      );
    case 'form_submitted':
      return (
        <RecordSelect
          required
          label={t('navForms')}
          value={trigger.formId}
          onChange={(id) => onChange({ ...trigger, formId: id ?? '' })}
          options={forms}
        />
      );
    // The two kinds share their fields and differ in type alone. Their campaigns come along with
    // the rule fields, not as a list of their own.
    case 'campaign_opened':
    case 'campaign_clicked':
      return (
        <RecordSelect
          required
          label={t('navCampaigns')}
          value={trigger.campaignId}
          onChange={(id) => onChange({ ...trigger, campaignId: id ?? '' })}
          options={fields.campaigns}
        />
      );
    // The attribute is held as attributeKey here, but as key in attribute_changed. The fragment
    // makes both fields direct children of the mail-fields element around them.
    case 'date':
      return (
        <>
          <AttributeKeyInput
            value={trigger.attributeKey}
            hint={t('dateOnce')}
            onChange={(attributeKey) => onChange({ ...trigger, attributeKey })}
          />
          <Field label={t('offsetDays')}>
            <NumberInput
              required
              {...AUTOMATION_BOUNDS.offsetDays}
              value={trigger.offsetDays}
              onChange={(offsetDays) => onChange({ ...trigger, offsetDays })}
            />
          </Field>
        </>
      );
  }
}
