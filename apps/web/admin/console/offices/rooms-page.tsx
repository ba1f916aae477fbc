/*
 * Lists the rooms of one office, with a search over them. The shared hook supplies the offices,
 * the chosen one and its structure, and the page itself adds the search text. Filtering happens
 * here in the browser on the loaded rooms, so typing sends no request, whereas choosing another
 * office loads a new structure.
 */
import { useState } from 'react';
import { NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldStructure } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { labelOf, ROOM_KIND_LABELS } from '#core/administration/label-maps.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { matchesSearch } from '#people/member-rules.ts';
import { localName } from '#rules/texts/local-name.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';
import { WorldSelector } from './office-parts.tsx';
import { useWorldStructure } from './use-world-structure.ts';

type Room = WorldStructure['rooms'][number];

export function RoomsAdminPage() {
  const { s } = useSettingsText();
  const { worlds, worldId, choose, structure } = useWorldStructure(useWorkspace().organizationId);
  // Kept up here because the input sits in the toolbar while the table that filters by it is
  // inside the loaded view. The text therefore also stays when another office is chosen.
  const [search, setSearch] = useState('');
  return (
    <AdminPageFrame path="workspace/rooms" lead={s('roomsLead')}>
      <ResourceView resource={worlds} keep>
        {(rows) => (
          <Card flush>
            <WorldSelector worlds={rows} value={worldId} onChange={choose}>
              <SearchInput
                size="sm"
                label={s('adSearchRooms')}
                placeholder={s('adSearchRooms')}
                value={search}
                onChange={setSearch}
              />
            </WorldSelector>
            <ResourceView resource={structure} keep>
              {(loaded) => loaded && <Rooms {...loaded} search={search} />}
            </ResourceView>
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function Rooms({ rooms, floors, search }: WorldStructure & { search: string }) {
  const { s, language } = useSettingsText();
  // Used for both the chip and the search, so a reader can search for the very word shown in the
  // type column.
  const kindOf = ({ type }: Room) => labelOf(s, ROOM_KIND_LABELS, type);
  const columns: TableColumn<Room>[] = [
    {
      key: 'name',
      label: s('name'),
      className: 'app-td-title',
      render: (room) => <NameCell name={localName(language, room)} />,
    },
    {
      key: 'type',
      label: s('type'),
      render: (room) => <Chip tone="outline">{kindOf(room)}</Chip>,
    },
    {
      key: 'floor',
      label: s('floor'),
      // A room carries just the id of its floor. If that floor is not in the structure, the cell
      // shows a dash.
      render({ floorId }) {
        const floor = floors.find(({ id }) => id === floorId);
        return floor ? floorName(floor, language) : '—';
      },
    },
  ];
  // Both names go into the search, so a room can be found by its Arabic name on an English page
  // and the other way round. The total before filtering is passed on as outOf, and it also picks
  // the empty text: with 12 rooms and no hit it speaks of no matches, with 0 rooms of an empty
  // list.
  return (
    <DataTable
      label={s('pRooms')}
      rows={rooms.filter((room) => matchesSearch(search, room.name, room.nameAr, kindOf(room)))}
      outOf={rooms.length}
      columns={columns}
      empty={<EmptyState title={s(rooms.length > 0 ? 'adNoMatches' : 'emptyRows')} />}
    />
  );
}
