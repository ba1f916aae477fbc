import type { WorkMilestone } from '#contracts/work/work.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { DayField, DescriptionField, NameField } from '#work/dialogs/work-fields.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';

interface MilestoneDialogProps {
  projectId: string;
  /** Absent for a new one. */
  milestone?: WorkMilestone;
  onClose(): void;
  onSaved(): void;
}

export function MilestoneDialog({ projectId, milestone, onClose, onSaved }: MilestoneDialogProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const form = useVersionedForm({
    values: {
      name: milestone?.name ?? '',
      dueOn: milestone?.due_on ?? '',
      description: milestone?.description ?? '',
    },
    version: milestone?.version ?? 0,
    keptAs: `project/${projectId}/milestone/${milestone?.id ?? 'new'}`,
    save({ dueOn, description, ...typed }, version) {
      const name = typed.name.trim();
      if (milestone) {
        const change = { version, name, dueOn: dueOn || null, description };
        return api.updateMilestone(milestone.id, change);
      }
      const body = { name, dueOn: dueOn || undefined, description: description || undefined };
      return api.createMilestone(projectId, body);
    },
    reload: onSaved,
  });
  const { values, change } = form;
  return (
    <RecordDialog
      title={w(milestone ? 'editMilestone' : 'newMilestone')}
      form={form}
      disabled={!values.name.trim()}
      onClose={onClose}
    >
      <NameField label={w('name')} value={values.name} onChange={(name) => change({ name })} />
      <DayField label={w('dueOn')} value={values.dueOn} onChange={(dueOn) => change({ dueOn })} />
      <DescriptionField
        value={values.description}
        onChange={(description) => change({ description })}
      />
    </RecordDialog>
  );
}
