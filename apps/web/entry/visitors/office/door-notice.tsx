/*
 * Warns the office's administrator about the first thing that stands between visitors and a host.
 * A disabled office shows nothing, then a guest policy that is off is offered for switching on,
 * and last comes the lack of anyone visible, with a button that leads to the staff tab.
 */
import type { OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';

/** What still keeps an open door shut, or its office empty. */
export function DoorNotice({ data, onStaff }: { data: OfficeAdminData; onStaff(): void }) {
  const { t } = useText();
  const { t: o } = useOfficeAdminText();
  const { organizationId } = useWorkspace();
  const guests = productApi.guests(organizationId);
  // The policy is requested only for someone who may manage guests, and only while the office is
  // enabled; otherwise the resource resolves to null.
  const isAsked = useMay()('guests.manage') && data.settings.enabled;
  const policy = useResource(
    async () => (isAsked ? guests.policy() : null),
    [organizationId, isAsked],
  );
  // Reloading after success fetches the new policy, which lets the first callout give way.
  const { run, busy, error } = useAction({ afterSuccess: policy.reload });
  if (!data.settings.enabled) return null;
  // Without policy data this step is passed over, so a person who may not manage guests can still
  // get the staff notice below.
  if (policy.data && !policy.data.enabled) {
    return (
      <Callout tone="warning">
        {t('guestOffLead')}{' '}
        <SecondaryButton
          size="sm"
          disabled={busy}
          onClick={() => run(() => guests.setPolicy(true))}
        >
          {t('allowGuests')}
        </SecondaryButton>
        <InlineError error={error} />
      </Callout>
    );
  }
  if (isReceived(data)) return null;
  return (
    <Callout tone="warning">
      {o('nobodyVisible')}{' '}
      <SecondaryButton size="sm" onClick={onStaff}>
        {o('tabStaff')}
      </SecondaryButton>
    </Callout>
  );
}

/** Somebody is there whom a visitor sees. */
function isReceived({ staff, ai }: OfficeAdminData): boolean {
  return staff.some((desk) => desk.visibleToVisitors) || ai.some((one) => one.visible);
}
