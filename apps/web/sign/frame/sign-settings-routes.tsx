/*
 * Builds the route list for the settings area of the sign service and hands it to a shared shell
 * together with one icon per page. The pages are wrapped in lazyPage around a dynamic import, so
 * naming them here does not pull their modules in.
 */
import { Mail, Settings, ShieldCheck, Webhook } from 'lucide-react';
import { Route } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';

const SignSettingsPage = lazyPage(
  () => import('#sign/administration/general/sign-settings-page.tsx'),
  'SignSettingsPage',
);
const SignDeliveryPage = lazyPage(
  () => import('#sign/administration/delivery/sign-delivery-page.tsx'),
  'SignDeliveryPage',
);
const SignEvidencePage = lazyPage(
  () => import('#sign/administration/evidence/sign-evidence-page.tsx'),
  'SignEvidencePage',
);
const SignWebhooksPage = lazyPage(
  () => import('#sign/administration/webhooks/sign-webhooks-page.tsx'),
  'SignWebhooksPage',
);

/**
 * Keyed by the same words as the route paths below, so a renamed path needs its icon renamed too.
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
      <Route path="settings" element={<SignSettingsPage />} />
      <Route path="delivery" element={<SignDeliveryPage />} />
      <Route path="evidence" element={<SignEvidencePage />} />
      <Route path="webhooks" element={<SignWebhooksPage />} />
    </ServiceSettingsShell>
  );
}
