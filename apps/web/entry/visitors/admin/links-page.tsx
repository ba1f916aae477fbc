import { Link2 } from 'lucide-react';
import type { WorldRow } from '#contracts/office/worlds.ts';
import type { GuestLink } from '#contracts/visitors/guests.ts';
import type {
  VisitorAreaRecord,
  VisitorSettingsRecord,
} from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AddOfficeButton } from '#entry/offices/add-office-button.tsx';
import { visitPurposeLabel } from '#entry/visitors/guest-texts.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { MinutesValue, nameOrDash } from '#entry/visitors/kit/visitors-parts.tsx';
import {
  LINK_STATUS_LABELS,
  useVisitorsText,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import { GuestLinkForm } from '#people/guest-link-form.tsx';
import { GuestPolicyGate } from '#people/guest-policy-gate.tsx';
import './visitors-admin.css';

export function VisitorLinksPage() {
  const { v } = useVisitorsText();
  const { organizationId } = useWorkspace();
  const visitors = useVisitorsApi();
  const worlds = useResource(() => productApi.worlds(organizationId).list(), [organizationId]);
  const zones = useResource(() => visitors.zones(), [visitors]).data?.zones ?? [];
  return (
    <AdminPageFrame path="visitors/links" lead={v('linksLead')}>
      <ResourceView resource={worlds} keep>
        {(rows) => <LinksByWorld worlds={rows} zones={zones} onCreated={worlds.reload} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

function LinksByWorld({
  worlds,
  zones,
  onCreated,
}: {
  worlds: readonly WorldRow[];
  zones: VisitorAreaRecord[];
  onCreated(): void;
}) {
  const { v } = useVisitorsText();
  const { organizationId, membership } = useWorkspace();
  const visitors = useVisitorsApi();
  const settings = useResource(() => visitors.settings(), [visitors]);
  const [pickedId, pick] = useKeptState<string>('guest-link/office');
  const world = worlds.find(({ id }) => id === pickedId) ?? worlds[0];
  if (!world) {
    const add = <AddOfficeButton {...{ organizationId, membership, onCreated }} />;
    return <EmptyState title={v('noWorld')} action={add} />;
  }
  return (
    <>
      {worlds.length > 1 && (
        <div className="vs-world-choice">
          <Field label={v('world')}>
            <Select
              label={v('world')}
              value={world.id}
              onChange={pick}
              options={worlds.map(({ id, name }) => ({ value: id, label: name }))}
            />
          </Field>
        </div>
      )}
      <Card>
        <GuestPolicyGate permissions={membership.permissions}>
          {() => (
            <ResourceView resource={settings} keep>
              {(defaults) => (
                <VisitorLinksPanel worldId={world.id} zones={zones} defaults={defaults} />
              )}
            </ResourceView>
          )}
        </GuestPolicyGate>
      </Card>
    </>
  );
}

interface VisitorLinksPanelProps {
  worldId: string;
  zones: VisitorAreaRecord[];
  defaults: VisitorSettingsRecord;
}

function VisitorLinksPanel({ worldId, zones, defaults }: VisitorLinksPanelProps) {
  const { v } = useVisitorsText();
  const { organizationId } = useWorkspace();
  const guests = productApi.guests(organizationId);
  const links = useResource(() => guests.list(worldId), [organizationId, worldId]);
  const { run, busyKey, error } = useAction({ reload: links.reload });
  const columns = useLinkColumns();
  const revoke = (id: string) => run(() => guests.revoke(id), { key: id });
  const rowActions = ({ id, status }: GuestLink) =>
    status === 'active' && (
      <SecondaryButton size="sm" disabled={busyKey === id} onClick={() => revoke(id)}>
        {v('revoke')}
      </SecondaryButton>
    );
  return (
    <div className="vs-stack">
      <GuestLinkForm
        worldId={worldId}
        visitor
        zones={zones}
        defaults={defaults}
        onIssued={links.reload}
      />
      <InlineError error={error} />
      <h3 className="vs-links-title">{v('linksTitle')}</h3>
      <ResourceView resource={links} keep>
        {(rows) => (
          <Card flush>
            <DataTable
              label={v('linksTitle')}
              rows={rows}
              columns={columns}
              rowActions={rowActions}
              empty={<EmptyState icon={<Link2 />} title={v('noLinks')} />}
            />
          </Card>
        )}
      </ResourceView>
    </div>
  );
}

function useLinkColumns(): TableColumn<GuestLink>[] {
  const { v } = useVisitorsText();
  const { count, dateTime } = useVisitorsFormat();
  return [
    {
      key: 'name',
      label: v('name'),
      className: 'app-td-title',
      render: (link) => <bdi>{link.displayName || link.guestEmail || v('linkUnnamed')}</bdi>,
    },
    {
      key: 'purpose',
      label: v('purpose'),
      render: ({ preset, policy }) =>
        preset === 'meeting_only'
          ? v('none')
          : visitPurposeLabel(v, policy.visitor?.purpose ?? 'general_visit'),
    },
    {
      key: 'length',
      label: v('visitLength'),
      render: ({ policy: { visitor } }) =>
        visitor?.visitMinutes ? <MinutesValue value={visitor.visitMinutes} /> : v('none'),
    },
    { key: 'host', label: v('host'), render: ({ hostName }) => nameOrDash(hostName) },
    {
      key: 'uses',
      label: v('uses'),
      className: 'app-td-num',
      render: ({ useCount = 0, maxUses }) => (
        <bdi dir="ltr">
          {count(useCount)}
          {!!maxUses && ` / ${count(maxUses)}`}
        </bdi>
      ),
    },
    {
      key: 'expires',
      label: v('expires'),
      className: 'app-td-muted',
      render: ({ expiresAt }) => dateTime(expiresAt),
    },
    {
      key: 'status',
      label: v('status'),
      render: ({ status }) => (
        <Chip dot tone={status === 'active' ? 'success' : 'muted'}>
          {visitorsLabel(v, LINK_STATUS_LABELS, status)}
        </Chip>
      ),
    },
  ];
}
