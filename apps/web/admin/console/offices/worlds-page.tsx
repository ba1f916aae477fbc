/*
 * Lists the company's offices and lets a member with the world.manage permission delete one. A
 * single deletion state drives the page: the row menu sets it to asked, which opens the dialog,
 * and a finished deletion sets it to done, which shows a note instead. The dialog carries out the
 * removal and reports back; the page then reloads the lists.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import { NameCell } from '#admin/console/console-parts.tsx';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldSummary } from '#contracts/company/admin.ts';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAction } from '#core/async/use-action.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { NoWorlds, WorldStatusChip } from './office-parts.tsx';
import { useWorldSummaries } from './use-world-structure.ts';

/**
 * The office is kept whole, since the note still needs its name when the list no longer has it.
 */
type Deletion = { stage: 'asked' | 'done'; world: WorldSummary };

export function WorldsAdminPage() {
  const { s } = useSettingsText();
  const { organizationId, membership, shared } = useWorkspace();
  const worlds = useWorldSummaries(organizationId);
  const columns = useColumns();
  const [deletion, setDeletion] = useState<Deletion | null>(null);

  // Moving to done takes the dialog away and brings up the note. Two lists are then out of date:
  // the one on this page and the one that the workspace shares, if it has one.
  function afterDeleting(world: WorldSummary) {
    setDeletion({ stage: 'done', world });
    worlds.reload();
    shared?.reloadWorlds();
  }

  // Handed to the table only with the permission; otherwise the rows get no menu at all.
  const menuOf = (world: WorldSummary) => (
    <OverflowMenu
      label={s('moreActions')}
      items={[
        {
          key: 'delete',
          label: s('adDeleteWorld'),
          icon: <Trash2 />,
          tone: 'danger',
          // Deletes nothing yet. It also replaces a note that is left from an earlier deletion.
          onSelect: () => setDeletion({ stage: 'asked', world }),
        },
      ]}
    />
  );

  return (
    <AdminPageFrame path="workspace/worlds" lead={s('worldsLead')}>
      {deletion?.stage === 'done' && (
        <StatusNote>{s('adWorldDeleted', { name: deletion.world.name })}</StatusNote>
      )}
      <ResourceView resource={worlds} keep>
        {(rows) => (
          <Card flush>
            <DataTable
              label={s('pWorlds')}
              rows={rows}
              columns={columns}
              rowActions={membership.permissions.includes('world.manage') ? menuOf : undefined}
              empty={<NoWorlds />}
            />
          </Card>
        )}
      </ResourceView>
      {deletion?.stage === 'asked' && (
        <DeletionDialog
          world={deletion.world}
          isLast={worlds.data?.length === 1}
          onDeleted={() => afterDeleting(deletion.world)}
          onClose={() => setDeletion(null)}
        />
      )}
    </AdminPageFrame>
  );
}

function useColumns(): TableColumn<WorldSummary>[] {
  const { s } = useSettingsText();
  return [
    {
      key: 'name',
      label: s('selectWorld'),
      className: 'app-td-title',
      render: ({ name }) => <NameCell name={name} />,
    },
    {
      key: 'status',
      label: s('status'),
      render: ({ status }) => <WorldStatusChip status={status} />,
    },
    { key: 'floors', label: s('floors'), className: 'app-td-num', render: ({ floors }) => floors },
    { key: 'rooms', label: s('rooms'), className: 'app-td-num', render: ({ rooms }) => rooms },
  ];
}

interface DeletionDialogProps {
  world: WorldSummary;
  /**
   * True when the loaded list has exactly one office; it adds the warning that nobody can enter
   * afterwards.
   */
  isLast: boolean;
  onDeleted(): void;
  /**
   * Leaves without deleting. A finished deletion goes through onDeleted instead, so that the note
   * can appear.
   */
  onClose(): void;
}

/**
 * Asks for the office's name before deleting it, and stays open with the error if the attempt
 * fails. The typed text belongs to this component, and the removal runs through one action that
 * blocks closing while it is busy.
 */
function DeletionDialog({ world, isLast, onDeleted, onClose }: DeletionDialogProps) {
  const { s } = useSettingsText();
  const { organizationId, membership } = useWorkspace();
  const { run, busy, error } = useAction();
  const keys = useStepKeys();
  const [typed, setTyped] = useState('');
  const name = world.name;

  // Two steps under one action: the office is removed, and then the session is loaded again if it
  // was the member's default. The order matters, as a session loaded before the removal could
  // still name the deleted office. Since both are awaited, onDeleted has to wait for the second
  // one too.
  async function remove() {
    // Kept if only the load below fails: the second try is not told that there is no such office.
    const key = keys.keyFor(world.id);
    // The typed name goes along with the id, trimmed in the same way as for the comparison that
    // enables the button.
    await productApi.worlds(organizationId).remove(world.id, typed.trim(), { key });
    // Every link to the office is built from the membership's default.
    if (membership.defaultWorldId === world.id) await useSessionStore.getState().load();
  }

  // The button stays disabled until the typed name matches, apart from spaces at either end. For
  // an office "Main Hall", " Main Hall " passes and "main hall" does not. While the removal runs,
  // busy short-circuits onClose, so the dialog cannot disappear before the outcome is known.
  return (
    <AdminConfirmDialog
      title={s('adDeleteWorldTitle', { name })}
      confirmLabel={s('adDeleteWorld')}
      busy={busy}
      disabled={typed.trim() !== world.name.trim()}
      onConfirm={() => run(remove, { onDone: onDeleted })}
      onClose={() => busy || onClose()}
    >
      <p>{s('adDeleteWorldNote')}</p>
      <ul className="ad-effects">
        <li>{s('adDeleteWorldPeople')}</li>
        <li>{s('adDeleteWorldGuests')}</li>
        <li>{s('adDeleteWorldDesks')}</li>
        <li>{s('adDeleteWorldKept')}</li>
      </ul>
      {isLast && <strong>{s('adDeleteWorldLast')}</strong>}
      <Field label={s('adDeleteWorldType', { name })}>
        <TextInput
          dir="auto"
          autoComplete="off"
          data-autofocus
          // Whoever thinks better of it loses nothing.
          data-outlasts-layer
          value={typed}
          onChange={setTyped}
        />
      </Field>
      <ErrorLine error={error} />
    </AdminConfirmDialog>
  );
}
