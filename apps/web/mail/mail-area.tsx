/*
 * Routes the mail area to its pages, each behind a lazy import. `MailArea` either shows a compact
 * overview inside another page or sets up the routes of the full area. Those routes hang under two
 * frames without a path: `EditorFrame` for the design editor and `PageFrame` for the pages with
 * sections and tabs. Both frames show the matched page through `OnDemand`, which covers the wait
 * for its code. Addresses that match no route lead back to the area's start.
 */
import type { ReactNode } from 'react';
import { Navigate, Outlet, Route, Routes } from 'react-router';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Page } from '#core/kit/page/page.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { MailSections } from './frame/mail-sections.tsx';
import { MailTabbar } from './frame/mail-tabbar.tsx';
import { useMailPath } from './mail-links.ts';
import { useMailText } from './mail-texts.ts';

/**
 * The import stands in an arrow function, so the page's code is asked for only when `lazyPage`
 * calls it. The string must be the name under which the module exports the component. The type
 * arguments are needed here because the page takes a prop.
 */
const MailOverviewPage = lazyPage<'MailOverviewPage', { compact?: boolean }>(
  () => import('./home/mail-overview-page.tsx'),
  'MailOverviewPage',
);
const CampaignRoutes = lazyPage(() => import('./campaigns/campaign-routes.tsx'), 'CampaignRoutes');
/**
 * One editor serves both campaigns and templates. `kind` is required, so a route can't leave open
 * which of them its `:id` belongs to.
 */
const DesignEditorPage = lazyPage<'DesignEditorPage', { kind: 'campaign' | 'template' }>(
  () => import('./editor/design-editor-page.tsx'),
  'DesignEditorPage',
);
const MailTemplatesPage = lazyPage(
  () => import('./templates/mail-templates-page.tsx'),
  'MailTemplatesPage',
);
const MailContactsRoutes = lazyPage(
  () => import('./audience/contacts/mail-contacts-routes.tsx'),
  'MailContactsRoutes',
);
const ContactListsRoutes = lazyPage(
  () => import('./audience/lists/contact-lists-routes.tsx'),
  'ContactListsRoutes',
);
const SegmentsRoutes = lazyPage(
  () => import('./audience/segments/segments-routes.tsx'),
  'SegmentsRoutes',
);
const SignupFormsRoutes = lazyPage(
  () => import('./audience/forms/signup-forms-routes.tsx'),
  'SignupFormsRoutes',
);
const AutomationRoutes = lazyPage(
  () => import('./automations/automation-routes.tsx'),
  'AutomationRoutes',
);
const TransactionalRoutes = lazyPage(
  () => import('./transactional/transactional-routes.tsx'),
  'TransactionalRoutes',
);
const MailReportsPage = lazyPage(
  () => import('./reports/mail-reports-page.tsx'),
  'MailReportsPage',
);
/**
 * Domains and senders are two views of one page, and the route picks the view.
 */
const SendersPage = lazyPage<'SendersPage', { view: 'domains' | 'senders' }>(
  () => import('./sending/senders-page.tsx'),
  'SendersPage',
);
const DomainSetupPage = lazyPage(
  () => import('./sending/domain-setup-page.tsx'),
  'DomainSetupPage',
);
const MailIntegrationsPage = lazyPage(
  () => import('./integrations/mail-integrations-page.tsx'),
  'MailIntegrationsPage',
);
const MailSettingsPage = lazyPage(
  () => import('./settings/mail-settings-page.tsx'),
  'MailSettingsPage',
);

/** `compact` shows how the area stands, inside another page. */
export function MailArea({ compact = false }: { compact?: boolean }) {
  // Stays above the compact return, since React needs the same hooks in the same order on each
  // render, even if `compact` changes.
  const mailPath = useMailPath();
  if (compact) {
    // No route is matched here, so the page is handed to `OnDemand` as a child. An outlet would
    // show the host page's child route, if any.
    return (
      <div data-mail-area="compact">
        <OnDemand>
          <MailOverviewPage compact />
        </OnDemand>
      </div>
    );
  }
  return (
    <Routes>
      {/* The design editor takes the whole window. */}
      <Route element={<EditorFrame />}>
        <Route path="campaigns/:id/design" element={<DesignEditorPage kind="campaign" />} />
        <Route path="templates/:id/edit" element={<DesignEditorPage kind="template" />} />
      </Route>
      <Route element={<PageFrame />}>
        <Route index element={<MailOverviewPage />} />
        <Route path="campaigns/*" element={<CampaignRoutes />} />
        <Route path="templates" element={<MailTemplatesPage />} />
        <Route path="contacts/*" element={<MailContactsRoutes />} />
        <Route path="lists/*" element={<ContactListsRoutes />} />
        <Route path="segments/*" element={<SegmentsRoutes />} />
        <Route path="forms/*" element={<SignupFormsRoutes />} />
        <Route path="automations/*" element={<AutomationRoutes />} />
        <Route path="transactional/*" element={<TransactionalRoutes />} />
        <Route path="analytics/*" element={<MailReportsPage />} />
        <Route path="domains" element={<SendersPage view="domains" />} />
        <Route path="senders" element={<SendersPage view="senders" />} />
        <Route path="senders/domains/:id" element={<DomainSetupPage />} />
        <Route path="integrations" element={<MailIntegrationsPage />} />
        <Route path="settings" element={<MailSettingsPage />} />
      </Route>
      <Route
        path="senders/domains/new"
        element={<Navigate to={mailPath('domains?add=1')} replace />}
      />
      <Route path="*" element={<Navigate to={mailPath()} replace />} />
    </Routes>
  );
}

/**
 * Adds no sections or tabs around the editor. The route has no path of its own, so it changes the
 * layout but not the address.
 */
function EditorFrame() {
  return (
    <div data-mail-area="editor">
      <OnDemand />
    </div>
  );
}

/**
 * `OnDemand` sits innermost, so that the sections and the tab bar stay in place while the next
 * page's code loads.
 */
function PageFrame() {
  return (
    <div data-mail-area="">
      <Page>
        <MailSections>
          <MailTabbar>
            <OnDemand />
          </MailTabbar>
        </MailSections>
      </Page>
    </div>
  );
}

/**
 * Without children it shows the outlet, the child route that matched under the frame. The compact
 * overview passes its page instead.
 */
function OnDemand({ children = <Outlet /> }: { children?: ReactNode }) {
  const { t } = useMailText();
  return <PageBoundary loading={<OverlayLoading label={t('loading')} />}>{children}</PageBoundary>;
}
