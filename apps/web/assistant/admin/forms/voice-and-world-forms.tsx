import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { AiOptionSelect, ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AI_POSTURES } from '#contracts/assistant/ai-employees.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import type { EmployeeFormProps } from './form-props.ts';

export function EmployeeVoiceForm({ draft, patch, options }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  const voices = options.voices.includes(draft.voice)
    ? options.voices
    : [draft.voice, ...options.voices];
  return (
    <>
      <Toggle
        label={tx('fVoiceEnabled')}
        hint={tx('fVoiceEnabledHint')}
        checked={draft.voiceEnabled}
        onChange={(voiceEnabled) => patch({ voiceEnabled })}
      />
      <Field label={tx('fVoice')}>
        <Select
          label={tx('fVoice')}
          options={voices.map((value) => ({ value, label: value }))}
          disabled={!draft.voiceEnabled}
          value={draft.voice}
          onChange={(voice) => patch({ voice })}
        />
      </Field>
    </>
  );
}

export function EmployeeWorldForm({
  draft,
  patch,
  options: { worlds },
  issues,
  allowNone = true,
}: EmployeeFormProps & { allowNone?: boolean }) {
  const { tx, label } = useAiEmployeeText();
  const isOff = !draft.worldEnabled;
  return (
    <>
      {allowNone && (
        <Toggle
          label={tx('fWorldEnabled')}
          hint={tx('fWorldEnabledHint')}
          disabled={worlds.length === 0}
          checked={draft.worldEnabled}
          onChange={(worldEnabled) => patch({ worldEnabled })}
        />
      )}
      {worlds.length === 0 && <p className="app-note">{tx('noWorlds')}</p>}
      <div className="aie-columns">
        <AiOptionSelect
          label={tx('fWorld')}
          empty={tx('choose')}
          items={worlds}
          disabled={isOff}
          value={draft.worldId}
          onChange={(worldId) => patch({ worldId, deskEntityId: '' })}
        />
        <AiOptionSelect
          label={tx('fDesk')}
          hint={tx('fDeskHint')}
          empty={tx('choose')}
          items={worlds.find(({ id }) => id === draft.worldId)?.desks ?? []}
          disabled={isOff || !draft.worldId}
          value={draft.deskEntityId}
          onChange={(deskEntityId) => patch({ deskEntityId })}
        />
        <Field label={tx('fPosture')}>
          <Select
            label={tx('fPosture')}
            options={AI_POSTURES.map((value) => ({ value, label: label('posture', value) }))}
            disabled={isOff}
            value={draft.posture}
            onChange={(posture) => patch({ posture })}
          />
        </Field>
      </div>
      <ProblemLine problem={issues.world} />
    </>
  );
}
