/*
 * Shows what one office is made of: a row of totals and a table of its floors. The shared hook
 * supplies the offices, the chosen one and its structure; picking another office changes worldId,
 * which loads the structure anew. The outer view waits for the list of offices, the inner one for
 * the structure.
 */
import { NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldStructure } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { floorName } from '#world/vocabulary/floor-names.ts';
import { WorldSelector } from './office-parts.tsx';
import { useWorldStructure } from './use-world-structure.ts';

/**
 * Each entry is both a key of counts and a key of the texts, so a new one must exist in both. The
 * order is that of the figures on the page.
 */
const COUNTED = ['floors', 'rooms', 'zones', 'entities'] as const;

export function FloorsAdminPage() {
  const { s } = useSettingsText();
  // The structure is null while there is no office to load, so the table is drawn behind a check
  // for it. In that case the selector shows its own empty state.
  const { worlds, worldId, choose, structure } = useWorldStructure(useWorkspace().organizationId);
  return (
    <AdminPageFrame path="workspace/floors" lead={s('floorsLead')}>
      <ResourceView resource={worlds} keep>
        {(rows) => (
          <Card flush>
            <WorldSelector worlds={rows} value={worldId} onChange={choose} />
            <ResourceView resource={structure} keep>
              {(loaded) => loaded && <Floors {...loaded} />}
            </ResourceView>
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function Floors({ buildings, floors, counts }: WorldStructure) {
  const { s, language } = useSettingsText();
  // Buildings are counted from their list, the other kinds come as ready totals.
  const figures = [
    { label: s('buildings'), value: buildings.length },
    ...COUNTED.map((kind) => ({ label: s(kind), value: counts[kind] })),
  ];
  // The level is isolated as left-to-right text, so that a value such as -1 keeps its minus sign
  // in front on an Arabic page.
  const columns: TableColumn<WorldStructure['floors'][number]>[] = [
    {
      key: 'name',
      label: s('name'),
      className: 'app-td-title',
      render: (floor) => <NameCell name={floorName(floor, language)} />,
    },
    { key: 'level', label: s('level'), render: ({ level }) => <bdi dir="ltr">{level}</bdi> },
    {
      key: 'building',
      label: s('building'),
      // A floor carries just the id of its building. If no building matches, the cell shows a dash
      // instead of failing.
      render: ({ buildingId }) => buildings.find(({ id }) => id === buildingId)?.name ?? '—',
    },
    { key: 'rooms', label: s('rooms'), className: 'app-td-num', render: ({ rooms }) => rooms },
  ];
  return (
    <>
      <div className="ad-card-bar">
        <KeyValueList items={figures} />
      </div>
      <DataTable
        label={s('pFloors')}
        rows={floors}
        columns={columns}
        empty={<EmptyState title={s('emptyRows')} />}
      />
    </>
  );
}
