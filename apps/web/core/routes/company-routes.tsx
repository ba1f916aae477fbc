import { useLayoutEffect } from 'react';
import { Navigate, Route, useLocation, useParams } from 'react-router';
import { DashboardLayout } from '#core/dashboard/dashboard-layout.tsx';
import { rememberDesktopOpenArea } from '#core/desktop/desktop-links.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { NotPermitted } from '#core/resources/resource-view.tsx';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { hasRightTo, type VisibleArea } from '#core/session/navigation-areas.ts';
import { withoutTrailingSlashes } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { AdminRoutes } from './admin-routes.tsx';
import { AreaPage, type PagedArea } from './area-pages.tsx';
import { LazyPage, lazyPage } from './lazy-page.tsx';
import { WorkspaceGate } from './workspace-gate.tsx';

const IntegrationOAuthReturn = lazyPage(
  () => import('#business/integrations/return-page.tsx'),
  'IntegrationOAuthReturn',
);

/** Below the company's home. With "/*" the area routes what lies below it by itself. */
const AREA_PATHS: [path: string, area: PagedArea][] = [
  ['', 'home'],
  ['people', 'people'],
  ['work/*', 'work'],
  ['customers', 'customers'],
  ['meetings/*', 'meetings'],
  ['messages/:conversationId?', 'messages'],
  ['files', 'files'],
  ['finance', 'finance'],
  ['reports', 'reports'],
  ['mail/*', 'mail'],
  ['sign/*', 'sign'],
  ['support/*', 'support'],
  ['email/*', 'email'],
  ['bookings/*', 'bookings'],
  ['ailune/*', 'ailune'],
  ['settings', 'settings'],
];

/**
 * They would show their filters and figures around a refusal. The others send strangers home, or
 * let them in for one thing, as meetings do.
 */
const CLOSED_WITHOUT_RIGHT: Partial<Record<PagedArea, VisibleArea['label']>> = {
  people: 'navPeople',
  customers: 'navCustomers',
  messages: 'navMessages',
  finance: 'navFinance',
  reports: 'navReports',
  mail: 'navMail',
  sign: 'navSign',
};

const DASHBOARD_ROUTES = (
  <Route path="/app/:orgId" element={<Dashboard />}>
    {AREA_PATHS.map(([path, area]) => (
      <Route
        key={area}
        path={path}
        element={
          <LazyPage key={area}>
            <DashboardArea area={area} />
          </LazyPage>
        }
      />
    ))}
    <Route
      path="integrations/return"
      element={
        <LazyPage>
          <IntegrationOAuthReturn />
        </LazyPage>
      }
    />
    <Route path="kari/*" element={<Navigate to="../ailune" replace />} />
    {AdminRoutes}
    <Route path="*" element={<Navigate to=".." replace />} />
  </Route>
);

/** The desktop application has no dashboard: it shows the areas inside the office. */
export const CompanyRoutes = isDesktop ? (
  <Route path="/app/:orgId/*" element={<DesktopAreaRedirect />} />
) : (
  DASHBOARD_ROUTES
);

/** Whoever comes by a link in a mail gets to what it names also by way of the sign-in. */
function Dashboard() {
  const { pathname, search } = useLocation();
  return (
    <WorkspaceGate next={pathname + search}>
      {(gate) => <DashboardLayout {...gate} />}
    </WorkspaceGate>
  );
}

/** An address can lead where the navigation does not. */
function DashboardArea({ area }: { area: PagedArea }) {
  const { t } = useText();
  const { membership } = useWorkspace();
  const title = CLOSED_WITHOUT_RIGHT[area];
  if (!title || hasRightTo(membership, area)) return <AreaPage area={area} />;
  return (
    <Page>
      <PageHeader title={t(title)} />
      <Card>
        <NotPermitted />
      </Card>
    </Page>
  );
}

function DesktopAreaRedirect() {
  const { orgId = '' } = useParams();
  const { pathname, search } = useLocation();
  const path = withoutTrailingSlashes(pathname);
  const home = `/app/${encodeURIComponent(orgId)}`;
  useLayoutEffect(() => {
    if (path !== home) rememberDesktopOpenArea(path + search);
  }, [path, home, search]);
  return <Navigate to={`${home}/world`} replace />;
}
