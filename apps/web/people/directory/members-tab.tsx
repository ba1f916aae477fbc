/*
 * Shows the directory as a searchable table with a toolbar and a menu for each person.
 * `MembersToolbar` writes the query and department into the `Directory` object, which hands back
 * the matching rows that `MembersTab` draws. Opening, removing and inviting are left to callbacks
 * in the props, and the ways to reach somebody come from `reachOf`. Columns and menu items depend
 * on the data at hand and on the viewer's rights.
 */
import { Building2, Footprints, MessageCircle, Phone, UserRound, UserX } from 'lucide-react';
import type { CompanyMember, MemberList } from '#contracts/people/members.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import { InviteButton } from '#people/invitations/invite-button-and-dialog.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import type { DirectoryRow } from './directory-rules.ts';
import { JobLine, MemberName, NotJoinedChip, PresenceChip, RoleChips } from './member-marks.tsx';
import { presenceDotStatus } from './presence-rules.ts';
import type { Directory } from './use-directory.ts';
import type { Reach } from './use-reach.ts';

export function MembersToolbar({ directory }: { directory: Directory }) {
  const { h } = useHrText();
  // With fewer than two departments there is nothing to choose, so the select is left out;
  // `useDirectory` drops the chosen department under the same condition.
  const { departments } = directory;
  return (
    <Toolbar>
      <SearchInput
        label={h('searchPeople')}
        placeholder={h('searchPeople')}
        value={directory.query}
        onChange={directory.setQuery}
      />
      {departments.length > 1 && (
        <Select
          label={h('filterDepartment')}
          placeholder={h('allDepartments')}
          options={departments.map((name) => ({ value: name, label: name }))}
          value={directory.department}
          onChange={directory.setDepartment}
        />
      )}
    </Toolbar>
  );
}

interface MembersTabProps {
  list: MemberList;
  directory: Directory;
  selectedId: string | null;
  reachOf(member: CompanyMember): Reach;
  onOpen(userId: string): void;
  onRemove(member: CompanyMember): void;
  onInvite(): void;
}

export function MembersTab(props: MembersTabProps) {
  const { list, directory, selectedId, onOpen, onInvite } = props;
  const { h } = useHrText();
  // Counts the whole list, not the matching rows, and needs an empty filter: a search that finds
  // one person out of twenty must not bring up the invitation.
  const isAlone = list.members.length === 1 && !directory.query && !directory.department;
  return (
    <>
      <DataTable
        label={h('directory')}
        rows={directory.matching}
        outOf={directory.rows.length}
        columns={useColumns(list, directory)}
        currentId={selectedId ?? undefined}
        onRowClick={({ id }) => onOpen(id)}
        rowActions={({ member }) => <RowActions {...props} member={member} />}
        empty={<EmptyState title={h('noMatchingPeople')} />}
      />
      {isAlone && list.canManage && (
        <EmptyState title={h('inviteFirst')} action={<InviteButton small onClick={onInvite} />} />
      )}
    </>
  );
}

function useColumns(list: MemberList, { hasPresence, hasWorkload }: Directory) {
  const { h, language } = useHrText();
  // The job line comes first; without one the email stands in, for viewers who may manage the
  // list. It is set left to right because an address can otherwise be reordered in a right-to-left
  // line.
  const metaOf = ({ jobLine, member: { email } }: DirectoryRow) =>
    jobLine ? <JobLine text={jobLine} /> : list.canManage && email && <bdi dir="ltr">{email}</bdi>;

  const columns: TableColumn<DirectoryRow>[] = [
    {
      key: 'name',
      label: h('name'),
      render: (row) => (
        <MemberName
          member={row.member}
          dot={presenceDotStatus(row.presence?.status)}
          meta={metaOf(row)}
        >
          <NotJoinedChip status={row.member.status} />
        </MemberName>
      ),
    },
    {
      key: 'role',
      label: h('inviteRole'),
      className: 'pp-td-mark',
      render: ({ member }) => <RoleChips roles={member.roles} names={list.roleNames} />,
    },
  ];
  // The optional columns follow the two fixed ones. `hasPresence` is false when the directory is
  // null, `hasWorkload` as long as there is no workload.
  if (hasPresence) {
    columns.push({
      key: 'now',
      label: h('now'),
      className: 'pp-td-mark',
      // Someone who has not joined gets a dash rather than an offline chip.
      render: ({ member, presence }) =>
        member.status === 'active' ? <PresenceChip person={presence} /> : '—',
    });
  }
  if (hasWorkload) {
    columns.push({
      key: 'work',
      label: h('openWork'),
      className: 'app-td-num',
      // 3 open, 2 in progress and 1 blocked give 6. Without a workload row there is a dash, which
      // is not the same as a 0.
      render: ({ work }) =>
        work ? formatCount(work.open + work.in_progress + work.blocked, language) : '—',
    });
  }
  return columns;
}

function RowActions({
  member,
  list,
  reachOf,
  onOpen,
  onRemove,
}: MembersTabProps & { member: CompanyMember }) {
  const { h } = useHrText();
  const isOther = useWorkspace().me.user.id !== member.userId;
  const reach = reachOf(member);
  // A way that is undefined in `reach` loses its item in the filter; with an empty `reach` the
  // profile alone is left.
  const items: MenuItem[] = [
    { key: 'goTo', label: h('goToPerson'), icon: <Footprints />, onSelect: reach.goTo },
    { key: 'call', label: h('callPerson'), icon: <Phone />, onSelect: reach.call },
    { key: 'message', label: h('message'), icon: <MessageCircle />, onSelect: reach.message },
    { key: 'world', label: h('goToWorld'), icon: <Building2 />, onSelect: reach.openWorld },
    {
      key: 'profile',
      label: h('viewProfile'),
      icon: <UserRound />,
      onSelect: () => onOpen(member.userId),
    },
  ].filter(({ onSelect }) => onSelect);
  // Added after the filter, because the separator has no `onSelect` and would be thrown out by it.
  // The viewer's own row does not get the entry, even with the right to manage.
  if (list.canManage && isOther) {
    items.push(
      { key: 'line', separator: true },
      {
        key: 'remove',
        label: h('removeMember'),
        icon: <UserX />,
        tone: 'danger',
        onSelect: () => onRemove(member),
      },
    );
  }
  return (
    <>
      {isOther && reach.message && (
        <IconButton
          size="sm"
          label={`${h('sendMessage')}: ${member.name}`}
          icon={<MessageCircle />}
          onClick={reach.message}
        />
      )}
      <OverflowMenu label={h('moreActions')} items={items} />
    </>
  );
}
