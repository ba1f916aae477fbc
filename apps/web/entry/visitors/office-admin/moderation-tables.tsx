/*
 * Three read-only tables for the moderation panel: visitors inside, recent conversations and bans.
 * They turn records into readable cells and leave every action to the caller, which passes in
 * rowActions or onLift. InsideTable also looks up the places of the office's world, so that ids
 * can be shown as names. BansTable takes a resource rather than rows and therefore deals with its
 * loading inside its own card, while the other two get data that is already loaded.
 */
import { MessagesSquare, ShieldCheck, Users } from 'lucide-react';
import type { ReactNode } from 'react';
import type {
  OfficeBan,
  OfficeConversation,
  VisitorInside,
} from '#contracts/visitors/office-admin.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import type { Place } from '#entry/visitors/kit/place-options.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { nameOrDash } from '#entry/visitors/kit/visitors-parts.tsx';
import { usePlaces } from '#entry/visitors/kit/world-snapshot.ts';
import { type OfficeAdminTextKey, useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';

/**
 * Keyed by plain string, so a status missing here still compiles and finds nothing.
 * ConversationsTable then labels it as ended.
 */
const CONVERSATION_STATUS_LABELS: Readonly<Record<string, OfficeAdminTextKey>> = {
  requested: 'convRequested',
  active: 'convActive',
  ended: 'convEnded',
  declined: 'convDeclined',
  missed: 'convMissed',
};

interface InsideTableProps {
  visitors: readonly VisitorInside[];
  worldId: string | null;
  rowActions(visitor: VisitorInside): ReactNode;
}

/**
 * The rows are copies with id set to visitId, because the table works with rows that have an id. A
 * copy keeps all the visitor's fields, so rowActions still gets a complete visitor.
 */
export function InsideTable({ visitors, worldId, rowActions }: InsideTableProps) {
  const { t } = useOfficeAdminText();
  const { places } = usePlaces(worldId);
  // Gives undefined while the places are not there yet, and for an id that is null or unknown, so
  // that the caller can go on to its next choice.
  const labelOf = (options: readonly Place[] | undefined, id: string | null) =>
    options?.find((place) => place.id === id)?.name;
  const columns: TableColumn<VisitorInside>[] = [
    {
      key: 'visitor',
      label: t('visitor'),
      className: 'app-td-title',
      render: ({ name, walkIn, muted }) => (
        <span className="vs-office-visitor">
          <bdi>{name}</bdi>
          <Chip>{t(walkIn ? 'walkIn' : 'invited')}</Chip>
          {muted && <Chip tone="warning">{t('muted')}</Chip>}
        </span>
      ),
    },
    {
      key: 'where',
      label: t('where'),
      // Goes from the most exact name to the plainest id: room name, floor name, zone id, floor
      // id. With a room that is not found and a floor f1 named Ground, the cell reads Ground;
      // before the places are there, a visitor in zone z1 on that floor reads z1. The || also
      // passes over empty names, which ?? would keep.
      render: ({ roomId, floorId, zoneId }) =>
        nameOrDash(
          labelOf(places?.rooms, roomId) || labelOf(places?.floors, floorId) || zoneId || floorId,
        ),
    },
    {
      key: 'doing',
      label: t('doing'),
      // A desk comes before an event, so a visitor with both is shown at the desk. With neither,
      // the cell is a dash.
      render({ desk, attending }) {
        if (desk) return t('atDesk', { name: desk.name });
        return attending ? t('inEvent') : '—';
      },
    },
  ];
  return (
    <Card flush title={t('insideNow')}>
      <DataTable<VisitorInside & { id: string }>
        label={t('insideNow')}
        rows={visitors.map((visitor) => ({ ...visitor, id: visitor.visitId }))}
        columns={columns}
        rowActions={rowActions}
        empty={<EmptyState icon={<Users />} title={t('noVisitors')} />}
      />
    </Card>
  );
}

export function ConversationsTable({ conversations }: { conversations: OfficeConversation[] }) {
  const { t } = useOfficeAdminText();
  const columns: TableColumn<OfficeConversation>[] = [
    {
      key: 'visitor',
      label: t('visitor'),
      className: 'app-td-title',
      render: ({ visitorName }) => nameOrDash(visitorName),
    },
    { key: 'doing', label: t('doing'), render: ({ targetName }) => nameOrDash(targetName) },
    {
      key: 'mode',
      label: t('convMode'),
      // The modes voice and text double as text keys. Any other mode is labelled as an event,
      // which keeps unknown values away from t.
      render: ({ mode }) => t(mode === 'voice' || mode === 'text' ? mode : 'convEvent'),
    },
    {
      key: 'status',
      label: t('convStatus'),
      render: ({ status }) => t(CONVERSATION_STATUS_LABELS[status] ?? 'convEnded'),
    },
  ];
  return (
    <Card flush title={t('recent')}>
      <DataTable
        label={t('recent')}
        rows={conversations}
        columns={columns}
        empty={<EmptyState icon={<MessagesSquare />} title={t('noConversations')} />}
      />
    </Card>
  );
}

/**
 * Lifting acts on the click, without a question first, and hands the whole ban to onLift.
 */
export function BansTable({
  bans,
  onLift,
}: {
  bans: ResourceState<OfficeBan[]>;
  onLift(ban: OfficeBan): void;
}) {
  const { t } = useOfficeAdminText();
  const { dateTime } = useVisitorsFormat();
  const columns: TableColumn<OfficeBan>[] = [
    {
      key: 'visitor',
      label: t('visitor'),
      className: 'app-td-title',
      render: ({ displayName }) => nameOrDash(displayName),
    },
    { key: 'reason', label: t('banReason'), render: ({ reason }) => nameOrDash(reason) },
    {
      key: 'until',
      label: t('banHours'),
      // A ban without an expiry is shown as lasting forever; otherwise the cell gives the moment
      // it ends.
      render: ({ expiresAt }) => (expiresAt ? dateTime(expiresAt) : t('banForever')),
    },
  ];
  return (
    <Card flush title={t('bans')}>
      <ResourceView resource={bans} keep>
        {(rows) => (
          <DataTable
            label={t('bans')}
            rows={rows}
            columns={columns}
            rowActions={(ban) => (
              <SecondaryButton size="sm" onClick={() => onLift(ban)}>
                {t('lift')}
              </SecondaryButton>
            )}
            empty={<EmptyState icon={<ShieldCheck />} title={t('noBans')} />}
          />
        )}
      </ResourceView>
    </Card>
  );
}
