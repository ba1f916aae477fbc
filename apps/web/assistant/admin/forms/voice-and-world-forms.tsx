/*
 * Renders the voice settings and the employee's place in a virtual world. In both parts a switch
 * in the draft enables the selects that depend on it, and switching off keeps the chosen values.
 * The world part also keeps world and desk consistent, since the desks on offer come from the
 * chosen world.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AI_POSTURES } from '#contracts/assistant/ai-employees.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import type { EmployeeFormProps } from './form-props.ts';

/**
 * The voice select is disabled while voice is off, but its value stays in the draft.
 */
export function EmployeeVoiceForm({ draft, patch, options }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  // A stored voice that is no longer offered is put in front, so the select can still show it.
  // With voices a and b and a draft on c, the choices are c, a, b; with a draft on b they stay a,
  // b.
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

/**
 * With allowNone set to false the switch is not rendered, so nothing here can change worldEnabled.
 * The caller must then pass a draft that has it on, or all three selects stay disabled.
 */
export function EmployeeWorldForm({
  draft,
  patch,
  options: { worlds },
  issues,
  allowNone = true,
}: EmployeeFormProps & { allowNone?: boolean }) {
  const { tx, label } = useAiEmployeeText();
  const isOff = !draft.worldEnabled;
  // Picking a world clears the desk in the same patch, because a desk id belongs to the world it
  // was chosen from. The desk list is looked up by worldId and falls back to an empty one when no
  // world matches.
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
        <RecordSelect
          label={tx('fWorld')}
          options={worlds}
          disabled={isOff}
          value={draft.worldId}
          onChange={(id) => patch({ worldId: id ?? '', deskEntityId: '' })}
        />
        <RecordSelect
          label={tx('fDesk')}
          hint={tx('fDeskHint')}
          options={worlds.find(({ id }) => id === draft.worldId)?.desks ?? []}
          disabled={isOff || !draft.worldId}
          value={draft.deskEntityId}
          onChange={(id) => patch({ deskEntityId: id ?? '' })}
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
