/*
 * Shows parts of an already loaded visitors overview as cards: the upcoming events, the visits by
 * purpose, and the analytics with a chart. Nothing is fetched here, as the data comes in through
 * props, while texts, number formats and paths come from hooks. The first two cards put a note in
 * place of an empty list, whereas the analytics card drops its chart and keeps its figures.
 */
import { Calendar } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { VisitorsOverview } from '#contracts/visitors/visitor-records.ts';
import { BarChart } from '#core/kit/charts/bar-chart.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { EventTimes } from '#entry/visitors/events/event-status.tsx';
import { visitPurposeLabel } from '#entry/visitors/guest-texts.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsPath } from '#entry/visitors/kit/visitors-hooks.ts';
import { CountValue, MinutesValue } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { noShowPercent } from '#rules/visitors/visitors-rules.ts';

interface UpcomingEventsProps {
  events: VisitorsOverview['upcomingEvents'];
  action: ReactNode;
}

/**
 * EventTimes gets what is left of an event once id, name and expectedAttendees are taken out, so
 * naming another field in that pattern withholds it from EventTimes. The typeof test lets an
 * expected count of 0 appear, while null or undefined adds no text.
 */
export function UpcomingEventsCard({ events, action }: UpcomingEventsProps) {
  const { v } = useVisitorsText();
  const { countText } = useVisitorsFormat();
  const path = useVisitorsPath();
  return (
    <Card title={v('upcomingEvents')} action={action}>
      {events.length === 0 ? (
        <p className="app-note">{v('noUpcoming')}</p>
      ) : (
        <ul className="vs-events" aria-label={v('upcomingEvents')}>
          {events.map(({ id, name, expectedAttendees, ...times }) => (
            <li key={id}>
              <Calendar />
              <Link to={path(encoded`events/${id}`)}>
                <bdi>{name}</bdi>
              </Link>
              <small className="app-note">
                <EventTimes event={times} />
                {typeof expectedAttendees === 'number' &&
                  ` · ${v('expected')} ${countText(expectedAttendees)}`}
              </small>
            </li>
          ))}
        </ul>
      )}
    </Card>
  );
}

export function TopPurposesCard({ purposes }: { purposes: VisitorsOverview['topPurposes'] }) {
  const { v } = useVisitorsText();
  const items = purposes.map(({ purpose, visits }) => ({
    label: visitPurposeLabel(v, purpose),
    value: <CountValue value={visits} />,
  }));
  return (
    <Card title={v('topPurposes')}>
      {items.length === 0 ? (
        <p className="app-note">{v('noPurposes')}</p>
      ) : (
        <KeyValueList items={items} />
      )}
    </Card>
  );
}

export function VisitorAnalyticsCard({ overview }: { overview: VisitorsOverview }) {
  const { v } = useVisitorsText();
  const { count } = useVisitorsFormat();
  // Null means that there is no share to show and gives the 'none' text. The test is against null
  // because a share of 0 is a real result and appears as 0%.
  const share = noShowPercent(overview.month, overview.noShowsMonth);
  const items = [
    {
      label: v('noShowShare'),
      value: share === null ? v('none') : <bdi dir="ltr">{count(share)}%</bdi>,
    },
    { label: v('averageVisit'), value: <AverageVisit minutes={overview.averageMinutes} /> },
  ];
  // Unlike the list in TopPurposesCard, the chart takes plain numbers and gets the formatter
  // separately.
  const bars = overview.topPurposes.map(({ purpose, visits }) => ({
    label: visitPurposeLabel(v, purpose),
    value: visits,
  }));
  return (
    <Card title={v('analyticsTitle')}>
      <div className="app-halves">
        <KeyValueList items={items} />
        {bars.length > 0 && (
          <BarChart data={bars} label={v('analyticsPurposes')} formatValue={count} />
        )}
      </div>
    </Card>
  );
}

/**
 * Also used by the statistics row of the overview page, so both places round alike: 12.4 becomes
 * 12 and 12.5 becomes 13. An average of 0 still counts as a value; only null gives the 'none'
 * text.
 */
export function AverageVisit({ minutes }: { minutes: number | null }) {
  const { v } = useVisitorsText();
  return minutes === null ? v('none') : <MinutesValue value={Math.round(minutes)} />;
}
