/*
 * Renders the fields that say who the employee is: names, languages, place in the organisation,
 * tone and the texts that guide it. Each input writes its own field through patch, and the text
 * inputs take their maximum length from the shared limits. The placement selects sit in a helper
 * that gets the same form props. All problems of this area appear as one line at the bottom.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { hiringManagers } from '#assistant/admin/ai-hooks.ts';
import { ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AI_TONES } from '#contracts/assistant/ai-employees.ts';
import { AI_LIMITS } from '#contracts/assistant/assistant-limits.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import type { EmployeeFormProps } from './form-props.ts';

/**
 * The rest pattern takes showPurpose out, so what is passed on to Placement is exactly the shared
 * form props. Leaving showPurpose unset hides the purpose field only: the draft keeps its purpose,
 * and a save that sends the whole draft still carries it.
 */
export function EmployeeIdentityForm({
  showPurpose,
  ...form
}: EmployeeFormProps & { showPurpose?: boolean }) {
  const { tx, label } = useAiEmployeeText();
  const { draft, patch, issues } = form;
  // Limits such as AI_LIMITS.name only cap what can be typed. Whether the values are acceptable is
  // judged by the caller, which passes the result in as issues.
  return (
    <>
      <div className="aie-columns">
        <Field label={tx('fName')} hint={tx('fNameHint')}>
          <TextInput
            required
            maxLength={AI_LIMITS.name}
            value={draft.name}
            onChange={(name) => patch({ name })}
          />
        </Field>
        <Field label={tx('fTitle')}>
          <TextInput
            maxLength={AI_LIMITS.title}
            value={draft.title}
            onChange={(title) => patch({ title })}
          />
        </Field>
      </div>
      <CheckGroup
        inRow
        label={tx('fLanguages')}
        options={[
          { value: 'ar', label: tx('langAr') },
          { value: 'en', label: tx('langEn') },
        ]}
        value={draft.languages}
        onChange={(languages) => patch({ languages })}
      />
      <Placement {...form} />
      {showPurpose && (
        <Field label={tx('fPurpose')}>
          <TextArea
            rows={2}
            maxLength={AI_LIMITS.purpose}
            value={draft.purpose}
            onChange={(purpose) => patch({ purpose })}
          />
        </Field>
      )}
      <Field label={tx('fTone')}>
        <Select
          label={tx('fTone')}
          options={AI_TONES.map((value) => ({ value, label: label('tone', value) }))}
          value={draft.tone}
          onChange={(tone) => patch({ tone })}
        />
      </Field>
      <Field label={tx('fGreeting')} hint={tx('fGreetingHint')}>
        <TextArea
          rows={2}
          maxLength={AI_LIMITS.greeting}
          value={draft.greeting}
          onChange={(greeting) => patch({ greeting })}
        />
      </Field>
      <Field label={tx('fInstructions')} hint={tx('fInstructionsHint')}>
        <TextArea
          rows={5}
          maxLength={AI_LIMITS.instructions}
          value={draft.instructions}
          onChange={(instructions) => patch({ instructions })}
        />
      </Field>
      <ProblemLine problem={issues.identity} />
    </>
  );
}

/**
 * The selects are independent: picking a department patches only departmentId and neither narrows
 * the teams nor resets the manager. A cleared select reports no id, which is stored as an empty
 * string, so the draft fields stay strings.
 */
function Placement({ draft, patch, options }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  // Derived from the options through the same helper the hire review uses, so a manager picked
  // here can be found again by name there. The length also picks the hint: one text when there are
  // candidates, another when the list is empty.
  const managers = hiringManagers(options);
  return (
    <div className="aie-columns">
      <RecordSelect
        label={tx('fDepartment')}
        placeholder={tx('none')}
        options={options.departments}
        value={draft.departmentId}
        onChange={(id) => patch({ departmentId: id ?? '' })}
      />
      <RecordSelect
        label={tx('fTeam')}
        placeholder={tx('none')}
        options={options.teams}
        value={draft.teamId}
        onChange={(id) => patch({ teamId: id ?? '' })}
      />
      <RecordSelect
        label={tx('fManager')}
        hint={tx(managers.length > 0 ? 'fManagerHint' : 'fManagerNone')}
        placeholder={tx('none')}
        options={managers}
        value={draft.managerEmployeeId}
        onChange={(id) => patch({ managerEmployeeId: id ?? '' })}
      />
    </div>
  );
}
