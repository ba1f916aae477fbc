/*
 * Defines the steps of the hiring wizard in order, each with its title, the problem areas it
 * answers for and the form it shows. Most steps reuse the shared employee forms directly. Small
 * wrappers cover the steps that need something extra, since the wizard gives every form the same
 * props.
 */
import { Headset } from 'lucide-react';
import type { ComponentType } from 'react';
import { type AiTextKey, useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import {
  EmployeeAutonomyForm,
  EmployeeToolsForm,
} from '#assistant/admin/forms/autonomy-and-tools-forms.tsx';
import type { EmployeeFormProps } from '#assistant/admin/forms/form-props.ts';
import { EmployeeIdentityForm } from '#assistant/admin/forms/identity-form.tsx';
import {
  EmployeeKnowledgeForm,
  EmployeeMemoryForm,
} from '#assistant/admin/forms/knowledge-forms.tsx';
import {
  EmployeeEscalationForm,
  EmployeeSupportForm,
} from '#assistant/admin/forms/support-forms.tsx';
import {
  EmployeeVoiceForm,
  EmployeeWorldForm,
} from '#assistant/admin/forms/voice-and-world-forms.tsx';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import type { IssueArea } from '#rules/assistant/employee-draft-rules.ts';

/**
 * areas names the issues that the wizard's Next button and the stepper's warning look at for this
 * step.
 */
interface HireStep {
  label: AiTextKey;
  areas?: readonly IssueArea[];
  /** The review has none. */
  Form?: ComponentType<EmployeeFormProps>;
}

/**
 * The order is the order on screen, and the wizard keeps positions as indexes into it, so
 * inserting a step shifts what a kept index points to. The review must stay last: without a Form
 * the wizard offers the hire button instead of Next. The tuple type guarantees a first entry,
 * which the wizard uses as its fallback.
 */
export const HIRE_STEPS: readonly [HireStep, ...HireStep[]] = [
  { label: 'stepRole', Form: HireRoleStep },
  { label: 'stepIdentity', areas: ['identity'], Form: IdentityStep },
  { label: 'stepSupport', areas: ['support'], Form: EmployeeSupportForm },
  { label: 'stepKnowledge', areas: ['memory'], Form: KnowledgeStep },
  { label: 'stepAutonomy', areas: ['autonomy'], Form: EmployeeAutonomyForm },
  { label: 'stepTools', Form: EmployeeToolsForm },
  { label: 'stepEscalation', areas: ['escalation'], Form: EmployeeEscalationForm },
  { label: 'stepVoice', Form: EmployeeVoiceForm },
  { label: 'stepWorld', areas: ['world'], Form: EmployeeWorldForm },
  { label: 'stepReview' },
];

function HireRoleStep({ draft, patch }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  // The only option takes its value from the draft, so it is always the selected one.
  const support = {
    value: draft.role,
    label: tx('roleSupport'),
    note: tx('roleSupportLead'),
    icon: <Headset />,
  };
  return (
    <>
      <RadioCards
        label={tx('stepRole')}
        options={[support]}
        value={draft.role}
        onChange={(role) => patch({ role })}
      />
      <p className="app-note">{tx('roleMoreSoon')}</p>
    </>
  );
}

/**
 * The wizard passes no showPurpose, so this wrapper turns the purpose field on.
 */
function IdentityStep(form: EmployeeFormProps) {
  return <EmployeeIdentityForm {...form} showPurpose />;
}

/**
 * Two forms share one step. Its entry lists only the memory area, matching the one problem line
 * the two forms show between them.
 */
function KnowledgeStep(form: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <EmployeeKnowledgeForm {...form} />
      <h3>{tx('memoryTitle')}</h3>
      <EmployeeMemoryForm {...form} />
    </>
  );
}
