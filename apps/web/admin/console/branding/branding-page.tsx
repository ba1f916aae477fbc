/*
 * Shows how the company looks and lets it be changed in two cards fed by one loaded branding
 * record. Both cards report a change to the same callback, which loads the record again and then
 * announces the change to the rest of the window.
 */
import { useSettingsText } from '#admin/settings-texts.ts';
import { BRAND_CHANGED } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { BrandLookCard } from './brand-look-card.tsx';
import { LogoCard } from './logo-card.tsx';
import './branding.css';

export function BrandingPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const branding = useResource(() => productApi.admin(organizationId).branding(), [organizationId]);

  // Reloading refreshes this page alone. The event is sent on the window and carries no data, so a
  // listener learns that something changed but not what.
  function follow() {
    branding.reload();
    // The office around the sheet shows the name and the logo.
    dispatchEvent(new Event(BRAND_CHANGED));
  }

  return (
    <AdminPageFrame path="workspace/branding" lead={s('brandingLead')}>
      <ResourceView resource={branding} keep>
        {(loaded) => (
          <div className="app-halves">
            <LogoCard branding={loaded} onChanged={follow} />
            <BrandLookCard branding={loaded} reload={follow} />
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}
