/*
 * Renders two groups of fields for an employee draft: how independently it may act, and which
 * tools it may use. Both are controlled by the draft they receive and keep no state, so each click
 * goes out through patch and returns as a new draft. The autonomy part also decides when consent
 * has to be asked for.
 */
import { ShieldCheck } from 'lucide-react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { RiskChip } from '#assistant/admin/kit/chips.tsx';
import { ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AiToolLabel } from '#assistant/admin/kit/parts.tsx';
import { AUTONOMY_LEVELS } from '#contracts/assistant/ai-employees.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { actsAlone } from '#rules/assistant/employee-draft-rules.ts';
import type { EmployeeFormProps } from './form-props.ts';

/**
 * The autonomy form indexes this with each value of AUTONOMY_LEVELS, so a new level needs its own
 * entry here.
 */
const LEADS = {
  draft_only: 'autonomyDraftLead',
  supervised: 'autonomySupervisedLead',
  autonomous_low_risk: 'autonomyAutonomousLead',
} as const;

/**
 * Choosing a level clears the consent in the same patch, so a tick given for one level never
 * carries over to another. The consent box is shown only while actsAlone holds for the draft, and
 * after a change of level it starts unticked.
 */
export function EmployeeAutonomyForm({ draft, patch, issues }: EmployeeFormProps) {
  const { tx, label } = useAiEmployeeText();
  return (
    <>
      <RadioCards
        label={tx('fAutonomy')}
        options={AUTONOMY_LEVELS.map((value) => ({
          value,
          label: label('autonomy', value),
          note: tx(LEADS[value]),
        }))}
        value={draft.autonomy}
        onChange={(autonomy) => patch({ autonomy, delegationConsent: false })}
      />
      {actsAlone(draft) && (
        <CheckField
          label={tx('consentTitle')}
          note={tx('consentBody')}
          checked={draft.delegationConsent}
          onChange={(delegationConsent) => patch({ delegationConsent })}
        />
      )}
      <ProblemLine problem={issues.autonomy} />
      <Callout>
        <span className="aie-row">
          <ShieldCheck />
          {tx('alwaysHuman')}
        </span>
      </Callout>
    </>
  );
}

/**
 * The list comes from the options, the ticks from the draft. Ticking appends the key and unticking
 * filters it out: with tools a and b, unticking a leaves b.
 */
export function EmployeeToolsForm({ draft, patch, options }: EmployeeFormProps) {
  const { tx, toolLabel } = useAiEmployeeText();
  // Changes build a new array from this one instead of editing it in place. A key in the draft
  // that the options don't list has no row here, yet it survives, since only the clicked key is
  // added or removed.
  const { tools } = draft;
  return (
    <>
      <p className="app-note">{tx(options.tools.length > 0 ? 'toolsLead' : 'noTools')}</p>
      <ul className="aie-list">
        {options.tools.map(({ key, risk }) => (
          <li key={key}>
            {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is a button */}
            <label className="app-check-field">
              <Checkbox
                label={toolLabel(key)}
                checked={tools.includes(key)}
                onChange={(isOn) =>
                  patch({ tools: isOn ? [...tools, key] : tools.filter((one) => one !== key) })
                }
              />
              <AiToolLabel tool={key} />
            </label>
            <RiskChip risk={risk} />
          </li>
        ))}
      </ul>
    </>
  );
}
