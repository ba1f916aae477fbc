/*
 * Draws the workspace settings page: company profile, list of offices, guest access, address and
 * guest visits. WorkspaceSection loads the offices once and hands the same resource to the list
 * card and the guest access card, while the address section gets its reload function to call when
 * it changes offices. Each component reads the membership from the workspace context, and its
 * permissions decide which cards appear.
 */
import { GuestsAdmin } from '#admin/guests/guests-admin.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { WorkspaceAddressSection } from './address-section.tsx';
import { GuestAccessSettings } from './guest-access.tsx';

export function WorkspaceSection() {
  const { s } = useSettingsText();
  const { organizationId, membership } = useWorkspace();
  // Loaded here rather than in WorldsCard, because three children depend on it and separate loads
  // could disagree after a change.
  const worlds = useResource(() => productApi.worlds(organizationId).list(), [organizationId]);
  // The two rights are independent: a member with world.invite alone gets both guest cards but no
  // address section, and people.admin alone gives the reverse.
  const mayInvite = membership.permissions.includes('world.invite');
  const isAdmin = membership.permissions.includes('people.admin');
  return (
    <div className="st-column">
      <div className="app-halves">
        <div className="st-column">
          <CompanyCard isAdmin={isAdmin} />
          <WorldsCard worlds={worlds} />
          {mayInvite && <GuestAccessSettings worlds={worlds} />}
        </div>
        {isAdmin && <WorkspaceAddressSection onWorldsChanged={worlds.reload} />}
      </div>
      {mayInvite && (
        <Card title={s('guestVisits')} lead={s('guestVisitsLead')}>
          <GuestsAdmin />
        </Card>
      )}
    </div>
  );
}

function CompanyCard({ isAdmin }: { isAdmin: boolean }) {
  const { s } = useSettingsText();
  const { organizationId, membership, go } = useWorkspace();
  // Without people.admin no request is sent and the data is null. isAdmin is a dependency, so
  // gaining the right starts the load.
  const list = useResource(
    async () => (isAdmin ? productApi.members(organizationId).list() : null),
    [organizationId, isAdmin],
  );
  // URL.host keeps a port and drops the scheme: origin host h:8443 with slug acme gives
  // h:8443/acme. Without a slug the origin is not parsed and a dash is shown.
  const address = membership.slug ? `${new URL(serviceOrigin()).host}/${membership.slug}` : '—';
  // The dash covers a list that is loading, failed or not permitted, while a loaded list with no
  // active member still shows 0, since ?? replaces just null and undefined.
  const items = [
    { label: s('companyName'), value: <bdi>{membership.name}</bdi> },
    { label: s('companyAddress'), value: <bdi dir="ltr">{address}</bdi> },
    {
      label: s('members'),
      value: list.data?.members.filter(({ status }) => status === 'active').length ?? '—',
    },
    { label: s('modulesEnabled'), value: membership.modules?.length ?? 0 },
  ];
  const manage = isAdmin && (
    <SecondaryButton size="sm" onClick={() => go('people')}>
      {s('manageMembers')}
    </SecondaryButton>
  );
  return (
    <Card title={s('companyProfile')} action={manage}>
      <KeyValueList items={items} />
    </Card>
  );
}

/**
 * A path is printed when both the company and the office have a slug. The ltr direction keeps its
 * slashes in order inside Arabic text.
 */
function WorldsCard({ worlds }: { worlds: ResourceState<readonly WorldRow[]> }) {
  const { s } = useSettingsText();
  const { membership } = useWorkspace();
  return (
    <Card title={s('worlds')} lead={s('worldsSettingsLead')}>
      <ResourceView resource={worlds} keep>
        {(rows) =>
          rows.length === 0 ? (
            <p className="app-note">{s('noWorld')}</p>
          ) : (
            <ul className="st-parts">
              {rows.map(({ id, name, slug }) => (
                <li key={id} className="st-row">
                  <div>
                    <strong>{name}</strong>
                    {slug && membership.slug && (
                      <small className="app-note">
                        <bdi dir="ltr">{`/${membership.slug}/${slug}`}</bdi>
                      </small>
                    )}
                  </div>
                  {id === membership.defaultWorldId && <Chip tone="info">{s('defaultWorld')}</Chip>}
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
    </Card>
  );
}
