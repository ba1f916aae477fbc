/*
 * Wraps one tab of an existing employee's settings in a card with save and discard. The stored
 * employee is turned into a draft, and the child render function receives that draft, a way to
 * change it, the loaded options and the current issues. Saving goes through a local step that may
 * first ask about memories that would become too old, and only then through the record form to the
 * API. The form and its buttons appear only once the options have loaded.
 */
import type { ReactNode } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiPermissions } from '#assistant/admin/ai-hooks.ts';
import type { EmployeeFormProps } from '#assistant/admin/forms/form-props.ts';
import { RecordForm, useRecordForm } from '#assistant/admin/kit/record-form.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee, HiringOptions } from '#contracts/assistant/ai-employees.ts';
import { DAY_MS } from '#contracts/durations.ts';
import { useKeepingQuestion } from '#core/kit/forms/use-keeping-question.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import {
  draftFromEmployee,
  firstIssue,
  type IssueArea,
  updatePayload,
  validateEmployeeDraft,
} from '#rules/assistant/employee-draft-rules.ts';

export interface EmployeeTabProps {
  /** The tab's name in the address. */
  tab: string;
  employee: AiEmployee;
  options: ResourceState<HiringOptions | null>;
  reload(): void;
}

interface EmployeeTabFormProps extends EmployeeTabProps {
  /** Only their issues block this tab's save, though it sends the whole draft. */
  areas?: readonly IssueArea[];
  title?: string;
  children(form: EmployeeFormProps): ReactNode;
}

export function EmployeeTabForm({
  tab,
  employee,
  options,
  reload,
  areas,
  title,
  children,
}: EmployeeTabFormProps) {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  const { admin } = useAiPermissions();
  // The key joins employee id and tab name, so two tabs of one employee never share an entry.
  const form = useRecordForm({
    values: draftFromEmployee(employee),
    version: employee.version,
    keptAs: `ai-employee/${employee.id}/${tab}`,
    // The version handed over by the form is spread last, so it replaces the one on the employee
    // in the payload.
    save: (draft, version) =>
      api.update(employee.id, updatePayload(draft, { ...employee, version })),
    reload,
  });
  const { retentionDays } = form.values;
  // The arrow delays the lookup: save is a const declared further down, and naming it directly
  // here would throw before it is initialised.
  const { askFirst, dialog } = useKeepingQuestion(retentionDays, () => save());
  // Counts the memories last confirmed at or before the cutoff of the drafted retention. With 30
  // days, one confirmed 31 days ago counts and one confirmed 29 days ago does not.
  const countOlder = async () => {
    const oldest = Date.now() - retentionDays * DAY_MS;
    const memories = await api.memories(employee.id);
    return memories.filter(({ lastConfirmedAt }) => Date.parse(lastConfirmedAt) <= oldest).length;
  };
  // Only a shorter retention asks first: going from 90 to 30 days does, while 30 to 90 or an
  // unchanged value saves at once. The comparison is with the stored employee, not with an earlier
  // edit.
  const save = () =>
    retentionDays < employee.memory.retentionDays ? askFirst(countOlder, form.save) : form.save();
  // This early return must stay below the hooks, because React needs them to run in the same order
  // on every render.
  if (!options.data) {
    return (
      <Card title={title}>
        {options.state === 'loading' ? (
          <SkeletonLines />
        ) : (
          <p className="app-note">{tx('optionsUnavailable')}</p>
        )}
      </Card>
    );
  }
  const issues = validateEmployeeDraft(form.values);
  // Applies to a viewer without admin rights; a terminated employee's own message takes precedence
  // over it below.
  const forbidden = admin ? undefined : tx('readOnly');
  return (
    <Card title={title}>
      <RecordForm
        form={form}
        onSave={save}
        canSave={form.isDirty && !firstIssue(issues, areas)}
        words={{
          save: tx('save'),
          saving: tx('saving'),
          saved: tx('saved'),
          conflict: tx('versionConflictLead'),
        }}
        readOnly={employee.employmentStatus === 'terminated' ? tx('terminatedReadOnly') : forbidden}
        aside={
          <SecondaryButton disabled={!form.isDirty || form.busy} onClick={form.discard}>
            {tx('discard')}
          </SecondaryButton>
        }
      >
        {children({ draft: form.values, patch: form.change, options: options.data, issues })}
      </RecordForm>
      {dialog}
    </Card>
  );
}
