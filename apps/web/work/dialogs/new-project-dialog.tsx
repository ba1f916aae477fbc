import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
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
  const { run, busy, error } = useAction();
  const blank = { name: suggested, description: '', startsOn: '', dueOn: '' };
  const key = ['new-project', customerId, dealId].filter(Boolean).join('/');
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(key, blank);
  const field = (name: keyof typeof blank) => ({
    value: draft[name],
    onChange: (value: string) => change({ [name]: value }),
  });

  async function create() {
    const project = await api.createProject({
      name: draft.name.trim(),
      description: draft.description.trim() || undefined,
      startsOn: draft.startsOn || undefined,
      dueOn: draft.dueOn || undefined,
      customerId,
      dealId,
    });
    dropSent();
    // Here, because the dialog may have been closed meanwhile.
    announceWorkChanged();
    return project;
  }

  return (
    <ConfirmDialog
      size="lg"
      title={t('newProject')}
      lead={t('newProjectLead')}
      confirm={t('createProject')}
      disabled={!draft.name.trim()}
      onConfirm={() => run(create, { onDone: ({ id }) => onCreated(id) })}
      isBegun={isBegun}
      onClose={() => {
        drop();
        onClose();
      }}
      {...{ busy, error }}
    >
      <NameField label={t('projectName')} {...field('name')} />
      <DescriptionField {...field('description')} />
      <FieldRow>
        <DayField label={t('startsOn')} max={draft.dueOn} {...field('startsOn')} />
        <DayField label={t('dueOn')} min={draft.startsOn} {...field('dueOn')} />
      </FieldRow>
    </ConfirmDialog>
  );
}
