/*
 * Lists the visitor areas and lets those who may manage visitors add, edit and disable them. The
 * page owns the loaded areas and worlds and passes both to the dialog, which saves and asks for a
 * reload through callbacks. Disabling goes straight from a table row through the action runner.
 * Without the right to manage, the same table appears with a read-only note and without buttons.
 */
import { MapPin, Plus } from 'lucide-react';
import { useState } from 'react';
import type { WorldRow } from '#contracts/office/worlds.ts';
import type { VisitorAreaRecord } from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { NoWorldNotice } from '#entry/visitors/kit/no-world-notice.tsx';
import { useCanManageVisitors, useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import {
  ConfirmButton,
  CountValue,
  FlashMessage,
  nameOrDash,
} from '#entry/visitors/kit/visitors-parts.tsx';
import { useWorlds } from '#entry/visitors/kit/world-snapshot.ts';
import {
  useVisitorsText,
  visitorsLabel,
  ZONE_KIND_LABELS,
} from '#entry/visitors/visitors-texts.ts';
import { AREA_TYPE_LABELS, VisitorAreaDialog } from './area-dialog.tsx';

export function VisitorZonesPage() {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const canManage = useCanManageVisitors();
  const areas = useResource(() => visitors.zones(), [visitors]);
  // The worlds supply names for the table and choices for the dialog. If there are none, a notice
  // offers to create one and then reloads them.
  const { worlds, hasNone, reload: reloadWorlds } = useWorlds();
  const columns = useAreaColumns(worlds);
  const { run, error } = useAction({ reload: areas.reload });
  // Null means that the dialog is closed, an empty object opens it for a new area, and an object
  // with an area opens it for editing. The empty object is truthy, which is what the render test
  // relies on.
  const [editing, setEditing] = useState<{ area?: VisitorAreaRecord } | null>(null);
  const [isSaved, setSaved] = useState(false);
  // Prefers the record from the latest load over the one held since the click, so after a reload
  // the dialog sees the current version. If the area is no longer in the list, the held record
  // stands in. For a new area both lookups give undefined, which tells the dialog to add one.
  const edited = areas.data?.zones.find(({ id }) => id === editing?.area?.id) ?? editing?.area;

  // Disabling is offered only for an enabled area and asks first. The question names the label or,
  // if that is empty, the area id.
  const rowActions = (area: VisitorAreaRecord) => (
    <>
      <SecondaryButton size="sm" onClick={() => setEditing({ area })}>
        {v('edit')}
      </SecondaryButton>
      {area.enabled && (
        <ConfirmButton
          label={v('disable')}
          question={`${v('disable')}: ${area.label || area.areaId}`}
          onConfirm={() => run(() => visitors.disableZone(area.id))}
        />
      )}
    </>
  );
  // Becomes false without the right to manage, and React renders nothing for false.
  const add = canManage && (
    <PrimaryButton size="sm" icon={<Plus />} onClick={() => setEditing({})}>
      {v('addZone')}
    </PrimaryButton>
  );
  return (
    <AdminPageFrame path="visitors/zones" actions={add}>
      <p className="app-note">{v('zonesLead')}</p>
      {!canManage && <p className="app-note">{v('readOnly')}</p>}
      {hasNone && <NoWorldNotice onCreated={reloadWorlds} />}
      <InlineError error={error} />
      <FlashMessage message={isSaved && v('zoneSaved')} />
      <ResourceView resource={areas} keep>
        {({ zones }) => (
          <Card flush>
            <DataTable
              label={v('pVisitorZones')}
              rows={zones}
              columns={columns}
              rowActions={canManage ? rowActions : undefined}
              empty={<EmptyState icon={<MapPin />} title={v('noZones')} />}
            />
          </Card>
        )}
      </ResourceView>
      {editing && (
        <VisitorAreaDialog
          area={edited}
          listed={areas.data?.zones ?? []}
          worlds={worlds}
          reload={areas.reload}
          onClose={() => setEditing(null)}
          onSaved={() => setSaved(true)}
        />
      )}
    </AdminPageFrame>
  );
}

/**
 * The worlds may still be undefined, as they load separately from the areas, so the columns have
 * to work without them.
 */
function useAreaColumns(worlds: readonly WorldRow[] | undefined): TableColumn<VisitorAreaRecord>[] {
  const { v, mode } = useVisitorsText();
  return [
    {
      key: 'label',
      label: v('label'),
      className: 'app-td-title',
      render: ({ label }) => nameOrDash(label),
    },
    {
      key: 'kind',
      label: v('zoneKind'),
      render: ({ kind }) => visitorsLabel(v, ZONE_KIND_LABELS, kind),
    },
    {
      key: 'world',
      label: v('world'),
      // Shows the raw world id until the worlds have loaded, and also for a world that is not
      // among them.
      render: ({ worldId }) =>
        nameOrDash(worlds?.find(({ id }) => id === worldId)?.name ?? worldId),
    },
    {
      key: 'area',
      label: v('area'),
      render: ({ areaType, areaId }) => (
        <span>
          {v(AREA_TYPE_LABELS[areaType])} · <bdi dir="ltr">{areaId}</bdi>
        </span>
      ),
    },
    {
      key: 'seats',
      label: v('seatIds'),
      className: 'app-td-num',
      render: ({ seatIds }) => <CountValue value={seatIds.length} />,
    },
    {
      key: 'voice',
      label: v('voiceMode'),
      // An area without a voice rule is shown as 'silent'. The warning chip depends on
      // missingSince alone, so it can stand beside any mode and beside an enabled status.
      render: ({ voice, missingSince }) => (
        <span>
          {mode(voice?.voiceMode ?? 'silent')}{' '}
          {missingSince && <Chip tone="warning">{v('missing')}</Chip>}
        </span>
      ),
    },
    {
      key: 'status',
      label: v('status'),
      render: ({ enabled }) => (
        <Chip dot tone={enabled ? 'success' : 'muted'}>
          {v(enabled ? 'enabled' : 'disabledState')}
        </Chip>
      ),
    },
  ];
}
