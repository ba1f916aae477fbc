/*
 * Shows what a manager should know above the office form, and nothing while the door is switched
 * off. With the door on it renders the reception notice and, if no staff desk and no AI entry is
 * visible to visitors, a warning whose button calls onStaff.
 */
import type { OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { ReceptionNotice } from '#entry/visitors/kit/reception-notice.tsx';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';

/** What still keeps an open door shut, or its office empty. */
export function DoorNotice({ data, onStaff }: { data: OfficeAdminData; onStaff(): void }) {
  const { t: o } = useOfficeAdminText();
  if (!data.settings.enabled) return null;
  return (
    <>
      <ReceptionNotice to="office" />
      {!isReceived(data) && (
        <Callout tone="warning">
          {o('nobodyVisible')}{' '}
          <SecondaryButton size="sm" onClick={onStaff}>
            {o('tabStaff')}
          </SecondaryButton>
        </Callout>
      )}
    </>
  );
}

/** Somebody is there whom a visitor sees. */
function isReceived({ staff, ai }: OfficeAdminData): boolean {
  // One visible entry in either list is enough; two empty lists count as nobody.
  return staff.some((desk) => desk.visibleToVisitors) || ai.some((one) => one.visible);
}
