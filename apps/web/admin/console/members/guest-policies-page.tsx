/*
 * Shows whether guests may visit the company and, while they may, the guest links of its offices.
 * The page loads the policy and hands it to the access card, whose switch calls policy.reload
 * after a change. The reloaded policy then decides both the card's chip and whether the links card
 * is there.
 */
import { NameCell } from '#admin/console/console-parts.tsx';
import { LinksByWorld, useGuestsAllowed } from '#admin/settings/workspace/guest-access.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useStays } from '#core/resources/use-stays.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function GuestPoliciesPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const policy = useResource(() => productApi.guests(organizationId).policy(), [organizationId]);
  // Before the policy has loaded, data is empty; the comparison turns that into a plain false.
  const isAllowed = useStays(policy.data?.enabled === true);
  return (
    <AdminPageFrame path="access/guest-policies" lead={s('guestPoliciesLead')}>
      <ResourceView resource={policy} keep>
        {(loaded) => (
          <>
            <GuestAccessCard {...loaded} onChanged={policy.reload} />
            {isAllowed && <GuestLinksCard />}
          </>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * Keeps no copy of the setting: the chip and button follow the props, so a change shows once the
 * parent has reloaded. The button asks for the opposite of the current value, so enabled = true
 * calls change(false). Without canManage the state is still shown, but not the button.
 */
function GuestAccessCard(props: { enabled: boolean; canManage: boolean; onChanged(): void }) {
  const { enabled, canManage, onChanged } = props;
  const { s } = useSettingsText();
  const { change, busy, error, dialog } = useGuestsAllowed(onChanged);
  return (
    <Card className="st-stack">
      <div className="st-row">
        <NameCell name={s('adGuestAccess')}>{s('adGuestAccessLead')}</NameCell>
        <Chip dot tone={enabled ? 'success' : 'warning'}>
          {s(enabled ? 'guestOn' : 'guestOff')}
        </Chip>
        {canManage && (
          <Button
            size="sm"
            variant={enabled ? 'secondary' : 'primary'}
            disabled={busy}
            onClick={() => change(!enabled)}
          >
            {enabled ? s('disallowGuests') : s('allowGuests')}
          </Button>
        )}
      </div>
      <ErrorLine error={error} />
      {dialog}
    </Card>
  );
}

/**
 * A component of its own so that the list of offices is requested when the links are shown, not
 * while guests are disallowed.
 */
function GuestLinksCard() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const worlds = useResource(() => productApi.worlds(organizationId).list(), [organizationId]);
  return (
    <Card title={s('adGuestLinks')}>
      <div className="st-stack">
        <ResourceView resource={worlds} keep>
          {(rows) => <LinksByWorld worlds={rows} />}
        </ResourceView>
      </div>
    </Card>
  );
}
