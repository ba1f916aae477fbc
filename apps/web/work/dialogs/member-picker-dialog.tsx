import { UserPlus } from 'lucide-react';
import { useState } from 'react';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { usePeople } from '#core/resources/use-people.ts';
import { useText } from '#core/texts/dictionary.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';

interface MemberPickerDialogProps
  extends Pick<ConfirmDialogProps, 'title' | 'onClose' | 'busy' | 'error'> {
  onPick(memberId: string): void;
  /** User ids. */
  exclude?: readonly (string | null)[];
}

export function MemberPickerDialog({ onPick, exclude = [], ...dialog }: MemberPickerDialogProps) {
  const { t } = useText();
  const api = useWorkApi();
  // Also for a member who may not create tasks, whom `useAssignees` gives nobody.
  const assignees = usePeople(
    () => api.assignees(),
    [api],
    ({ items }) => items,
  );
  const [memberId, setMemberId] = useState('');
  return (
    <ConfirmDialog
      {...dialog}
      confirm={t('add')}
      confirmIcon={<UserPlus />}
      disabled={!memberId}
      onConfirm={() => onPick(memberId)}
    >
      <ResourceView resource={assignees} keep>
        {(loaded) => {
          const options = loaded.items
            .filter(({ userId }) => !exclude.includes(userId))
            .map(({ memberId: value, name: label }) => ({ value, label }));
          if (options.length === 0) return <p className="app-note">{t('everyoneAdded')}</p>;
          return (
            <Field label={t('member')} hint={loaded.scope === 'self' && t('assigneeSelfOnly')}>
              <Select
                label={t('member')}
                placeholder={t('chooseMember')}
                options={options}
                value={memberId}
                onChange={setMemberId}
              />
            </Field>
          );
        }}
      </ResourceView>
    </ConfirmDialog>
  );
}
