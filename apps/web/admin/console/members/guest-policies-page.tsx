import { NameCell } from '#admin/console/console-parts.tsx';
import { useConsoleText } from '#admin/console/console-texts.ts';
import { useSettingsText } from '#admin/settings/settings-texts.ts';
import { LinksByWorld } from '#admin/settings/workspace/guest-access.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';

export function GuestPoliciesPage() {
  const { ta } = useConsoleText();
  const { organizationId } = useWorkspace();
  const policy = useResource(() => productApi.guests(organizationId).policy(), [organizationId]);
  return (
    <AdminPageFrame
      path="access/guest-policies"
      title={ta('pGuestPolicies')}
      lead={ta('guestPoliciesLead')}
    >
      <ResourceView resource={policy} keep>
        {(loaded) => (
          <>
            <GuestAccessCard {...loaded} onChanged={policy.reload} />
            {loaded.enabled && <GuestLinksCard />}
          </>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function GuestAccessCard(props: { enabled: boolean; canManage: boolean; onChanged(): void }) {
  const { enabled, canManage, onChanged } = props;
  const { t } = useText();
  const { s } = useSettingsText();
  const { ta } = useConsoleText();
  const guests = productApi.guests(useWorkspace().organizationId);
  const { run, busy, error } = useWorkRunner(onChanged);
  return (
    <Card className="st-stack">
      <div className="st-row">
        <NameCell name={ta('adGuestAccess')}>{ta('adGuestAccessLead')}</NameCell>
        <Chip dot tone={enabled ? 'success' : 'warning'}>
          {s(enabled ? 'guestOn' : 'guestOff')}
        </Chip>
        {canManage && (
          <Button
            size="sm"
            variant={enabled ? 'secondary' : 'primary'}
            disabled={busy}
            onClick={() => run(() => guests.setPolicy(!enabled))}
          >
            {enabled ? s('disallowGuests') : t('allowGuests')}
          </Button>
        )}
      </div>
      <ErrorLine error={error} />
    </Card>
  );
}

function GuestLinksCard() {
  const { ta } = useConsoleText();
  const { organizationId } = useWorkspace();
  const worlds = useResource(() => productApi.worlds(organizationId).list(), [organizationId]);
  return (
    <Card title={ta('adGuestLinks')}>
      <div className="st-stack">
        <ResourceView resource={worlds} keep>
          {(rows) => <LinksByWorld worlds={rows} />}
        </ResourceView>
      </div>
    </Card>
  );
}
