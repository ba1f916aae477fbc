/*
 * Shows the departments in a table and lets members create, edit or archive them as far as their
 * permissions go. The page holds the loaded list and the state of the one open dialog; the table
 * only reports which dialog was asked for and for which row. After a change `reload` refreshes the
 * list and tells a surrounding page. Archiving is the one write made here, while creating and
 * editing are left to the dialogs.
 */
import { Archive, Pencil, Plus } from 'lucide-react';
import { useState } from 'react';
import type { Department } from '#contracts/people/hr.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError } from '#people/hr/hr-texts.ts';
import { formatCount } from '#rules/texts/formats.ts';
import { DepartmentEditDialog, NewDepartmentDialog } from './department-dialogs.tsx';
import './people-admin.css';

/**
 * The 'new' variant declares `asked` as undefined so that `dialog?.asked?.id` can be read without
 * narrowing on `kind` first.
 */
type OpenDialog =
  { kind: 'new'; asked?: undefined } | { kind: 'edit' | 'archive'; asked: Department };

interface DepartmentsPageProps {
  embedded?: boolean;
  /** For a page around it that shows the departments' names too. */
  onChanged?(): void;
}

export function DepartmentsPage({ embedded, onChanged }: DepartmentsPageProps) {
  const { ta } = useAdminText();
  const { organizationId, membership } = useWorkspace();
  const departments = useResource(() => hrApi(organizationId).departments(), [organizationId]);
  // `reload` is a function declaration further down and therefore hoisted, which is why it can be
  // passed here already.
  const { run, busy, error } = useAction({ reload: reload, describe: describeHrError });
  // Keeps the row as it was when its menu was used. `chosen` below prefers the row with the same
  // id from the current list, so a dialog gets the latest loaded version and falls back to this
  // copy only when the row is gone.
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const close = () => setDialog(null);
  const all = departments.data?.items ?? [];
  // What is typed must not vanish with a department that a colleague archives.
  const chosen = all.find(({ id }) => id === dialog?.asked?.id) ?? dialog?.asked;

  function reload() {
    departments.reload();
    onChanged?.();
  }

  // The dialog closes before the request starts, so a failure shows in the page's error line and
  // not in the dialog. The version sent is the one of the row that was confirmed.
  function archive({ id, version }: Department) {
    close();
    const call = productApi.calls<RecordCalls>(organizationId);
    void run(() =>
      call('POST company/records/:collection/:id/archive')('departments', id, {
        version,
      }),
    );
  }

  // Without the permission this is `false`, which React renders as nothing.
  const add = membership.permissions.includes('people.create') && (
    <PrimaryButton icon={<Plus />} onClick={() => setDialog({ kind: 'new' })}>
      {ta('newDepartment')}
    </PrimaryButton>
  );
  return (
    <AdminPageFrame
      path="people/departments"
      lead={ta('departmentsLead')}
      embedded={embedded}
      actions={add}
    >
      <ErrorLine error={error} />
      <ResourceView resource={departments} keep>
        {({ items }) => <DepartmentTable rows={items} onOpen={setDialog} />}
      </ResourceView>
      {dialog?.kind === 'new' && <NewDepartmentDialog reload={reload} onClose={close} />}
      {dialog?.kind === 'edit' && chosen && (
        <DepartmentEditDialog department={chosen} all={all} reload={reload} onClose={close} />
      )}
      {dialog?.kind === 'archive' && chosen && (
        <AdminConfirmDialog
          title={ta('adArchiveTitle', { name: chosen.name })}
          confirmLabel={ta('archive')}
          busy={busy}
          onConfirm={() => archive(chosen)}
          onClose={close}
        >
          <p>{ta('adArchiveNote')}</p>
        </AdminConfirmDialog>
      )}
    </AdminPageFrame>
  );
}

function DepartmentTable({
  rows,
  onOpen,
}: {
  rows: Department[];
  onOpen(dialog: OpenDialog): void;
}) {
  const { ta, language } = useAdminText();
  const { permissions } = useWorkspace().membership;

  const columns: TableColumn<Department>[] = [
    {
      key: 'name',
      label: ta('departmentName'),
      className: 'app-td-title',
      // `bdi` isolates the direction of each text, so that a Latin name on an Arabic page, or the
      // reverse, does not reorder what stands around it. An empty description leaves out the
      // second line.
      render: ({ name, description }) => (
        <span className="pp-two-lines">
          <b>
            <bdi>{name}</bdi>
          </b>
          {description && (
            <small className="app-note">
              <bdi>{description}</bdi>
            </small>
          )}
        </span>
      ),
    },
    {
      key: 'head',
      label: ta('head'),
      render: ({ head_name }) => (head_name ? <bdi>{head_name}</bdi> : '—'),
    },
    {
      key: 'members',
      label: ta('people'),
      className: 'app-td-num',
      render: ({ members }) => formatCount(members, language),
    },
  ];
  // Permissions belong to the viewer and not to a row, so the actions are filtered once for the
  // whole table. With 'people.update' alone only edit is left; with neither permission
  // `rowActions` is undefined and no row gets an empty menu.
  const offered = (
    [
      { key: 'edit', needs: 'people.update', icon: <Pencil /> },
      { key: 'archive', needs: 'people.delete', icon: <Archive />, tone: 'danger' },
    ] as const
  ).filter(({ needs }) => permissions.includes(needs));
  const menuOf = (asked: Department) => {
    const items = offered.map(
      (item): MenuItem => ({
        ...item,
        label: ta(item.key),
        // The item's key doubles as the dialog's kind and as its text key, so 'archive' opens the
        // archive dialog for this row. The `as const` above keeps the key narrow enough for that;
        // a new action needs a matching kind in `OpenDialog`.
        onSelect: () => onOpen({ kind: item.key, asked }),
      }),
    );
    return <OverflowMenu label={ta('moreActions')} items={items} />;
  };

  return (
    <Card flush>
      <DataTable
        label={ta('pDepartments')}
        rows={rows}
        columns={columns}
        rowActions={offered.length > 0 ? menuOf : undefined}
        empty={<EmptyState title={ta('noDepartments')} lead={ta('noDepartmentsLead')} />}
      />
    </Card>
  );
}
