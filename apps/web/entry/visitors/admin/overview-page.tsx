/*
 * Loads the visitors overview once for the whole page and hands the same record down to the
 * alerts, the statistics and the cards. The page component owns the request and its reloading; the
 * panel below it is rendered with loaded data only. Links to the other visitors pages go through
 * two small wrappers that resolve a relative name such as "waiting" with the visitors path hook.
 */
import {
  CalendarDays,
  Clock,
  DoorOpen,
  Hourglass,
  TriangleAlert,
  Users,
  UserX,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import type { VisitorsOverview } from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsApi, useVisitorsPath } from '#entry/visitors/kit/visitors-hooks.ts';
import { CountValue } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import {
  AverageVisit,
  TopPurposesCard,
  UpcomingEventsCard,
  VisitorAnalyticsCard,
} from './overview-cards.tsx';
import './visitors-admin.css';

export function VisitorsOverviewPage() {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  // The request depends on the API client alone, so the client is the one listed dependency.
  const overview = useResource(() => visitors.overview(), [visitors]);
  // Handing over the reload function lets news refresh the figures without any action by the
  // reader.
  useNews(overview.reload);
  return (
    <AdminPageFrame path="visitors/overview" lead={v('overviewLead')}>
      <ResourceView resource={overview} keep>
        {(loaded) => <VisitorsOverviewPanel overview={loaded} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * The two alerts are independent and can stand together, the emergency one first. Their roles
 * differ on purpose of urgency: "alert" is announced at once by screen readers, "status" waits for
 * a pause. The waiting alert needs at least one waiting visitor, and the card about office
 * visitors appears only while they are switched off.
 */
function VisitorsOverviewPanel({ overview }: { overview: VisitorsOverview }) {
  const { v } = useVisitorsText();
  const { countText } = useVisitorsFormat();
  const { enabled, waiting } = overview;
  return (
    <>
      {enabled.emergency && (
        <Card className="vs-alert vs-notice" data-tone="danger" role="alert">
          <TriangleAlert />
          <strong>{v('emergencyOn')}</strong>
          <PageLink to="settings">{v('openSettings')}</PageLink>
        </Card>
      )}
      {waiting > 0 && (
        <Card className="vs-alert vs-notice" data-tone="warning" role="status">
          <Hourglass />
          <strong>{v('waitingAlert', { n: countText(waiting) })}</strong>
          <PageLink to="waiting">{v('reviewWaiting')}</PageLink>
        </Card>
      )}
      <Statistics overview={overview} />
      <div className="vs-cards">
        <UpcomingEventsCard
          events={overview.upcomingEvents}
          action={<PageLink to="events">{v('open')}</PageLink>}
        />
        <TopPurposesCard purposes={overview.topPurposes} />
        {!enabled.officeVisitors && (
          <Card className="vs-notice">
            <strong>{v('officeVisitorsOff')}</strong>
            <PageLink to="settings">{v('openSettings')}</PageLink>
          </Card>
        )}
      </div>
      <VisitorAnalyticsCard overview={overview} />
    </>
  );
}

/**
 * Only the first two figures, the active and the waiting visitors, are links, since each has a
 * queue page behind it. The waiting figure takes the warning tone from 1 upwards and has no tone
 * at 0, in step with the alert above, which uses the same test.
 */
function Statistics({ overview }: { overview: VisitorsOverview }) {
  const { v } = useVisitorsText();
  const { activeNow, waiting, today, month, averageMinutes, noShowsMonth } = overview;
  return (
    <section className="app-stats" aria-label={v('activeNow')}>
      <VisitorsStatLink to="active">
        <StatCard
          icon={<Users />}
          label={v('activeNow')}
          value={<CountValue value={activeNow} />}
          tone="success"
        />
      </VisitorsStatLink>
      <VisitorsStatLink to="waiting">
        <StatCard
          icon={<Hourglass />}
          label={v('waitingNow')}
          value={<CountValue value={waiting} />}
          tone={waiting > 0 ? 'warning' : undefined}
        />
      </VisitorsStatLink>
      <StatCard icon={<DoorOpen />} label={v('today')} value={<CountValue value={today} />} />
      <StatCard icon={<CalendarDays />} label={v('month')} value={<CountValue value={month} />} />
      <StatCard
        icon={<Clock />}
        label={v('averageVisit')}
        value={<AverageVisit minutes={averageMinutes} />}
      />
      <StatCard icon={<UserX />} label={v('noShows')} value={<CountValue value={noShowsMonth} />} />
    </section>
  );
}

/** Named by its content, so that the figure is read out with the label. */
function VisitorsStatLink({ to, children }: { to: string; children: ReactNode }) {
  // The first call is the hook and the second applies the function it returns to the target. Keep
  // the hook call unconditional, as React requires the same hooks in the same order on each
  // render.
  return (
    <Link className="vs-stat-link" to={useVisitorsPath()(to)}>
      {children}
    </Link>
  );
}

/**
 * Looks like a small secondary button but stays a link, so the browser's own link functions, such
 * as opening in a new tab, still work.
 */
function PageLink({ to, children }: { to: string; children: ReactNode }) {
  return (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={useVisitorsPath()(to)}>
      {children}
    </Link>
  );
}
