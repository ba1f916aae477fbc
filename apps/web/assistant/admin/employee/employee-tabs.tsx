/*
 * Defines the tabs of the employee page in display order, each with its address value, label key
 * and panel. Editable tabs wrap their fields in EmployeeTabForm, which supplies the form props
 * through a render function, while the fact tabs take the employee directly. The page picks a
 * panel by value and uses the first entry as its fallback.
 */
import type { ComponentType } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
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
import type { IssueArea } from '#rules/assistant/employee-draft-rules.ts';
import { EmployeeActivityTab, EmployeeOverviewTab, EmployeePermissionsTab } from './fact-tabs.tsx';
import { MemoriesCard } from './memories-card.tsx';
import { EmployeeTabForm, type EmployeeTabProps } from './tab-form.tsx';

/**
 * The first entry must stay the one to show by default. The list calls editing while the module
 * loads, which works because function declarations are hoisted; as a const arrow further down, it
 * would throw here.
 */
export const EMPLOYEE_TABS = [
  { value: 'overview', label: 'tabOverview', Panel: EmployeeOverviewTab },
  { value: 'job', label: 'tabJob', Panel: editing(EmployeeIdentityForm, ['identity']) },
  {
    value: 'support',
    label: 'tabSupport',
    Panel: editing(SupportFields, ['support', 'escalation']),
  },
  { value: 'permissions', label: 'tabPermissions', Panel: EmployeePermissionsTab },
  { value: 'tools', label: 'tabTools', Panel: editing(EmployeeToolsForm) },
  { value: 'knowledge', label: 'tabKnowledge', Panel: editing(EmployeeKnowledgeForm) },
  { value: 'autonomy', label: 'tabAutonomy', Panel: editing(EmployeeAutonomyForm, ['autonomy']) },
  { value: 'memory', label: 'tabMemory', Panel: MemoryTab },
  { value: 'voice', label: 'tabVoice', Panel: editing(EmployeeVoiceForm) },
  { value: 'world', label: 'tabWorld', Panel: WorldTab },
  { value: 'activity', label: 'tabActivity', Panel: EmployeeActivityTab },
] as const;

/**
 * Returns a new component type on each call, so it must be called once per tab and not during a
 * render: React would see a different type each time and remount the form, losing what was typed.
 */
function editing(Form: ComponentType<EmployeeFormProps>, areas?: IssueArea[]) {
  return (tab: EmployeeTabProps) => (
    <EmployeeTabForm {...tab} areas={areas}>
      {(form) => <Form {...form} />}
    </EmployeeTabForm>
  );
}

/**
 * Both groups of fields get the same form props and so edit one draft, which is why this tab names
 * two areas, support and escalation.
 */
function SupportFields(form: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <EmployeeSupportForm {...form} />
      <h3>{tx('stepEscalation')}</h3>
      <EmployeeEscalationForm {...form} />
    </>
  );
}

/**
 * The list of memories stands outside the form, so forgetting one does not depend on saving the
 * retention settings.
 */
function MemoryTab(tab: EmployeeTabProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <EmployeeTabForm {...tab} areas={['memory']} title={tx('memoryTitle')}>
        {(form) => <EmployeeMemoryForm {...form} />}
      </EmployeeTabForm>
      <MemoriesCard employee={tab.employee} />
    </>
  );
}

/**
 * allowNone looks at the loaded employee, not at the draft: it is true while no world is saved and
 * turns false once a saved one has been reloaded.
 */
function WorldTab(tab: EmployeeTabProps) {
  return (
    <EmployeeTabForm {...tab} areas={['world']}>
      {(form) => <EmployeeWorldForm {...form} allowNone={!tab.employee.world} />}
    </EmployeeTabForm>
  );
}
