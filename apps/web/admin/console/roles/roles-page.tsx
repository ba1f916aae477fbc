/*
 * Lists the roles of a company and starts everything that can be done with them. A click on a row
 * opens the role's permissions on their own page; the menu and the add button open a dialog
 * instead. A single state says which dialog is open and for what, so two can never be open at
 * once. Deleting runs on this page, while creating and renaming run inside their dialogs and
 * reload this list through the function they are given.
 */
import { Copy, Pencil, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { adminBasePath } from '#core/administration/admin-paths.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { EditRoleDialog, NewRoleDialog } from './role-dialogs.tsx';
import { describeRoleError, type RoleDraft, useRoleLabel, useRoles } from './use-roles.ts';

/**
 * For a rename, the role is the one from the moment of the click. The page looks it up again by id
 * when drawing, so the dialog follows a reload, and uses this copy only if the role has left the
 * list.
 */
type Asking = { to: 'create'; draft: RoleDraft } | { to: 'rename' | 'delete'; role: CompanyRole };

const BLANK: RoleDraft = { name: '', description: '', presetKey: '' };

export function RolesPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const api = productApi.admin(organizationId);
  const navigate = useNavigate();
  const list = useRoles();
  const { run, busyKey, error, clear } = useAction({
    reload: list.reload,
    describe: describeRoleError,
  });
  const columns = useColumns();
  const [asking, setAsking] = useState<Asking | null>(null);

  const { roles = [], canManage = false } = list.data ?? {};
  const close = () => setAsking(null);
  // Serves both a click on a row and the end of a creation, so a new role leads on to its rights.
  // The parameter must be called role, as the permissions page reads it under that name.
  const openPermissions = ({ id }: CompanyRole) =>
    navigate(`${adminBasePath(organizationId)}/access/permissions?role=${encodeURIComponent(id)}`);

  // Clears first, because the error line is hidden only while a dialog is open: an old failure
  // would otherwise come back when this one is closed.
  function ask(question: Asking) {
    clear();
    setAsking(question);
  }

  // Closes before the call starts, so a failure shows in the page's error line. The key carries
  // the id, which blocks deleting this one role again in its menu and leaves the others free.
  function remove({ id }: CompanyRole) {
    close();
    void run(() => api.deleteRole(id), { key: `delete:${id}` });
  }

  const add = canManage && (
    <PrimaryButton icon={<Plus />} onClick={() => ask({ to: 'create', draft: BLANK })}>
      {s('newRole')}
    </PrimaryButton>
  );
  // A role that is not grantable gets no menu, and a member who may not manage roles gets no row
  // actions at all.
  const menuOf = (role: CompanyRole) =>
    role.grantable && <RoleMenu role={role} busyKey={busyKey} onAsk={ask} />;

  return (
    <AdminPageFrame path="access/roles" lead={s('rolesLead')} actions={add}>
      {!asking && <ErrorLine error={error} />}
      <ResourceView resource={list} keep>
        {() => (
          <Card flush>
            <DataTable
              label={s('pRoles')}
              rows={roles}
              columns={columns}
              onRowClick={openPermissions}
              rowActions={canManage ? menuOf : undefined}
              empty={<EmptyState title={s('emptyRows')} />}
            />
          </Card>
        )}
      </ResourceView>
      {asking?.to === 'create' && (
        <NewRoleDialog
          initial={asking.draft}
          presets={roles.filter(({ custom, grantable }) => !custom && grantable)}
          reload={list.reload}
          onCreated={openPermissions}
          onClose={close}
        />
      )}
      {asking?.to === 'rename' && (
        <EditRoleDialog
          role={roles.find(({ id }) => id === asking.role.id) ?? asking.role}
          reload={list.reload}
          onClose={close}
        />
      )}
      {asking?.to === 'delete' && (
        <AdminConfirmDialog
          title={s('adDeleteRoleTitle', { name: asking.role.name })}
          confirmLabel={s('delete')}
          busy={busyKey === `delete:${asking.role.id}`}
          onConfirm={() => remove(asking.role)}
          onClose={close}
        >
          <p>{s('adDeleteRoleNote')}</p>
        </AdminConfirmDialog>
      )}
    </AdminPageFrame>
  );
}

function useColumns(): TableColumn<CompanyRole>[] {
  const { s } = useSettingsText();
  const labelOf = useRoleLabel();
  return [
    {
      key: 'role',
      label: s('adRole'),
      className: 'app-td-title',
      render: (role) => (
        <NameCell name={labelOf(role)}>
          {role.description && <bdi>{role.description}</bdi>}
        </NameCell>
      ),
    },
    {
      key: 'type',
      label: s('type'),
      render: ({ custom }) => (
        <Chip tone={custom ? 'purple' : 'outline'}>{s(custom ? 'custom' : 'standard')}</Chip>
      ),
    },
    {
      key: 'permissions',
      label: s('adPermissions'),
      className: 'app-td-num',
      // Shows how many rights there are; which ones is left to the page behind the row.
      render: ({ permissions }) => permissions.length,
    },
    {
      key: 'members',
      label: s('adMembers'),
      className: 'app-td-num',
      render: (role) => role.members,
    },
  ];
}

interface RoleMenuProps {
  role: CompanyRole;
  busyKey: string | null;
  onAsk(question: Asking): void;
}

function RoleMenu({ role, busyKey, onAsk }: RoleMenuProps) {
  const { s } = useSettingsText();
  const name = withoutDirections(s('adCopyOf', { name: useRoleLabel()(role) }));
  // A role that someone still holds cannot be deleted from here: with 3 members the entry is
  // disabled, and its label gives the reason in place of the action.
  const isInUse = role.members > 0;
  const copy: MenuItem = {
    key: 'copy',
    label: s('adCopyAsCustom'),
    icon: <Copy />,
    // Opens the dialog with the draft filled in, so nothing is made before it is confirmed. The
    // preset is sure to be among the dialog's choices: this entry is offered only for a standard,
    // grantable role, and those are what the choices are filtered by.
    onSelect: () => onAsk({ to: 'create', draft: { ...BLANK, name, presetKey: role.key } }),
  };
  const changes: MenuItem[] = [
    {
      key: 'edit',
      label: s('edit'),
      icon: <Pencil />,
      onSelect: () => onAsk({ to: 'rename', role }),
    },
    {
      key: 'delete',
      label: s(isInUse ? 'roleInUse' : 'delete'),
      icon: <Trash2 />,
      tone: 'danger',
      disabled: isInUse || busyKey === `delete:${role.id}`,
      onSelect: () => onAsk({ to: 'delete', role }),
    },
  ];
  // The two sets exclude each other: a custom role can be edited or deleted, a standard one only
  // copied.
  return <OverflowMenu label={s('moreActions')} items={role.custom ? changes : [copy]} />;
}
