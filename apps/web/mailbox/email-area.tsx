/*
 * Maps the addresses of the email area to their pages. EmailArea checks the membership first, and
 * whoever may not open the area goes to the company's home before a route is matched. The
 * addresses of mailboxes, folders, views and threads share MailboxOverview, which is imported
 * directly, while the accounts, connection and settings pages are imported on demand and appear in
 * the Outlet of a boundary. An address that matches nothing leads to mailPath.
 */
import { Building2 } from 'lucide-react';
import { Navigate, Outlet, Route, Routes } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Page } from '#core/kit/page/page.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailPath } from './mailbox-links.ts';
import { useMailboxText } from './mailbox-texts.ts';
import { MailboxOverview } from './page/mailbox-overview.tsx';

/**
 * Made once, outside the component: a lazy page created while rendering would be a new component
 * type each time and lose its state.
 */
const AccountsPage = lazyPage(() => import('./accounts/accounts-page.tsx'), 'AccountsPage');
const MailboxConnectPage = lazyPage(
  () => import('./accounts/mailbox-connect-page.tsx'),
  'MailboxConnectPage',
);
const MailboxOAuthReturn = lazyPage(
  () => import('./accounts/mailbox-oauth-return.tsx'),
  'MailboxOAuthReturn',
);
const CompanyMailboxes = lazyPage(
  () => import('./company/company-mailboxes.tsx'),
  'CompanyMailboxes',
);

export function EmailArea() {
  const { e } = useMailboxText();
  const { organizationId, membership } = useWorkspace();
  // Stands below the hooks, which have to run in the same order on each render. With replace, Back
  // doesn't return to the refused address only to be redirected again.
  if (!canOpenArea(membership, 'email'))
    return <Navigate to={companyHomePath(organizationId)} replace />;
  // The boundary goes inside Page and the settings shell, not around them, so these can stay in
  // place while the code of a page loads.
  const onDemand = (
    <PageBoundary loading={<OverlayLoading label={e('loading')} />}>
      <Outlet />
    </PageBoundary>
  );
  // The key mounts everything anew for another company, so no state of one is carried into the
  // next. Going from m/1 to m/1/t/7 leaves the key as it is, and MailboxOverview stays mounted.
  return (
    <Routes key={organizationId}>
      {/* One element for all of these, so that list and composer outlast a change of address. */}
      <Route element={<MailboxOverview />}>
        <Route index element={null} />
        <Route path="m/:mailboxId" element={null} />
        <Route path="m/:mailboxId/f/:folderId" element={null} />
        <Route path="m/:mailboxId/v/:view" element={null} />
        <Route path="m/:mailboxId/t/:threadId" element={null} />
      </Route>
      <Route element={<Page>{onDemand}</Page>}>
        <Route path="accounts" element={<AccountsPage />} />
        <Route path="connect/:mailboxId" element={<MailboxConnectPage />} />
        <Route path="oauth/return" element={<MailboxOAuthReturn />} />
      </Route>
      <Route
        path="settings/*"
        element={
          <ServiceSettingsShell service="email" icons={{ mailboxes: <Building2 /> }}>
            <Route element={onDemand}>
              <Route path="mailboxes" element={<CompanyMailboxes />} />
            </Route>
          </ServiceSettingsShell>
        }
      />
      <Route path="*" element={<Navigate to={mailPath(organizationId)} replace />} />
    </Routes>
  );
}
