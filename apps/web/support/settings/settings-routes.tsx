import { Route } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function SupportSettingsRoutes() {
  return (
    <ServiceSettingsShell service="support">
      <Route path=":page" element={<NotBuiltYet />} />
    </ServiceSettingsShell>
  );
}
