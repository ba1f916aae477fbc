/*
 * Builds the routes of the support settings from one table of pages. Each key serves as the
 * route's path and as the key of its icon, so renaming one changes the address of that page. The
 * components are loaded lazily, and `PageBoundary` shows a loading line until the code has
 * arrived. The shell gets the icons separately from the routes.
 */
import {
  BookOpen,
  CalendarClock,
  Gauge,
  Inbox,
  ListOrdered,
  MessageSquareText,
  MessagesSquare,
  Plug,
  Split,
  Timer,
  Users,
} from 'lucide-react';
import type { ComponentType, ReactNode } from 'react';
import { Route } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import './kit/settings.css';

/** By page key. Who sees which, and in what order, is told by `ADMIN_SECTIONS`. */
const SUPPORT_SETTINGS_PAGES: Record<string, { Page: ComponentType; icon?: ReactNode }> = {
  overview: {
    icon: <Gauge />,
    Page: lazyPage(() => import('./overview/overview-page.tsx'), 'SupportOverviewPage'),
  },
  widgets: {
    icon: <MessagesSquare />,
    Page: lazyPage(() => import('./widgets/widgets-page.tsx'), 'WidgetsPage'),
  },
  routing: {
    icon: <Split />,
    Page: lazyPage(() => import('./routing/routing-page.tsx'), 'RoutingRulesPage'),
  },
  canned: {
    icon: <MessageSquareText />,
    Page: lazyPage(() => import('./canned/canned-page.tsx'), 'CannedRepliesPage'),
  },
  help: {
    icon: <BookOpen />,
    Page: lazyPage(() => import('./help/help-page.tsx'), 'HelpArticlesPage'),
  },
  channels: {
    icon: <Plug />,
    Page: lazyPage(() => import('./channels/channels-page.tsx'), 'ChannelsPage'),
  },
  inboxes: {
    icon: <Inbox />,
    Page: lazyPage(() => import('./inboxes/inboxes-page.tsx'), 'InboxesPage'),
  },
  queues: {
    icon: <ListOrdered />,
    Page: lazyPage(() => import('./queues/queues-page.tsx'), 'QueuesPage'),
  },
  slas: { icon: <Timer />, Page: lazyPage(() => import('./slas/slas-page.tsx'), 'SlasPage') },
  hours: {
    icon: <CalendarClock />,
    Page: lazyPage(() => import('./hours/business-hours-page.tsx'), 'BusinessHoursPage'),
  },
  agents: {
    icon: <Users />,
    Page: lazyPage(() => import('./agents/agents-page.tsx'), 'AgentsPage'),
  },
  settings: {
    Page: lazyPage(() => import('./general/support-settings-page.tsx'), 'SupportSettingsPage'),
  },
};

/**
 * Taken once when the module loads. The lazy components must keep their identity between renders,
 * or React would unmount and load the page again.
 */
const PAGES = Object.entries(SUPPORT_SETTINGS_PAGES);
/**
 * A page without an icon, such as `settings`, has undefined here.
 */
const ICONS = Object.fromEntries(PAGES.map(([key, { icon }]) => [key, icon]));

/**
 * The key on `PageBoundary` gives each page a boundary of its own, so state held by one is not
 * carried over when the route changes.
 */
export function SupportSettingsRoutes() {
  return (
    <ServiceSettingsShell service="support" icons={ICONS}>
      {PAGES.map(([key, { Page }]) => (
        <Route
          key={key}
          path={key}
          element={
            <PageBoundary key={key} loading={<LoadingLine />}>
              <div className="sup-settings">
                <Page />
              </div>
            </PageBoundary>
          }
        />
      ))}
    </ServiceSettingsShell>
  );
}
