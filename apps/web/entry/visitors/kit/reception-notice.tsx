/*
 * Warns when visitors cannot get in, and offers the way to change it. Two sources are read, the
 * organization's guest policy and the visitors settings, and at most one callout shows: guests
 * being off comes first, then the emergency stop, then the office door being off.
 */
import { Link } from 'react-router';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { AllowGuests } from '#people/allow-guests.tsx';
import { useVisitorsApi, useVisitorsPath } from './visitors-hooks.ts';

/** Why nobody is let in at present, to an event or through the office's public door. */
export function ReceptionNotice({ to }: { to: 'event' | 'office' }) {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const pathOf = useVisitorsPath();
  const { organizationId } = useWorkspace();
  const may = useMay();
  // Any one of these rights is enough to ask for the policy. Without them it is null, and the
  // notice rests on the settings alone.
  const mayAsk = may('world.invite') || may('guests.read') || may('guests.manage');
  const policy = useResource(
    async () => (mayAsk ? productApi.guests(organizationId).policy() : null),
    [organizationId, mayAsk],
  );
  const settings = useResource(() => visitors.settings(), [visitors]).data;

  // Compared with `false` outright, so that a policy still loading or not asked for does not raise
  // the warning.
  if (policy.data?.enabled === false) {
    return (
      <Callout tone="warning">
        {v('guestOffLead')} <AllowGuests onAllowed={policy.reload} />
      </Callout>
    );
  }
  // Matters only to the office's door: an event's notice ignores this switch but still heeds the
  // emergency stop.
  const isOff = to === 'office' && settings?.officeVisitorsEnabled === false;
  if (!settings?.emergencyDisabledAt && !isOff) return null;
  return (
    <Callout tone="warning">
      {v(settings?.emergencyDisabledAt ? 'emergencyOn' : 'officeVisitorsOff')}{' '}
      <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={pathOf('settings')}>
        {v('openSettings')}
      </Link>
    </Callout>
  );
}
