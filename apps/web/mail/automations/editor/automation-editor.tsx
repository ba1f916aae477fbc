import { type FormEvent, useState } from 'react';
import { useNavigate } from 'react-router';
import type { AutomationInput } from '#contracts/mail/automations/automation-calls.ts';
import { AUTOMATION_LENGTHS, type Automation } from '#contracts/mail/automations/automations.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { AutomationRunList } from '#mail/automations/runs/automation-run-list.tsx';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailAction } from '#mail/kit/use-mail-action.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { FlowCard } from './flow-card.tsx';
import { FlowOptionsContext, useLoadedFlowOptions } from './flow-options.ts';
import { isFlowComplete, newTrigger } from './flow-rules.ts';
import { FrequencyCard } from './frequency-card.tsx';
import { RecordCard } from './record-card.tsx';
import '#mail/audience/audience.css';

interface AutomationEditorProps {
  /** Without it a new automation is made. */
  automation?: Automation;
  onChanged?(): void;
}

export function AutomationEditor({ automation, onChanged = () => {} }: AutomationEditorProps) {
  const { t } = useAutomationText();
  const options = useLoadedFlowOptions();
  const may = useMay();
  const [stored] = useState<AutomationInput>({
    name: automation?.name ?? '',
    description: automation?.description ?? '',
    trigger: automation?.trigger ?? newTrigger('list_joined'),
    steps: automation?.steps ?? [],
    frequencyLimit: automation?.frequencyLimit ?? null,
  });
  const [values, setValues] = useState(stored);
  const change = (changes: Partial<AutomationInput>) => setValues({ ...values, ...changes });
  const hasEdits = JSON.stringify(values) !== JSON.stringify(stored);
  const { save, busy, error } = useSaving(automation, onChanged);
  const isEditable = !automation || ['draft', 'paused'].includes(automation.status);
  const maySave = may(automation ? 'marketing.update' : 'marketing.create');
  const canSave = values.name.trim() !== '' && isFlowComplete(values.trigger, values.steps);

  function submit(event: FormEvent) {
    event.preventDefault();
    save({ ...values, name: values.name.trim(), description: values.description.trim() });
  }

  return (
    <MailPage
      title={automation ? <bdi>{automation.name}</bdi> : t('newAutomation')}
      actions={<MailBackLink to="automations" />}
    >
      {automation && (
        <RecordCard automation={automation} hasEdits={hasEdits} onChanged={onChanged} />
      )}
      {!isEditable && <p className="app-note">{t('pauseToEdit')}</p>}
      <FlowOptionsContext value={options}>
        <form onSubmit={submit}>
          <fieldset className="mail-automation" disabled={!isEditable}>
            <Card title={t('details')}>
              <div className="app-form">
                <Field label={t('name')}>
                  <TextInput
                    required
                    maxLength={AUTOMATION_LENGTHS.name}
                    value={values.name}
                    onChange={(name) => change({ name })}
                  />
                </Field>
                <Field label={t('description')}>
                  <TextArea
                    rows={2}
                    maxLength={AUTOMATION_LENGTHS.description}
                    value={values.description}
                    onChange={(description) => change({ description })}
                  />
                </Field>
              </div>
            </Card>
            <FlowCard
              trigger={values.trigger}
              steps={values.steps}
              isEditable={isEditable}
              onTrigger={(trigger) => change({ trigger })}
              onSteps={(steps) => change({ steps })}
            />
            <FrequencyCard
              limit={values.frequencyLimit}
              onChange={(frequencyLimit) => change({ frequencyLimit })}
            />
            <InlineError error={error} />
            {isEditable && maySave && (
              <div className="mail-buttons">
                <PrimaryButton type="submit" disabled={busy || !canSave}>
                  {t(busy ? 'saving' : 'save')}
                </PrimaryButton>
              </div>
            )}
          </fieldset>
        </form>
      </FlowOptionsContext>
      {automation && <AutomationRunList automationId={automation.id} />}
    </MailPage>
  );
}

function useSaving(automation: Automation | undefined, onChanged: () => void) {
  const api = useAutomationsApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { once } = useRetryKeys();
  const { run, busy, error } = useMailAction({ onConflict: onChanged });
  function save(values: AutomationInput) {
    if (automation) {
      const changed = { ...values, version: automation.version };
      const update = () => once([changed], (key) => api.save(automation.id, changed, { key }));
      return void run(update, { onDone: onChanged });
    }
    void run(() => once([values], (key) => api.create(values, { key })), {
      onDone: ({ id }) =>
        navigate(mailPath(`automations/${encodeURIComponent(id)}`), { replace: true }),
    });
  }
  return { save, busy, error };
}
