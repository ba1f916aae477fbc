/*
 * Frames the administration console: it turns away members who may not open the area, collects the
 * sections for the rest and places the navigation beside the routed page. The navigation goes into
 * the app's sidebar when `useSidebarNav` reports that it is shown there, otherwise into the page
 * itself.
 */
import { Building2 } from 'lucide-react';
import { Navigate, Outlet, useLocation } from 'react-router';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { adminBasePath } from './admin-paths.ts';
import { sortAdminSections, visibleAdminSections } from './admin-rules.ts';
import { AdminSectionNav } from './admin-section-nav.tsx';
import type { AdminSection } from './admin-sections.ts';
import { useAdminText } from './admin-texts.ts';
import { useSidebarNav } from './use-sidebar-nav.ts';
import '#core/kit/page/sections.css';
import './admin-shell.css';

export function AdminShell() {
  const { organizationId, membership } = useWorkspace();
  // `replace` drops the refused address from the history, so going back does not lead into the
  // redirect again.
  if (!canOpenArea(membership, 'admin')) {
    return <Navigate to={companyHomePath(organizationId)} replace />;
  }
  // The services' sections are left out here; they are reached through the hub.
  const sections = sortAdminSections(visibleAdminSections(membership));
  return <AdminLayout sections={sections} base={adminBasePath(organizationId)} />;
}

function AdminLayout({ sections, base }: { sections: AdminSection[]; base: string }) {
  const { ta } = useAdminText();
  const { pathname } = useLocation();
  const title = ta('adminTitle');
  const navigation = <AdminSectionNav sections={sections} base={base} />;
  // The list names what the drawn navigation depends on. The page counts are part of it because a
  // change of permissions can alter a section's pages while its id stays.
  const isInSidebar = useSidebarNav({ title, render: () => navigation }, [
    title,
    pathname,
    sections.map(({ id, pages }) => [id, pages.length]),
  ]);

  const body = (
    <div className="app-admin-body">
      <PageBoundary loading={<SkeletonLines />}>
        <Outlet />
      </PageBoundary>
    </div>
  );
  // The sidebar form keeps a heading for screen readers and a second copy of the navigation in a
  // container for phones.
  if (isInSidebar) {
    return (
      <Page className="app-admin app-admin-in-sidebar">
        <h1 className="vk-visually-hidden">{title}</h1>
        <div className="app-sections-phone">{navigation}</div>
        {body}
      </Page>
    );
  }
  return (
    <Page className="app-admin">
      <PageHeader service icon={<Building2 />} title={title} lead={ta('adminLead')} />
      <div className="app-admin-layout">
        {navigation}
        {body}
      </div>
    </Page>
  );
}
