/*
 * Loads the stored settings and the lookup lists as two separate requests and renders the form
 * inside the admin frame. The form waits for the settings alone: while the lookups have no data,
 * NO_LOOKUPS takes their place, so slow lists do not hold the form back.
 */
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { NO_LOOKUPS, useSupportSettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { SupportSettingsForm } from './support-settings-form.tsx';

export function SupportSettingsPage() {
  const { sa } = useSupportAdminText();
  return (
    <AdminPageFrame path="support/settings" title={sa('pSettings')} lead={sa('settingsLead')}>
      <LoadedSettings />
    </AdminPageFrame>
  );
}

function LoadedSettings() {
  const api = useSupportApi();
  const settings = useResource(() => api.settings(), [api]);
  const lookups = useSupportSettingsLookups();
  // A default that was refused since a colleague has archived it is then no longer offered.
  function reload() {
    // Settings and lookups come from separate loads, so the reload handed to the form has to
    // trigger both.
    settings.reload();
    lookups.reload();
  }
  return (
    <ResourceView resource={settings} keep>
      {(stored) => (
        <SupportSettingsForm stored={stored} lookups={lookups.data ?? NO_LOOKUPS} reload={reload} />
      )}
    </ResourceView>
  );
}
