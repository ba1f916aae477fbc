import { useState } from 'react';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { announceWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { DayField, DescriptionField, FieldRow, NameField } from './work-fields.tsx';

interface NewProjectDialogProps {
  onClose(): void;
  /** The dialog stays: the caller closes it, or goes to the project. */
  onCreated(projectId: string): void;
  customerId?: string;
  dealId?: string;
  /** To begin with, such as the deal's. */
  name?: string;
}

export function NewProjectDialog({
  onClose,
  onCreated,
  customerId,
  dealId,
  name: suggested = '',
}: NewProjectDialogProps) {
  const { t } = useText();
  const api = useWorkApi();
  const { run, busy, error } = useWorkRunner(announceWorkChanged);
  const [name, setName] = useState(suggested);
  const [description, setDescription] = useState('');
  const [startsOn, setStartsOn] = useState('');
  const [dueOn, setDueOn] = useState('');

  function create() {
    const body = {
      name: name.trim(),
      description: description.trim() || undefined,
      startsOn: startsOn || undefined,
      dueOn: dueOn || undefined,
      customerId,
      dealId,
    };
    return api.createProject(body);
  }

  return (
    <ConfirmDialog
      size="lg"
      title={t('newProject')}
      lead={t('newProjectLead')}
      confirm={t('createProject')}
      disabled={!name.trim()}
      onConfirm={() => run(create, ({ id }) => onCreated(id))}
      {...{ busy, error, onClose }}
    >
      <NameField label={t('projectName')} value={name} onChange={setName} />
      <DescriptionField value={description} onChange={setDescription} />
      <FieldRow>
        <DayField label={t('startsOn')} max={dueOn} value={startsOn} onChange={setStartsOn} />
        <DayField label={t('dueOn')} min={startsOn} value={dueOn} onChange={setDueOn} />
      </FieldRow>
    </ConfirmDialog>
  );
}
