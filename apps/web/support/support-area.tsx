/*
 * Guards the support area and routes its sections. SupportArea checks access first and mounts Desk
 * only for members who may open the area, so the desk's data hook does not run for others. Desk
 * then loads the shared data, offers the lookups through context, and renders the section that
 * matches the path.
 */
import { Navigate, Outlet, Route, Routes, useLocation } from 'react-router';
import { Page } from '#core/kit/page/page.tsx';
import { NotEnabledPanel } from '#core/resources/resource-view.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { DeskFrame } from './frame/desk-frame.tsx';
import { buildSupportLookups, SupportLookupContext } from './frame/support-context.ts';
import { useDeskData } from './frame/use-desk-data.ts';
import { parseSupportSection } from './model/support-section.ts';
import { VisitorArrivalBanner } from './visitors/visitor-arrival-banner.tsx';

/**
 * The string repeats the name the module exports, so renaming a page means changing both.
 */
const InboxPage = lazyPage(() => import('./inbox/inbox-page.tsx'), 'InboxPage');
const TicketList = lazyPage(() => import('./tickets/ticket-list.tsx'), 'TicketList');
const VisitorsPage = lazyPage(() => import('./visitors/visitors-page.tsx'), 'VisitorsPage');
const AnalyticsPage = lazyPage(() => import('./analytics/analytics-page.tsx'), 'AnalyticsPage');
const SupportSettingsRoutes = lazyPage(
  () => import('./settings/settings-routes.tsx'),
  'SupportSettingsRoutes',
);

/**
 * Built once, so the context value stays the same object across renders while the real lookups are
 * absent.
 */
const NO_LOOKUPS = buildSupportLookups([], []);

export function SupportArea() {
  const { organizationId, membership } = useWorkspace();
  if (!canOpenArea(membership, 'support'))
    return <Navigate to={companyHomePath(organizationId)} replace />;
  // The key remounts the desk when the company changes, so no state of the former company carries
  // over.
  return <Desk key={organizationId} />;
}

function Desk() {
  // Desk sits above its own Routes and cannot use their match, so it reads the section from the
  // path.
  const { section } = parseSupportSection(useLocation().pathname, '');
  const { lookups, outlet, tracking } = useDeskData({ isInSettings: section === 'settings' });
  if (lookups.state === 'notEnabled')
    return (
      <Page>
        <NotEnabledPanel reason={lookups.reason} />
      </Page>
    );
  // The banner stands outside Routes and stays mounted when the section changes. Optional
  // parameters let the list and an opened record share one route: 'tickets' and 'tickets/7' both
  // match the same one. An unknown path is replaced by the menu's base.
  return (
    <SupportLookupContext value={lookups.data ?? NO_LOOKUPS}>
      <VisitorArrivalBanner enabled={tracking} watching={section === 'visitors'} />
      <Routes>
        <Route element={<DeskFrame outlet={outlet} />}>
          <Route index element={<InboxPage />} />
          <Route path="inbox/:conversationId?" element={<InboxPage />} />
          <Route path="tickets/:ticketId?" element={<TicketList />} />
          <Route path="visitors/:visitId?" element={<VisitorsPage />} />
          <Route path="analytics" element={<AnalyticsPage />} />
        </Route>
        {/* The settings bring a frame and a menu of their own. */}
        <Route element={<Outlet context={outlet} />}>
          <Route path="settings/*" element={<SupportSettingsRoutes />} />
        </Route>
        <Route path="*" element={<Navigate to={outlet.menu.base} replace />} />
      </Routes>
    </SupportLookupContext>
  );
}
