/*
 * Shows the people on a project and lets a member with the right add or remove them. The card
 * itself carries out removals, while adding is handed to the parent, which opens the dialog below.
 * Both changes run through useAction with onChanged as the reload, so the list shown comes from
 * the project and is not edited locally.
 */
import { Plus } from 'lucide-react';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useMarksOfNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card, CardLink } from '#core/kit/page/card.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { MemberPickerDialog } from '#work/dialogs/member-picker-dialog.tsx';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import type { ProjectPartProps } from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';

export function TeamCard({ p, onChanged, onAdd }: ProjectPartProps & { onAdd(): void }) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { updateProject } = useWorkPermissions();
  const { run, busy, error } = useAction({ reload: onChanged });

  // All names are compared together, because a mark is needed only to tell people of the same name
  // apart. When there is one it follows the role, isolated so that its writing direction cannot
  // disturb the text around it.
  const markOf = useMarksOfNamesakes(p.members.map(({ person }) => person.name));
  const about = ({ role, person }: (typeof p.members)[number]) => {
    const title = w(role === 'owner' ? 'projectOwner' : 'projectMember');
    const mark = markOf(person.employeeId, person.name);
    return mark ? `${title} · ${isolateText(mark)}` : title;
  };

  // The team list knows people by user id, but removal needs a member id, so the assignees are
  // fetched to translate one into the other. If nobody matches, no removal is sent.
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
        {p.members.map((member) => {
          // Someone without a user id gets no remove link, as remove has nothing to look them up
          // by. The avatar's seed then falls back to the employee id. One busy flag disables every
          // link while a removal runs.
          const { name, userId, employeeId } = member.person;
          return (
            <div key={member.id} className="wk-line">
              <Person name={name} seed={userId ?? employeeId} meta={about(member)} />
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
          );
        })}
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

/**
 * People already on the team are left out when adding a member but stay available as owner.
 * Closing is handed to run as onDone instead of being called on the pick, so the dialog is still
 * there to show an error.
 */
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
