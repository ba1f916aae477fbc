/*
 * Shows one automation, stored or new, as a page with its status, its editable flow and its runs.
 * The form values start from `valuesOf`, the cards hand their changes back through `form.change`,
 * and submitting saves them all together. The flow part waits for the options that
 * `useLoadedFlowOptions` fetches. The record card works on the stored automation instead and is
 * told whether the form differs from it, since activating concerns what is stored.
 */
import type { FormEvent } from 'react';
import type { AutomationInput } from '#contracts/mail/automations/automation-calls.ts';
import type { Automation } from '#contracts/mail/automations/automations.ts';
import { AUTOMATION_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { RelyingLinks } from '#core/kit/forms/relying-links.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { describeAutomationError, useAutomationText } from '#mail/automations/automation-texts.ts';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { AutomationRunList } from '#mail/automations/runs/automation-run-list.tsx';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailRecordForm } from '#mail/kit/use-mail-record-form.ts';
import { withoutNulls } from '#rules/mail/design/document-rules.ts';
import { FlowCard } from './flow-card.tsx';
import { FlowOptionsContext, useLoadedFlowOptions } from './flow-options.ts';
import { isFlowComplete, newTrigger } from './flow-rules.ts';
import { FrequencyCard } from './frequency-card.tsx';
import { MissingParts } from './missing-parts.tsx';
import { RecordCard } from './record-card.tsx';
import '#mail/audience/audience.css';

interface AutomationEditorProps {
  /** Without it a new automation is made. */
  automation?: Automation;
  /** Loads the stored automation again. */
  onChanged?(): void;
}

/**
 * Status, permission and completeness decide together what is offered: the first two open the
 * fields, the last one opens the save button. The record card and the run list need a stored
 * automation, so a new one shows neither.
 */
export function AutomationEditor({ automation, onChanged = () => {} }: AutomationEditorProps) {
  const { t } = useAutomationText();
  const options = useLoadedFlowOptions();
  // Creating and updating are separate permissions, so someone may be able to edit existing
  // automations and still find the form for a new one locked.
  const maySave = useMay()(automation ? 'marketing.update' : 'marketing.create');
  const form = useMailRecordForm({
    list: 'automations',
    record: automation,
    values: valuesOf(automation),
    // Only the two free texts are trimmed; trigger, steps and frequency limit go through as they
    // are.
    trimmed: ({ name, description, ...flow }) => ({
      name: name.trim(),
      description: description.trim(),
      ...flow,
    }),
    api: useAutomationsApi(),
    reload: onChanged,
    describe: describeAutomationError,
  });
  // These are the values as edited, not as stored, so the checks below follow each change in the
  // form.
  const { name, trigger, steps, frequencyLimit } = form.values;
  // Also until what was just saved has been loaded: activating names the version that is shown.
  const hasEdits = JSON.stringify(form.values) !== JSON.stringify(valuesOf(automation));
  // A new automation has no status yet and counts as a draft, which makes its fields editable.
  const status = automation?.status ?? 'draft';
  // An active automation has to be paused before its fields open; any status other than draft and
  // paused locks them too.
  const isEditable = maySave && (status === 'draft' || status === 'paused');
  // A name of nothing but spaces does not count, because trimming would leave it empty. An empty
  // list of steps does not stand in the way of saving.
  const canSave = name.trim() !== '' && isFlowComplete(trigger, steps);

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    void form.save();
  }

  // The disabled fieldset locks the native controls inside it in one place. The discard button
  // stands outside, so edits can still be dropped when the automation stops being editable while
  // the form is dirty, for example after it was activated. `MissingParts` gets the options as
  // props because it stands outside the context provider, which wraps the flow card alone.
  return (
    <MailPage
      title={automation ? <bdi>{automation.name}</bdi> : t('newAutomation')}
      actions={<MailBackLink to="automations" />}
    >
      {automation && (
        <RecordCard automation={automation} hasEdits={hasEdits} onChanged={onChanged} />
      )}
      {status === 'active' && !!automation?.editedSince?.length && (
        <Callout tone="warning">
          {t('editedSince')} <RelyingLinks records={automation.editedSince} />
        </Callout>
      )}
      {status === 'active' && <p className="app-note">{t('pauseToEdit')}</p>}
      {status === 'paused' && <p className="app-note">{t('leftOutNow')}</p>}
      <ResourceView resource={options} keep>
        {(loaded) => (
          <form className="mail-automation" onSubmit={submit}>
            {isEditable && <MissingParts {...loaded} />}
            <fieldset className="mail-automation" disabled={!isEditable}>
              <Card title={t('details')}>
                <div className="app-form">
                  <Field label={t('name')}>
                    <TextInput
                      required
                      maxLength={AUTOMATION_LENGTHS.name}
                      {...form.field('name')}
                    />
                  </Field>
                  <Field label={t('description')}>
                    <TextArea
                      rows={2}
                      maxLength={AUTOMATION_LENGTHS.description}
                      {...form.field('description')}
                    />
                  </Field>
                </div>
              </Card>
              <FlowOptionsContext value={loaded}>
                <FlowCard
                  trigger={trigger}
                  steps={steps}
                  isEditable={isEditable}
                  onTrigger={(changed) => form.change({ trigger: changed })}
                  onSteps={(changed) => form.change({ steps: changed })}
                />
              </FlowOptionsContext>
              <FrequencyCard
                limit={frequencyLimit}
                onChange={(changed) => form.change({ frequencyLimit: changed })}
              />
            </fieldset>
            <FormProblem form={form} />
            {isEditable && form.isDirty && !canSave && (
              <p className="app-note">{t('completeFirst')}</p>
            )}
            {(isEditable || form.isDirty) && (
              <div className="mail-buttons">
                {isEditable && <SaveButton busy={form.busy} disabled={!canSave} />}
                {form.isDirty && (
                  <SecondaryButton disabled={form.busy} onClick={form.discard}>
                    {t('discard')}
                  </SecondaryButton>
                )}
                {form.isSaved && <span role="status">{t('saved')}</span>}
              </div>
            )}
          </form>
        )}
      </ResourceView>
      {automation && <AutomationRunList automationId={automation.id} />}
    </MailPage>
  );
}

/**
 * Turns a stored automation, or none, into form values. The editor calls this on each render and
 * compares the result as JSON, so equal input must give equal output with its keys in the same
 * order. That holds for a new automation too: its trigger is a list trigger with an empty `listId`
 * and it has no steps, so no random step id gets in. A `frequencyLimit` of null means that no
 * limit is set.
 */
function valuesOf(automation?: Automation): AutomationInput {
  return {
    name: automation?.name ?? '',
    description: automation?.description ?? '',
    trigger: automation?.trigger ?? newTrigger('list_joined'),
    steps: withoutNulls(automation?.steps ?? []),
    frequencyLimit: automation?.frequencyLimit ?? null,
  };
}
