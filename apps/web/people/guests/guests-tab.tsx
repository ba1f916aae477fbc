/*
 * Shows the guest link form behind the policy gate and passes it the first world of the loaded
 * list. An absent or empty list gives a note instead. The note about links in the settings stands
 * outside the gate, so it shows in either case.
 */
import type { WorldRow } from '#contracts/office/worlds.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { GuestLinkForm } from '#people/guest-link-form.tsx';
import { GuestPolicyGate } from '#people/guest-policy-gate.tsx';

export function GuestsTab({ worlds }: { worlds: ResourceState<readonly WorldRow[] | null> }) {
  const { t } = useText();
  // The gate takes the member's permissions from the workspace; the form inside is a function,
  // built when the gate calls it.
  const { permissions } = useWorkspace().membership;
  return (
    <div className="app-form">
      <GuestPolicyGate permissions={permissions}>
        {() => (
          <ResourceView resource={worlds} keep>
            {(all) =>
              all?.[0] ? (
                <GuestLinkForm worldId={all[0].id} />
              ) : (
                <p className="app-note">{t('worldUnavailable')}</p>
              )
            }
          </ResourceView>
        )}
      </GuestPolicyGate>
      <p className="app-note">{t('guestLinksInSettings')}</p>
    </div>
  );
}
