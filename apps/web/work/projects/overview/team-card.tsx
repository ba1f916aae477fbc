import { Plus } from 'lucide-react';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card, CardLink } from '#core/kit/page/card.tsx';
import { MemberPickerDialog } from '#work/dialogs/member-picker-dialog.tsx';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import type { ProjectPartProps } from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';

export function TeamCard({ p, onChanged, onAdd }: ProjectPartProps & { onAdd(): void }) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { updateProject } = useWorkPermissions();
  const { run, busy, error } = useAction({ reload: onChanged });

  async function remove(userId: string | null) {
    const member = (await api.assignees()).items.find((one) => one.userId === userId);
    if (member) await api.removeMember(p.id, member.memberId);
  }

  const add = updateProject && (
    <CardLink onClick={onAdd}>
      <Plus />
      {w('addMember')}
    </CardLink>
  );
  return (
    <Card title={w('projectTeam')} action={add}>
      <div ref={keepFocusInList} className="wk-stack">
        {p.members.map(({ id, role, person: { name, userId, employeeId } }) => (
          <div key={id} className="wk-line">
            <Person
              name={name}
              seed={userId ?? employeeId}
              meta={w(role === 'owner' ? 'projectOwner' : 'projectMember')}
            />
            {updateProject && userId && (
              <CardLink
                aria-label={`${w('remove')}: ${name}`}
                disabled={busy}
                onClick={() => run(() => remove(userId))}
              >
                {w('remove')}
              </CardLink>
            )}
          </div>
        ))}
        {p.members.length === 0 && <p className="app-note">{w('noMembersYet')}</p>}
        <InlineError error={error} />
      </div>
    </Card>
  );
}

interface AddMemberDialogProps extends ProjectPartProps {
  /** An owner may be on the team already. */
  as?: 'owner' | 'member';
  onClose(): void;
}

export function AddMemberDialog({ p, as, onChanged, onClose }: AddMemberDialogProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { run, busy, error } = useAction({ reload: onChanged });
  return (
    <MemberPickerDialog
      title={w(as === 'owner' ? 'chooseOwner' : 'addMember')}
      exclude={as === 'owner' ? [] : p.members.map(({ person }) => person.userId)}
      onPick={(memberId) => run(() => api.addMember(p.id, memberId, as), { onDone: onClose })}
      {...{ busy, error, onClose }}
    />
  );
}
