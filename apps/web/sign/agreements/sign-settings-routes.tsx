/*
 * Mounts four settings routes in the settings shell for the sign service, with one shared
 * placeholder standing in for each page.
 */
import { Mail, Settings, ShieldCheck, Webhook } from 'lucide-react';
import { Route } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

/**
 * Keyed by the same words as the route paths below, so keep the two in step.
 */
const ICONS = {
  settings: <Settings />,
  delivery: <Mail />,
  evidence: <ShieldCheck />,
  webhooks: <Webhook />,
};

export function SignSettingsRoutes() {
  return (
    <ServiceSettingsShell service="sign" icons={ICONS}>
      <Route path="settings" element={<NotBuiltYet />} />
      <Route path="delivery" element={<NotBuiltYet />} />
      <Route path="evidence" element={<NotBuiltYet />} />
      <Route path="webhooks" element={<NotBuiltYet />} />
    </ServiceSettingsShell>
  );
}
