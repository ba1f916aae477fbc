/*
 * Creates or edits a milestone in one dialog; the presence of `milestone` decides the title, the
 * starting values and the request. The fields edit the values held by useVersionedForm, which
 * calls `save` with them and a version. Empty text stands for a missing date or description inside
 * the form and is translated on saving.
 */
import type { WorkMilestone } from '#contracts/work/work.ts';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { DayField, DescriptionField, NameField } from '#work/dialogs/work-fields.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';

interface MilestoneDialogProps {
  projectId: string;
  /** Absent for a new one. */
  milestone?: WorkMilestone;
  /**
   * The milestones already known, against which findAdded compares a fresh list to recognise one
   * that was just created.
   */
  listed: readonly WorkMilestone[];
  onClose(): void;
  onSaved(): void;
}

export function MilestoneDialog(props: MilestoneDialogProps) {
  const { projectId, milestone, listed, onClose, onSaved } = props;
  const { w } = useProjectText();
  const api = useWorkApi();
  // The `keptAs` key includes the project and the milestone, so entries for two milestones do not
  // mix; a new one uses `new` in place of an id.
  const form = useVersionedForm({
    values: {
      name: milestone?.name ?? '',
      dueOn: milestone?.due_on ?? '',
      description: milestone?.description ?? '',
    },
    version: milestone?.version ?? 0,
    keptAs: `project/${projectId}/milestone/${milestone?.id ?? 'new'}`,
    // The id may also come from the form, in which case even a dialog opened without a milestone
    // sends an update and not a second creation.
    save({ dueOn, description, ...typed }, version, id = milestone?.id) {
      const name = typed.name.trim();
      if (id) {
        // An emptied date is sent as null, which states its removal; the version goes along with
        // the change.
        const change = { version, name, dueOn: dueOn || null, description };
        return api.updateMilestone(id, change);
      }
      // On creation there is nothing to clear, so empty fields become undefined.
      const body = { name, dueOn: dueOn || undefined, description: description || undefined };
      return api.createMilestone(projectId, body);
    },
    findMade: findAdded(listed, async () => (await api.project(projectId)).milestones),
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
