/*
 * Loads the visitor settings and shows the form for the defaults beside the emergency stop. Both
 * cards receive the same reload function, so a change made in one reaches the other through
 * freshly loaded settings. While a stop is in force, its card comes first.
 */
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { VisitorDefaultsForm } from './defaults-form.tsx';
import { EmergencyStopCard } from './emergency-stop-card.tsx';
import './visitors-admin.css';

export function VisitorSettingsPage() {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const settings = useResource(() => visitors.settings(), [visitors]);
  // The page does not wait for the zones: until they arrive, the form simply gets an empty list.
  const zones = useResource(() => visitors.zones(), [visitors]).data?.zones ?? [];
  return (
    <AdminPageFrame path="visitors/settings" lead={v('settingsLead')}>
      <ResourceView resource={settings} keep>
        {(loaded) => {
          const { emergencyDisabledAt: stoppedAt } = loaded;
          // Keyed, so that both keep what they hold when they change places.
          const cards = [
            <VisitorDefaultsForm
              key="defaults"
              settings={loaded}
              zones={zones}
              reload={settings.reload}
            />,
            <EmergencyStopCard key="emergency" stoppedAt={stoppedAt} onChanged={settings.reload} />,
          ];
          // reverse() changes the array in place, which works because the array is built anew on
          // each render; a shared one would flip back and forth.
          return <div className="vs-stack vs-settings">{stoppedAt ? cards.reverse() : cards}</div>;
        }}
      </ResourceView>
    </AdminPageFrame>
  );
}
