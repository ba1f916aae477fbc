/*
 * Lists the visitor events of the current organization in a table whose rows lead to the event's
 * own page. The page loads the list through the visitors API, and once it is there the rows go to
 * the table with columns built by a separate hook. The right to manage visitors decides between a
 * link for a new event and a read-only note; the rows can be opened either way.
 */
import { CalendarDays, Plus } from 'lucide-react';
import { Link, useNavigate } from 'react-router';
import type { OfficeEventView } from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import {
  useCanManageVisitors,
  useVisitorsApi,
  useVisitorsPath,
} from '#entry/visitors/kit/visitors-hooks.ts';
import { CountValue } from '#entry/visitors/kit/visitors-parts.tsx';
import {
  EVENT_TYPE_LABELS,
  useVisitorsText,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import { EventStatusChip, EventTimes } from './event-status.tsx';
import './events.css';

export function VisitorEventsPage() {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const canManage = useCanManageVisitors();
  const pathOf = useVisitorsPath();
  const navigate = useNavigate();
  // The API object comes memoized by organization, so it can serve as the dependency: the list is
  // asked for anew when the organization changes, not on every render.
  const events = useResource(() => visitors.events(), [visitors]);
  useNews(events.reload);
  const columns = useEventColumns();
  // Without the right this is `false`, which React renders as nothing.
  const newEvent = canManage && (
    <Link className="vk-btn vk-btn-primary vk-btn-sm" to={pathOf('events/new')}>
      <Plus /> {v('newEvent')}
    </Link>
  );
  return (
    <AdminPageFrame path="visitors/events" lead={v('eventsLead')} actions={newEvent}>
      {!canManage && <p className="app-note">{v('readOnly')}</p>}
      <ResourceView resource={events} keep>
        {(loaded) => (
          <Card flush>
            <DataTable
              label={v('pVisitorEvents')}
              rows={loaded.events}
              columns={columns}
              onRowClick={({ id }) => navigate(pathOf(`events/${encodeURIComponent(id)}`))}
              empty={
                <EmptyState icon={<CalendarDays />} title={v('noEvents')} lead={v('eventsLead')} />
              }
            />
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * A hook, since it reads the texts and the path: it must run at the top of the page on every
 * render, not inside the callback that gets the loaded rows.
 */
function useEventColumns(): TableColumn<OfficeEventView>[] {
  const { v } = useVisitorsText();
  const pathOf = useVisitorsPath();
  return [
    {
      key: 'name',
      label: v('name'),
      className: 'app-td-title',
      // The row is clickable too, so the link stops its press from rising; otherwise one click
      // would navigate twice. The id is encoded to stay a single path segment: "a/b" becomes
      // "a%2Fb".
      render: ({ id, name, eventType }) => (
        <span className="vs-event-name">
          <Link
            to={pathOf(`events/${encodeURIComponent(id)}`)}
            onClick={(press) => press.stopPropagation()}
          >
            <bdi>{name}</bdi>
          </Link>
          <small className="app-note">{visitorsLabel(v, EVENT_TYPE_LABELS, eventType)}</small>
        </span>
      ),
    },
    {
      key: 'status',
      label: v('status'),
      render: ({ status }) => <EventStatusChip status={status} />,
    },
    {
      key: 'date',
      label: v('date'),
      className: 'app-td-muted',
      render: (event) => <EventTimes event={event} />,
    },
    {
      key: 'expected',
      label: v('expected'),
      className: 'app-td-num',
      // A count of 0 reads "0", while a missing one reads as a dash.
      render: (event) => <CountValue value={event.expectedAttendees} />,
    },
    {
      key: 'admitted',
      label: v('admittedCol'),
      className: 'app-td-num',
      render: ({ stats }) => <CountValue value={stats.admitted} />,
    },
  ];
}
