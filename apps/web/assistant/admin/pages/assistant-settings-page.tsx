/*
 * Shows the state of Ailune and lets administrators edit its company-wide settings. The status and
 * the settings are loaded separately, so the state card does not wait for the form. The form works
 * on a flat copy of the settings, which valuesOf makes and save puts back into the nested shape
 * that the api takes. A shorter retention time goes through a question before it is saved.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiStatus } from '#assistant/admin/ai-hooks.ts';
import { AssistantStatusBadge } from '#assistant/admin/kit/chips.tsx';
import { AiNumberField } from '#assistant/admin/kit/fields.tsx';
import { RecordForm, useRecordForm } from '#assistant/admin/kit/record-form.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import {
  ASSISTANT_KNOWLEDGE_SOURCES,
  type AssistantSettings,
  type KnowledgeSource,
} from '#contracts/assistant/assistant.ts';
import { AI_LIMITS } from '#contracts/assistant/assistant-limits.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useKeepingQuestion } from '#core/kit/forms/use-keeping-question.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';

/**
 * Used for reading and for saving, so a name added here travels both ways. Its toggle must still
 * be written by hand, unlike those of the knowledge sources, which are drawn from their list.
 */
const SWITCHES = ['ailuneEnabled', 'voiceEnabled', 'proactiveEnabled'] as const;

export function AssistantSettingsPage() {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  const status = useAiStatus();
  const settings = useResource(() => api.settings(), [api]);

  // Both are loaded again because the badge reads the status and the form reads the settings.
  // Reloading only one could leave the badge at odds with the switches below it.
  function reload() {
    settings.reload();
    status.reload();
  }

  return (
    <AdminPageFrame path="ai/ailune" title={tx('pAilune')} lead={tx('ailuneLead')}>
      <div className="app-form">
        <Card
          title={tx('ailuneTitle')}
          action={status.data && <AssistantStatusBadge s={status.data} />}
        >
          <ResourceView resource={status} keep>
            {({ configured }) => (
              <p className="app-note">
                {tx(configured ? 'ailuneCardLead' : 'ailuneNotConfiguredLead')}
              </p>
            )}
          </ResourceView>
        </Card>
        <ResourceView resource={settings} keep>
          {(loaded) => <AssistantSettingsForm settings={loaded} reload={reload} />}
        </ResourceView>
      </div>
    </AdminPageFrame>
  );
}

function AssistantSettingsForm({
  settings,
  reload,
}: {
  settings: AssistantSettings;
  reload(): void;
}) {
  const { tx, label } = useAiEmployeeText();
  const api = useAssistantApi();
  const form = useRecordForm({
    values: valuesOf(settings),
    version: settings.version,
    keptAs: 'ailune-settings',
    isSettings: true,
    // Undoes valuesOf: the switches go back to the top level and the sources under
    // knowledgeSources. The version is the one the form passes in, not one read from the settings
    // here.
    save({ retentionDays, ...values }, version) {
      const switches = fieldsOf(values, ...SWITCHES);
      const knowledgeSources = fieldsOf(values, ...ASSISTANT_KNOWLEDGE_SOURCES);
      return api.saveSettings({ ...switches, knowledgeSources, retentionDays, version });
    },
    reload,
  });
  const { ailuneEnabled: isOn, voiceEnabled, proactiveEnabled, retentionDays } = form.values;
  // The arrow matters. Save is declared further down and itself needs askFirst, so naming it
  // directly here would read it before it exists.
  const { askFirst, dialog } = useKeepingQuestion(retentionDays, () => save());
  const countOlder = () =>
    api.countOlder({ days: String(retentionDays) }).then(({ count }) => count);
  // Only a shorter time asks first. With 90 days loaded, 30 leads to the question with its count,
  // while 90 or 120 is saved at once. The comparison is with the loaded settings, not with the
  // previous entry in the field.
  const save = () =>
    retentionDays < settings.retentionDays ? askFirst(countOlder, form.save) : form.save();
  // canSave is constant here, so only a running save blocks the button. The proactive toggle looks
  // off while Ailune is off, but its value in the form is untouched and shows again once Ailune is
  // back on. The two spreads on the number field together supply its limits, value and handler.
  return (
    <RecordForm
      form={form}
      onSave={save}
      canSave
      words={{
        save: tx('save'),
        saving: tx('saving'),
        saved: tx('settingsSaved'),
        conflict: tx('versionConflictLead'),
      }}
    >
      <Card title={tx('settingsCompanyTitle')} lead={tx('settingsCompanyLead')}>
        <Toggle
          label={tx('fAiluneEnabled')}
          hint={tx('fAiluneEnabledHint')}
          checked={isOn}
          onChange={(on) => form.change({ ailuneEnabled: on })}
        />
        <Toggle
          label={tx('fVoiceCompany')}
          hint={tx('fVoiceCompanyHint')}
          disabled={!isOn}
          checked={voiceEnabled}
          onChange={(on) => form.change({ voiceEnabled: on })}
        />
        <Toggle
          label={tx('fProactive')}
          hint={tx('fProactiveHint')}
          disabled={!isOn}
          checked={isOn && proactiveEnabled}
          onChange={(on) => form.change({ proactiveEnabled: on })}
        />
      </Card>
      <Card title={tx('sourcesTitle')} lead={tx('sourcesLead')}>
        {ASSISTANT_KNOWLEDGE_SOURCES.map((source) => (
          <Toggle
            key={source}
            label={label('source', source)}
            checked={form.values[source]}
            onChange={(on) => form.change({ [source]: on })}
          />
        ))}
        <p className="app-note">{tx('sourcesPermissionsNote')}</p>
      </Card>
      <Card title={tx('limitsTitle')}>
        <AiNumberField
          label={tx('fRetention')}
          hint={tx('fRetentionHint')}
          {...AI_LIMITS.retentionDays}
          {...form.field('retentionDays')}
        />
      </Card>
      {dialog}
    </RecordForm>
  );
}

/** Each source is a field of its own, so that saving one leaves a colleague's others alone. */
function valuesOf(settings: AssistantSettings) {
  // A source that the settings do not mention counts as on, while a stored false stays false,
  // which || would turn into true. The sources share one object with the switches and
  // retentionDays, so a source with one of those names would overwrite it.
  const sources = ASSISTANT_KNOWLEDGE_SOURCES.map((source) => [
    source,
    settings.knowledgeSources[source] ?? true,
  ]);
  return {
    ...fieldsOf(settings, ...SWITCHES, 'retentionDays'),
    ...(Object.fromEntries(sources) as Record<KnowledgeSource, boolean>),
  };
}
