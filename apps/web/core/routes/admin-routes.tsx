/*
 * Builds the administration's route elements when the module loads. Two sources feed them: a table
 * from paths to lazily fetched pages, and `ADMIN_SECTIONS`, which yields the redirects. A section
 * with a `service` has its settings in that product area, so its address is rewritten to lead
 * there; any other section leads to its first page. `AdminRoutes` puts both kinds under `admin`,
 * with the page routes inside the shell and the service redirects beside it. The page routes are
 * also exported alone, for mounting under another root.
 */
import type { ComponentType } from 'react';
import { Navigate, Route, useLocation } from 'react-router';
import { ADMIN_SECTIONS, type AdminSection } from '#core/administration/admin-sections.ts';
import { LazyPage, lazyPage } from './lazy-page.tsx';

/**
 * Used in `AdminRoutes` alone. Whoever mounts `ADMIN_CHILD_ROUTES` elsewhere gets the pages
 * without this frame and has to bring one.
 */
const AdminShell = lazyPage(() => import('#core/administration/admin-shell.tsx'), 'AdminShell');

/**
 * The console's pages by their path in `ADMIN_SECTIONS`, the overview's being empty, and those that
 * the navigation does not list.
 */
const ADMIN_PAGES: Readonly<Record<string, ComponentType>> = {
  '': lazyPage(() => import('#admin/console/overview/overview-page.tsx'), 'AdminOverviewPage'),
  'visitors/overview': lazyPage(
    () => import('#entry/visitors/admin/overview-page.tsx'),
    'VisitorsOverviewPage',
  ),
  'visitors/active': lazyPage(
    () => import('#entry/visitors/admin/queue-page.tsx'),
    'ActiveVisitorsPage',
  ),
  'visitors/waiting': lazyPage(
    () => import('#entry/visitors/admin/queue-page.tsx'),
    'WaitingVisitorsPage',
  ),
  'visitors/links': lazyPage(
    () => import('#entry/visitors/admin/links-page.tsx'),
    'VisitorLinksPage',
  ),
  'visitors/events': lazyPage(
    () => import('#entry/visitors/events/events-page.tsx'),
    'VisitorEventsPage',
  ),
  'visitors/events/new': lazyPage(
    () => import('#entry/visitors/events/editor-pages.tsx'),
    'NewOfficeEventPage',
  ),
  'visitors/events/:eventId': lazyPage(
    () => import('#entry/visitors/events/event-page.tsx'),
    'VisitorEventDetailPage',
  ),
  'visitors/events/:eventId/edit': lazyPage(
    () => import('#entry/visitors/events/editor-pages.tsx'),
    'EditOfficeEventPage',
  ),
  'visitors/office': lazyPage(
    () => import('#entry/visitors/office-admin/office-page.tsx'),
    'VisitorOfficeSettingsPage',
  ),
  'visitors/zones': lazyPage(
    () => import('#entry/visitors/areas/zones-page.tsx'),
    'VisitorZonesPage',
  ),
  'visitors/history': lazyPage(
    () => import('#entry/visitors/admin/history-page.tsx'),
    'VisitorHistoryPage',
  ),
  'visitors/settings': lazyPage(
    () => import('#entry/visitors/admin/settings-page.tsx'),
    'VisitorSettingsPage',
  ),
  'people/members': lazyPage(() => import('#people/admin/members-page.tsx'), 'AdminMembersPage'),
  'people/invitations': lazyPage(
    () => import('#people/admin/invitations-page.tsx'),
    'AdminInvitationsPage',
  ),
  'people/guests': lazyPage(
    () => import('#admin/console/members/guests-page.tsx'),
    'CompanyGuestsPage',
  ),
  'people/departments': lazyPage(
    () => import('#people/admin/departments-page.tsx'),
    'DepartmentsPage',
  ),
  'people/working-hours': lazyPage(
    () => import('#people/admin/working-hours-page.tsx'),
    'WorkingHoursPage',
  ),
  'people/notifications': lazyPage(
    () => import('#admin/console/members/notification-routing-page.tsx'),
    'MemberNotificationsPage',
  ),
  'access/roles': lazyPage(() => import('#admin/console/roles/roles-page.tsx'), 'RolesPage'),
  'access/permissions': lazyPage(
    () => import('#admin/console/roles/permissions-page.tsx'),
    'PermissionsPage',
  ),
  'access/guest-policies': lazyPage(
    () => import('#admin/console/members/guest-policies-page.tsx'),
    'GuestPoliciesPage',
  ),
  'access/security': lazyPage(
    () => import('#admin/console/security-policy-page.tsx'),
    'SecurityPolicyPage',
  ),
  'workspace/worlds': lazyPage(
    () => import('#admin/console/offices/worlds-page.tsx'),
    'WorldsAdminPage',
  ),
  'workspace/floors': lazyPage(
    () => import('#admin/console/offices/floors-page.tsx'),
    'FloorsAdminPage',
  ),
  'workspace/rooms': lazyPage(
    () => import('#admin/console/offices/rooms-page.tsx'),
    'RoomsAdminPage',
  ),
  'workspace/branding': lazyPage(
    () => import('#admin/console/branding/branding-page.tsx'),
    'BrandingPage',
  ),
  'workspace/environments': lazyPage(
    () => import('#admin/console/offices/environments-page.tsx'),
    'EnvironmentsPage',
  ),
  integrations: lazyPage(
    () => import('#admin/console/integrations/integrations-page.tsx'),
    'IntegrationsPage',
  ),
  'company/profile': lazyPage(
    () => import('#admin/console/company/profile-page.tsx'),
    'CompanyProfilePage',
  ),
  'company/domains': lazyPage(
    () => import('#admin/console/company/domains-page.tsx'),
    'CompanyDomainsPage',
  ),
  'company/addresses': lazyPage(
    () => import('#admin/console/company/addresses-page.tsx'),
    'CompanyAddressesPage',
  ),
  'company/audit': lazyPage(
    () => import('#admin/console/audit/audit-log-page.tsx'),
    'AuditLogPage',
  ),
};

/** The console's sections whose settings are shown by a product area, and that area. */
const ADMIN_AREA_SETTINGS: Readonly<Record<string, string>> = Object.fromEntries(
  ADMIN_SECTIONS.flatMap(({ id, service }) => (service ? [[id, service]] : [])),
);

/** Outside the console's frame: these settings open to whoever has their right alone. */
export const ADMIN_SERVICE_ROUTES = Object.keys(ADMIN_AREA_SETTINGS).map((id) => (
  <Route key={id} path={`${id}/*`} element={<AdminAreaSettingsRedirect />} />
));

/** Relative paths only: the office mounts these under a root of its own. */
export const ADMIN_CHILD_ROUTES = [
  ...Object.entries(ADMIN_PAGES).map(([path, Page]) => (
    <Route key={path} path={path} element={<Page />} />
  )),
  ...ADMIN_SECTIONS.map(sectionRoutes),
  <Route key="*" path="*" element={<Navigate to=".." replace />} />,
];

/**
 * The inner route has no path: it adds the shell around its children without adding to the
 * address. The service redirects stand outside it, so following one neither fetches nor draws the
 * shell. Moving them inside would tie them to whatever the shell demands.
 */
export const AdminRoutes = (
  <Route path="admin">
    {ADMIN_SERVICE_ROUTES}
    <Route
      element={
        <LazyPage key="admin">
          <AdminShell />
        </LazyPage>
      }
    >
      {ADMIN_CHILD_ROUTES}
    </Route>
  </Route>
);

/** A section alone leads to its first page. */
function sectionRoutes({ id, service, pages }: AdminSection) {
  // Such a section already has its redirect in `ADMIN_SERVICE_ROUTES`, and the router skips a null
  // child. This function runs while the module loads, above the place where it is written, so it
  // must remain a hoisted declaration; a `const` arrow function would throw there.
  if (service) return null;
  // Takes the second part of the path: "visitors/overview" gives "overview", which the redirect
  // resolves against the section's own route. A section without pages, or whose first path has a
  // single part such as "integrations", gives undefined and so no redirect; in the latter case the
  // page itself answers at that address.
  const firstPage = pages[0]?.path.split('/')[1];
  return (
    firstPage && <Route key={`${id}/`} path={id} element={<Navigate to={firstPage} replace />} />
  );
}

/**
 * Swaps the administration's part of the address for the area's settings and keeps what follows.
 * If a section "desk" belonged to "support", "/admin/desk/hours?tab=2" would become
 * "/support/settings/hours?tab=2".
 */
function AdminAreaSettingsRedirect() {
  const { pathname, search } = useLocation();
  // The pattern needs a slash or the end after the section, so it takes a whole part of the path,
  // and one written in lower-case letters alone. An id with a hyphen or digit would not match, and
  // the path would stay as it was.
  const path = pathname.replace(
    /\/admin\/([a-z]+)(?:\/|$)/,
    (_, section: string) => `/${ADMIN_AREA_SETTINGS[section] ?? section}/settings/`,
  );
  // With nothing after the section, the replacement ends in a slash, which is cut before the query
  // is added: "/support/settings/" becomes "/support/settings". `replace` keeps the old address
  // out of the history, where going back would redirect again.
  return <Navigate to={path.replace(/\/$/, '') + search} replace />;
}
