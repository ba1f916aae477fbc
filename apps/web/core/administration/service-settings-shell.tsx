/*
 * Frames the settings of one service: it works out which pages the member may see, offers their
 * links to the dashboard's sidebar and renders the page that the address names. The same links
 * appear in one of two layouts, a menu beside the page on the `world` surface, or elsewhere a
 * strip that is drawn once the sidebar has taken the links. The current page is read from the
 * address alone, so highlighting and routes follow navigation without state of their own. With no
 * page allowed, the member is sent to the service's home.
 */
import { ArrowLeft, Settings } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { Link, Navigate, Route, Routes, useLocation, useNavigate } from 'react-router';
import { Page } from '#core/kit/page/page.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { serviceHomePath, serviceSettingsPath } from './admin-paths.ts';
import { firstSegment, pathBelow, servicePageKey } from './admin-rules.ts';
import type { AdminPage, ServiceKey } from './admin-sections.ts';
import { useAdminText } from './admin-texts.ts';
import { SERVICE_SETTINGS_TITLES, useServicePages } from './service-settings-link.tsx';
import { useSidebarNav } from './use-sidebar-nav.ts';
import '#core/kit/page/nav-rows.css';
import '#core/kit/page/sections.css';
import './admin-section-nav.css';
import './service-settings-shell.css';

/** By page key. */
type PageIcons = Partial<Record<string, ReactNode>>;

interface ServiceSettingsShellProps {
  service: ServiceKey;
  /**
   * A page missing here gets the `Settings` icon.
   */
  icons?: PageIcons;
  /** One `Route` for each page, with the page's key as its path. */
  children: ReactNode;
}

/** The frame of a service's settings, for the area's route "settings/*". */
export function ServiceSettingsShell({ service, icons, children }: ServiceSettingsShellProps) {
  const { t, language } = useText();
  const { organizationId } = useWorkspace();
  const { surface } = useSurface();
  const navigate = useNavigate();
  const allowed = useServicePages(service);
  const [firstPage] = allowed;
  const title = SERVICE_SETTINGS_TITLES[service][language];
  const home = serviceHomePath(organizationId, service);
  const base = serviceSettingsPath(organizationId, service);
  // An empty first segment, as at the bare settings address, becomes null, so no link is marked
  // and nothing is scrolled. With the base `/app/acme/support/settings`, the address
  // `/app/acme/support/settings/canned` gives `canned`.
  const current = firstSegment(pathBelow(base, useLocation().pathname)) || null;

  const links = (
    <ServiceSettingsNav base={base} allowed={allowed} current={current} icons={icons} />
  );
  // The sidebar calls `render` itself, so what the links depend on has to be in the list: a change
  // of company, page, permissions or language makes it draw them anew. Null offers nothing.
  const isInSidebar = useSidebarNav(
    firstPage ? { title, onBack: () => navigate(home), render: () => links } : null,
    [base, current, allowed.map(({ path }) => path), language],
  );
  const strip = useCentredLink(current);
  // Comes after the last hook, since an earlier return would change which hooks run.
  if (!firstPage) return <Navigate to={home} replace />;

  // The catch-all takes the bare address and unknown pages to the first allowed page; `replace`
  // keeps the redirecting address out of the history, where Back would run into it again. The
  // first page needs a `Route` among the children, or it would end up here too.
  const page = (
    <PageBoundary loading={<SkeletonLines />}>
      <Routes>
        {children}
        <Route
          path="*"
          element={<Navigate to={`${base}/${servicePageKey(firstPage)}`} replace />}
        />
      </Routes>
    </PageBoundary>
  );
  return (
    <Page className="svc-settings app-admin app-admin-in-sidebar">
      {surface === 'world' ? (
        <div className="svc-settings-world">
          <nav className="app-nav app-nav-rows svc-settings-menu" aria-label={title} ref={strip}>
            <Link to={home}>
              <ArrowLeft className="vk-mirror" />
              <span>{t('back')}</span>
            </Link>
            {links}
          </nav>
          <div className="svc-settings-page">{page}</div>
        </div>
      ) : (
        <>
          <h1 className="vk-visually-hidden">{title}</h1>
          {isInSidebar && (
            <div className="app-sections-phone">
              <nav
                className="app-nav app-nav-rows svc-settings-phone"
                aria-label={title}
                ref={strip}
              >
                {links}
              </nav>
            </div>
          )}
          {page}
        </>
      )}
    </Page>
  );
}

/** On a narrow screen the links are a strip, in which the current one may lie out of sight. */
export function useCentredLink(current: string | null) {
  const strip = useRef<HTMLElement>(null);
  useEffect(() => {
    if (!current) return;
    // `active` is the class that `ServiceSettingsNav` gives the current link. `nearest` avoids
    // vertical scrolling where the link is already in view, and `center` brings its neighbours
    // into sight. Where no strip is drawn, the ref is null and nothing happens.
    strip.current?.querySelector('.active')?.scrollIntoView({ block: 'nearest', inline: 'center' });
  }, [current]);
  return strip;
}

interface ServiceSettingsNavProps {
  base: string;
  allowed: readonly AdminPage[];
  current: string | null;
  icons?: PageIcons;
  onNavigate?(): void;
}

function ServiceSettingsNav({
  base,
  allowed,
  current,
  icons,
  onNavigate,
}: ServiceSettingsNavProps) {
  const { ta } = useAdminText();
  return allowed.map((page) => {
    // One key serves as React key, as last part of the address and as match for `current`, so it
    // has to equal the path of the page's `Route`.
    const key = servicePageKey(page);
    return (
      <Link
        key={key}
        to={`${base}/${key}`}
        className={key === current ? 'active' : undefined}
        aria-current={key === current ? 'page' : undefined}
        onClick={onNavigate}
      >
        {icons?.[key] ?? <Settings />}
        <span>{ta(page.label)}</span>
      </Link>
    );
  });
}
