/*
 * Loads the guest policy and either renders its children with it or explains why guests cannot be
 * invited. `content` lets `guestGateReason` decide from the permissions and the policy, and
 * `guestGateNotice` supplies the words and whether `AllowGuests` is offered. Allowing guests
 * reloads the policy, so the gate decides anew.
 */
import type { ReactNode } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { GuestPolicySetting } from '#contracts/visitors/guests.ts';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { AllowGuests } from './allow-guests.tsx';
import { guestGateNotice, guestGateReason } from './guests/gate-rules.ts';

interface GuestPolicyGateProps {
  permissions: readonly Permission[];
  children(setting: GuestPolicySetting): ReactNode;
}

/** Shows its content to those who may invite guests, while the company receives any. */
export function GuestPolicyGate({ permissions, children }: GuestPolicyGateProps) {
  const { t } = useText();
  const { organizationId } = useWorkspace();
  const guests = productApi.guests(organizationId);
  const mayInvite = permissions.includes('world.invite');
  // Without the right to invite, no request is made and the setting is null, which `content` has
  // to cope with.
  const policy = useResource(
    async () => (mayInvite ? guests.policy() : null),
    [organizationId, mayInvite],
  );

  function content(setting: GuestPolicySetting | null) {
    const reason = guestGateReason(permissions, setting);
    // The children need a real setting, so null without a reason is treated as forbidden.
    if (!reason && setting) return children(setting);
    const { message, followUp, action } = guestGateNotice(reason ?? 'FORBIDDEN', setting);
    return (
      <div data-state="not-enabled" data-reason={reason ?? 'FORBIDDEN'}>
        <EmptyState
          title={t(message)}
          lead={followUp && t(followUp)}
          action={action && <AllowGuests onAllowed={policy.reload} />}
        />
      </div>
    );
  }

  return (
    <ResourceView resource={policy} keep>
      {content}
    </ResourceView>
  );
}
