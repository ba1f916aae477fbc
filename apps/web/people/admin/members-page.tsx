/*
 * Lists the members with a search and a role filter, and lets a permitted viewer change someone's
 * role or end the membership. The page owns the loaded list and one action runner, which are
 * handed down to the table, the row menus and the removal dialog. Errors therefore come out in one
 * place, and a menu can tell from the busy key that its own member is being changed. Both changes
 * pass through a question before the runner makes the call.
 */
import { Shield, Users, UserX } from 'lucide-react';
import { useState } from 'react';
import type { CompanyMember, MemberList } from '#contracts/people/members.ts';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { MemberName, RoleChips } from '#people/directory/member-marks.tsx';
import { InviteButton, InviteDialog } from '#people/invitations/invite-button-and-dialog.tsx';
import {
  MEMBER_STATUS_LABELS,
  MEMBER_STATUS_TONES,
  matchesSearch,
  memberRoleLabel,
} from '#people/member-rules.ts';
import { StillHeld } from '#people/page/leaving-question.tsx';
import { type Members, useMembers } from '#people/use-members.ts';
import { useRoleQuestion } from '#people/use-role-question.ts';
import './people-admin.css';

export function AdminMembersPage() {
  const { ta } = useAdminText();
  const { membership } = useWorkspace();
  const list = useMembers();
  const runner = useAction({ reload: list.reload });
  const [isInviting, setInviting] = useState(false);
  const invite = membership.permissions.includes('people.admin') && (
    <InviteButton onClick={() => setInviting(true)} />
  );
  return (
    <AdminPageFrame path="people/members" lead={ta('membersLead')} actions={invite}>
      <ErrorLine error={runner.error} />
      <ResourceView resource={list} keep>
        {(loaded) => <MemberTable list={loaded} runner={runner} />}
      </ResourceView>
      {isInviting && <InviteDialog reload={list.reload} onClose={() => setInviting(false)} />}
    </AdminPageFrame>
  );
}

interface ListProps {
  list: Members;
  runner: ActionRunner;
}

function MemberTable({ list, runner }: ListProps) {
  const { ta } = useAdminText();
  const { me, membership } = useWorkspace();
  const [search, setSearch] = useState('');
  // After a reload this may name a role that nobody holds any more, so the code below works with
  // `role` instead.
  const [chosenRole, setRole] = useState('');
  const [leaving, setLeaving] = useState<CompanyMember | null>(null);
  // Each row's menu gets `askForRole`, while `dialog` is rendered once beside the table, so the
  // question does not depend on the menu that raised it.
  const { askForRole, dialog } = useRoleQuestion(list);

  // The filter offers roles that members hold, each once: holders of ['a'] and ['a', 'b'] give
  // ['a', 'b']. The select appears only from two roles on.
  const held = [...new Set(list.members.flatMap(({ roles }) => roles))];
  // A chosen role that has left the list falls back to '', meaning all roles. Otherwise the table
  // would stay empty because of a choice that the select no longer offers.
  const role = held.includes(chosenRole) ? chosenRole : '';
  // A row must pass both the role and the search, and an empty role lets everyone through. Each
  // remaining row then gets the membership's id as its `id`.
  const rows = list.members
    .filter(
      ({ roles, name, email }) =>
        (!role || roles.includes(role)) && matchesSearch(search, name, email),
    )
    .map((member) => ({ ...member, id: member.membershipId }));
  // Both the loaded list and the viewer's own permission have to allow it; if either does not, no
  // row has a menu.
  const mayManage = list.canManage && membership.permissions.includes('people.admin');
  // Inactive members and the viewer's own row get no menu, so this table offers nobody a way to
  // change their own role or to remove themselves.
  const menuOf = (member: CompanyMember) =>
    member.status === 'active' &&
    member.userId !== me.user.id && (
      <MemberMenu {...{ list, runner, member, askForRole }} onRemove={() => setLeaving(member)} />
    );

  return (
    <>
      <Toolbar>
        <SearchInput
          label={ta('adSearchMembers')}
          placeholder={ta('adSearchMembers')}
          value={search}
          onChange={setSearch}
        />
        {held.length > 1 && (
          <Select
            label={ta('adRole')}
            placeholder={ta('adAllRoles')}
            options={held.map((value) => ({
              value,
              label: memberRoleLabel(ta, value, list.roleNames),
            }))}
            value={role}
            onChange={setRole}
          />
        )}
      </Toolbar>
      <Card flush>
        <DataTable<(typeof rows)[number]>
          label={ta('pMembers')}
          rows={rows}
          outOf={list.members.length}
          columns={useColumns(list)}
          rowActions={mayManage ? menuOf : undefined}
          empty={
            <EmptyState
              icon={<Users />}
              title={ta(list.members.length > 0 ? 'adNoMatches' : 'emptyRows')}
            />
          }
        />
      </Card>
      {dialog}
      {leaving && (
        <RemovalDialog member={leaving} runner={runner} onClose={() => setLeaving(null)} />
      )}
    </>
  );
}

function useColumns({ canManage, roleNames }: MemberList): TableColumn<CompanyMember>[] {
  const { t } = useText();
  const columns: TableColumn<CompanyMember>[] = [
    { key: 'name', label: t('name'), render: (member) => <MemberName member={member} /> },
    {
      key: 'email',
      label: t('email'),
      className: 'app-td-muted',
      // An address reads from left to right on an Arabic page too, where its dots and the @ could
      // otherwise change places.
      render: ({ email }) => <bdi dir="ltr">{email}</bdi>,
    },
    {
      key: 'role',
      label: t('inviteRole'),
      render: ({ roles }) => <RoleChips roles={roles} names={roleNames} />,
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => (
        <Chip dot tone={MEMBER_STATUS_TONES[status]}>
          {t(MEMBER_STATUS_LABELS[status])}
        </Chip>
      ),
    },
  ];
  // Viewers who cannot manage members do not get the email column.
  return columns.filter(({ key }) => canManage || key !== 'email');
}

interface MemberMenuProps extends ListProps {
  member: CompanyMember;
  /**
   * Derived from the hook, so that a changed signature there shows up here as a type error.
   */
  askForRole: ReturnType<typeof useRoleQuestion>['askForRole'];
  onRemove(): void;
}

function MemberMenu({ list, runner, member, askForRole, onRemove }: MemberMenuProps) {
  const { ta } = useAdminText();
  const api = productApi.members(useWorkspace().organizationId);
  // Only the first role counts as the current one. It is undefined for a member without roles, and
  // then no entry is checked.
  const {
    membershipId: id,
    roles: [current],
  } = member;
  // The prefix keeps role entries apart from the menu's own keys: a role named 'remove' becomes
  // 'role remove' and does not clash with the entry that removes the member. The busy key carries
  // the membership's id, so a running change disables the role entries of that member and not
  // those of others.
  const roleItem = (key: string): MenuItem => ({
    key: `role ${key}`,
    label: memberRoleLabel(ta, key, list.roleNames),
    icon: <Shield />,
    checked: key === current,
    disabled: runner.busyKey === `role:${id}`,
    // Selecting a role sends nothing yet. The request is passed to `askForRole` as a callback and
    // starts only when that calls it.
    onSelect: () =>
      askForRole(
        member.name,
        key,
        () => void runner.run(() => api.setRole(id, key), { key: `role:${id}` }),
      ),
  });

  // With nothing to grant, the menu shows one disabled line instead of roles. With grantable ['a',
  // 'b'] and current 'c', the entry for 'c' is put first, checked but disabled, so the present
  // role stays visible although it cannot be handed out. With current 'a' the list stays as it is.
  const roles = list.grantable.map(roleItem);
  if (roles.length === 0) roles.push({ key: 'none', label: ta('noRoleOptions'), disabled: true });
  else if (current && !list.grantable.includes(current))
    roles.unshift({ ...roleItem(current), disabled: true });

  const items: MenuItem[] = [
    { key: 'title', label: ta('changeRoleTitle'), title: true },
    ...roles,
    { key: 'line', separator: true },
    {
      key: 'remove',
      label: ta('adDeactivate'),
      icon: <UserX />,
      tone: 'danger',
      disabled: runner.busyKey === `remove:${id}`,
      onSelect: onRemove,
    },
  ];
  return <OverflowMenu label={ta('changeRoleTitle')} items={items} />;
}

interface RemovalDialogProps {
  member: CompanyMember;
  runner: ActionRunner;
  onClose(): void;
}

function RemovalDialog({ member, runner, onClose }: RemovalDialogProps) {
  // Removal goes by the membership's id, whereas `StillHeld` is asked by the user's id; the two
  // must not be swapped.
  const { membershipId, userId, name } = member;
  const { ta } = useAdminText();
  const api = productApi.members(useWorkspace().organizationId);
  // Has to match the key that the menu's removal entry compares with, or that entry would stay
  // enabled while the removal runs.
  const key = `remove:${membershipId}`;

  // Closing first is possible because the runner belongs to the page: the request and its error
  // outlive this dialog.
  function remove() {
    onClose();
    void runner.run(() => api.remove(membershipId), { key });
  }

  return (
    <AdminConfirmDialog
      title={ta('adDeactivateTitle', { name })}
      confirmLabel={ta('adDeactivate')}
      busy={runner.busyKey === key}
      onConfirm={remove}
      onClose={onClose}
    >
      <ul className="pp-effects">
        <li>{ta('adEffectAccess')}</li>
        <li>{ta('adEffectData')}</li>
        <li>{ta('adEffectReturn')}</li>
      </ul>
      <StillHeld userId={userId} />
    </AdminConfirmDialog>
  );
}
