import { History } from 'lucide-react';
import { useState } from 'react';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { NewestOnly } from '#core/kit/lists/newest-only.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { visitPurposeLabel } from '#entry/visitors/guest-texts.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { CountValue, MinutesValue, nameOrDash } from '#entry/visitors/kit/visitors-parts.tsx';
import { VISIT_STATUS_TONES } from '#entry/visitors/visit-status-tones.ts';
import {
  useVisitorsText,
  VISIT_KIND_LABELS,
  VISIT_STATUS_LABELS,
  type VisitorsTextKey,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import './visitors-admin.css';

const HISTORY_STATUS_FILTERS = ['requested', 'active', 'ended', 'denied', 'revoked'];
const MOST_VISITS = 500;

export function VisitorHistoryPage() {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const [status, setStatus] = useState('');
  const [eventId, setEventId] = useState('');
  const events = useResource(() => visitors.events(), [visitors]).data?.events ?? [];
  const history = useResource(
    () =>
      visitors.visits({
        status: status || undefined,
        eventId: eventId || undefined,
        limit: MOST_VISITS,
      }),
    [visitors, status, eventId],
  );
  const columns = useHistoryColumns();
  return (
    <AdminPageFrame path="visitors/history" lead={v('historyLead')}>
      <Toolbar>
        <Select
          size="sm"
          label={v('status')}
          placeholder={v('allStatuses')}
          value={status}
          onChange={setStatus}
          options={HISTORY_STATUS_FILTERS.map((value) => ({
            value,
            label: visitorsLabel(v, VISIT_STATUS_LABELS, value),
          }))}
        />
        <Select
          size="sm"
          label={v('event')}
          placeholder={v('allEventsFilter')}
          value={eventId}
          onChange={setEventId}
          options={events.map(({ id, name }) => ({ value: id, label: name }))}
        />
      </Toolbar>
      <ResourceView resource={history} keep>
        {({ visits }) => (
          <Card flush className="vs-history" tabIndex={0} aria-label={v('historyLead')}>
            <DataTable
              label={v('pVisitorHistory')}
              rows={visits}
              columns={columns}
              empty={<EmptyState icon={<History />} title={v('noVisits')} />}
            />
            <NewestOnly count={visits.length} most={MOST_VISITS} />
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function useHistoryColumns(): TableColumn<VisitRecord>[] {
  const { v } = useVisitorsText();
  const { dateTime } = useVisitorsFormat();
  const column = (
    key: VisitorsTextKey,
    render: TableColumn<VisitRecord>['render'],
    className?: string,
  ) => ({ key, label: v(key), render, className });
  return [
    column('name', ({ name }) => nameOrDash(name), 'app-td-title'),
    column('entered', ({ admittedAt }) => dateTime(admittedAt), 'app-td-muted'),
    column('leftAt', ({ endedAt }) => dateTime(endedAt), 'app-td-muted'),
    column(
      'duration',
      ({ durationMinutes: minutes }) =>
        minutes === null ? v('none') : <MinutesValue value={minutes} />,
      'app-td-num',
    ),
    column(
      'email',
      ({ email }) => (email ? <bdi dir="ltr">{email}</bdi> : v('none')),
      'app-td-muted',
    ),
    column('company', ({ company }) => nameOrDash(company)),
    column('purpose', ({ purpose }) => visitPurposeLabel(v, purpose)),
    column('kind', ({ kind }) => visitorsLabel(v, VISIT_KIND_LABELS, kind)),
    column('host', ({ hostName }) => nameOrDash(hostName)),
    column('event', ({ eventName }) => nameOrDash(eventName)),
    column('files', (visit) => <CountValue value={visit.filesExchanged} />, 'app-td-num'),
    column('meetings', (visit) => <CountValue value={visit.meetingsJoined} />, 'app-td-num'),
    column('signEnvelopes', (visit) => <CountValue value={visit.signEnvelopes} />, 'app-td-num'),
    column('status', ({ status }) => (
      <Chip dot tone={VISIT_STATUS_TONES[status]}>
        {visitorsLabel(v, VISIT_STATUS_LABELS, status)}
      </Chip>
    )),
  ];
}
