/*
 * Builds the frame that stays in place while company pages change inside it. `DashboardLayout`
 * decides whether the member may go on or has to be welcomed first, and `Frame` then loads offices
 * and notifications and holds what is open over the page. Its data goes down by context: the
 * workspace to the whole frame, the shared lists to the routed page alone. In the other direction,
 * a page reaches the sidebar through the registry's surface.
 */
import { type MouseEvent, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Navigate, Outlet, useLocation } from 'react-router';
import { focusHeading, useHeadingFocus } from '#core/browser/use-heading-focus.ts';
import { useIsWindowSeen } from '#core/browser/use-is-window-seen.ts';
import { usePageTitle } from '#core/browser/use-page-title.ts';
import { usePlaceAfterPrinting } from '#core/browser/use-place-after-printing.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { type Surface, SurfaceContext } from '#core/kit/page/surface.ts';
import { useNews } from '#core/live/use-news.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { readOfficeCodeAhead } from '#core/routes/office-code.ts';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { visibleAreas } from '#core/session/navigation-areas.ts';
import { type SharedLists, useWorkspace, WorkspaceProvider } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { areaLabel } from './area-navigation.tsx';
import { sectionPathOf } from './badge-counts.ts';
import { BadgeCountsProvider } from './badges.tsx';
import { pathInCompany, worldToOffer } from './company-paths.ts';
import { DashboardMessenger } from './dashboard-messenger.tsx';
import { NotificationsPanel } from './notifications/notifications-panel.tsx';
import { useNotifications } from './notifications/use-notifications.ts';
import { SearchPalette } from './search/search-palette.tsx';
import { Sidebar } from './sidebar/sidebar.tsx';
import { useNavRegistry } from './sidebar/use-nav-registry.ts';
import { TopBar } from './top-bar/top-bar.tsx';
import { useNavDrawer, useOverlay } from './use-frame-layers.ts';
import { type CompanyMember, useShellWorkspace } from './use-shell-workspace.ts';
import { useWorlds } from './use-worlds.ts';
import { VisitorsNotice } from './visitors-notice.tsx';
import './dashboard-layout.css';

type NewWork = 'task' | 'project';

/**
 * The dialog's code is fetched when it is first rendered, so a member who never creates anything
 * does not load it.
 */
const NewWorkDialog = lazyPage<'NewWorkDialog', { kind: NewWork; onClose(): void }>(
  () => import('#work/dialogs/new-work-dialog.tsx'),
  'NewWorkDialog',
);

/** The frame around every company page in a browser. */
export function DashboardLayout(member: CompanyMember) {
  const { pathname } = useLocation();
  useDocumentDirection();
  usePlaceAfterPrinting();
  // The test of the path keeps the welcome page from redirecting to itself without end. With
  // `replace`, the browser's Back does not return to the address that would redirect again.
  if (!member.membership.onboarded && !pathname.endsWith('/welcome')) {
    return <Navigate to={pathInCompany(member.organizationId, 'welcome')} replace />;
  }
  // Nothing of one company, loaded or typed, carries over into the next.
  return <Frame key={member.organizationId} {...member} />;
}

function Frame(member: CompanyMember) {
  const { me, membership, organizationId } = member;
  const { worlds, reloadWorlds } = useWorlds(membership);
  useNews(reloadWorlds);
  const workspace = useShellWorkspace(member, worlds);
  const { state: notifications, reload } = useVisitedNotifications(organizationId);
  // The store's count can lie below zero, and then counts as nothing unread.
  const unreadMessages = communicationsPanelStore(({ chatUnread }) => Math.max(0, chatUnread));
  // One registry serves both sides: `surface` goes to the page through `Content`, and `shown` is
  // what the sidebar displays of it.
  const registry = useNavRegistry();
  // An empty list counts as well; only null holds the effect back. Being a boolean, it does not
  // run the effect again each time the list is reloaded.
  const hasOffices = worlds !== null;
  // No earlier: the dashboard itself comes first.
  useEffect(() => {
    if (hasOffices) readOfficeCodeAhead();
  }, [hasOffices]);
  // A single value for search and notifications, so opening one closes the other.
  const [overlay, setOverlay] = useOverlay();
  // Apart from the overlays, because a search must not cost what was typed.
  const [newWork, setNewWork] = useState<NewWork | null>(null);
  const [isDrawerOpen, setIsDrawerOpen] = useNavDrawer();
  const closeOverlay = () => setOverlay(null);
  // Kept the same object until one of its parts changes. A new one at each render would give
  // `Content` a new workspace, and with it render again whatever reads the workspace on the page.
  const shared = useMemo(
    () => ({ worlds, reloadWorlds, notifications, reloadNotifications: reload }),
    [worlds, reloadWorlds, notifications, reload],
  );
  // Zero also while nothing has been loaded, so the top bar shows no mark too early.
  const unread = notifications?.unread ?? 0;

  // `DashboardMessenger` and `Content` read the workspace, so its provider has to stand around
  // them. The dialog for new work is rendered beside the overlays and depends on `newWork` alone:
  // it stays mounted, with its fields, while the search opens and closes over it.
  return (
    <WorkspaceProvider value={workspace}>
      <BadgeCountsProvider value={notifications?.sections ?? null}>
        <DashboardMessenger isCovered={isDrawerOpen}>
          <div className="ws-shell vk-app app-shell" data-nav={isDrawerOpen ? 'open' : undefined}>
            <SkipLink />
            <Sidebar
              pageNav={registry.shown}
              unread={{ home: unread, messages: unreadMessages }}
              offeredWorld={worldToOffer(worlds, me)}
              isDrawerOpen={isDrawerOpen}
              onCloseDrawer={() => setIsDrawerOpen(false)}
            />
            <div className="app-main ws-main">
              <TopBar
                hasUnread={unread > 0}
                onOpenNavigation={() => setIsDrawerOpen(true)}
                onOpenSearch={() => setOverlay('search')}
                onOpenNotifications={() => setOverlay('notifications')}
                onOpenNew={setNewWork}
              />
              <VisitorsNotice organizationId={organizationId} notifications={notifications} />
              <Content shared={shared} surface={registry.surface} />
            </div>
            {newWork && (
              <PageBoundary>
                <NewWorkDialog kind={newWork} onClose={() => setNewWork(null)} />
              </PageBoundary>
            )}
            {overlay === 'search' && <SearchPalette onClose={closeOverlay} />}
            {overlay === 'notifications' && (
              <NotificationsPanel
                organizationId={organizationId}
                state={notifications}
                reload={reload}
                onClose={closeOverlay}
              />
            )}
          </div>
        </DashboardMessenger>
      </BadgeCountsProvider>
    </WorkspaceProvider>
  );
}

/** Opening a page clears its badges, once somebody looks at it. */
function useVisitedNotifications(organizationId: string) {
  const { pathname } = useLocation();
  const { state, reload, clearPage } = useNotifications(organizationId, true);
  const isSeen = useIsWindowSeen();
  // Runs on a new path and also when the window comes into view, so a page opened in a background
  // tab keeps its badge until then. For "/app/acme/work/tasks" it clears "work/tasks"; the query
  // is not part of `pathname`.
  useEffect(() => {
    if (isSeen) void clearPage(sectionPathOf(pathname));
  }, [isSeen, clearPage, pathname]);
  return { state, reload };
}

function SkipLink() {
  const { t } = useText();
  /** Left in the address, "#main" would take the focus again whenever a record closes. */
  function skip(event: MouseEvent) {
    event.preventDefault();
    focusHeading(document.getElementById('main'));
  }
  return (
    // biome-ignore lint/a11y/useValidAnchor: it leads to a place on the page, as any skip link
    <a className="app-skip-link vk-btn vk-btn-secondary" href="#main" onClick={skip}>
      {t('skipToContent')}
    </a>
  );
}

interface ContentProps {
  shared: SharedLists;
  surface: Surface;
}

function Content({ shared, surface }: ContentProps) {
  const frameWorkspace = useWorkspace();
  // Hides the frame's workspace from the page behind one that also holds `shared`. The sidebar and
  // the top bar stand outside this provider and go on reading the frame's.
  const workspace = useMemo(() => ({ ...frameWorkspace, shared }), [frameWorkspace, shared]);
  const main = useRef<HTMLElement>(null);
  const { t, language } = useText();
  // Undefined when the member cannot see the current area, and then the page title gets no area
  // label.
  const area = visibleAreas(workspace.membership).find((each) => each.area === workspace.area);
  usePageTitle(main, area && areaLabel(area.area, language, t(area.label)));
  // React Router gives the key "default" to an address that was opened directly. `useState` keeps
  // the answer of the first render, so moving on to other pages does not change it.
  const { key, pathname } = useLocation();
  // From the sign-in, for one, and not by an address.
  const [cameFromWithin] = useState(key !== 'default');
  useHeadingFocus(main, workspace.area, pathname, cameFromWithin);
  // By area, not by path: opening a record beside its list must leave the list where it is.
  useLayoutEffect(() => void main.current?.scrollTo(0, 0), [workspace.area]);
  return (
    <main ref={main} id="main" className="app-content ws-content">
      <WorkspaceProvider value={workspace}>
        <SurfaceContext value={surface}>
          <Outlet />
        </SurfaceContext>
      </WorkspaceProvider>
    </main>
  );
}
