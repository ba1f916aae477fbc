import type { ReactNode } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { GuestPolicySetting } from '#contracts/visitors/guests.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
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
  const policy = useResource(
    async () => (mayInvite ? guests.policy() : null),
    [organizationId, mayInvite],
  );
  const { run, busy, error } = useAction({ afterSuccess: policy.reload });

  function content(setting: GuestPolicySetting | null) {
    const reason = guestGateReason(permissions, setting);
    if (!reason && setting) return children(setting);
    const { message, followUp, action } = guestGateNotice(reason ?? 'FORBIDDEN', setting);
    const button = action && (
      <SecondaryButton size="sm" disabled={busy} onClick={() => run(() => guests.setPolicy(true))}>
        {t(action)}
      </SecondaryButton>
    );
    return (
      <div data-state="not-enabled" data-reason={reason ?? 'FORBIDDEN'}>
        <EmptyState title={t(message)} lead={followUp && t(followUp)} action={button} />
        <InlineError error={error} />
      </div>
    );
  }

  return (
    <ResourceView resource={policy} keep>
      {content}
    </ResourceView>
  );
}
