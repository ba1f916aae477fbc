/*
 * Builds the pages for active and for waiting visitors from one component that is told which visit
 * status to show. The status picks the path, texts and icon, filters the request, and decides what
 * the time column means. One action runner serves the whole table: the row buttons send their
 * requests through it, and its error and notice appear above the list. News, the refresh button
 * and the runner share the queue's reload function.
 */
import { Hourglass, RotateCw, Users } from 'lucide-react';
import { Link } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { visitPurposeLabel } from '#entry/visitors/guest-texts.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsApi, useVisitorsPath } from '#entry/visitors/kit/visitors-hooks.ts';
import { FlashMessage, nameOrDash } from '#entry/visitors/kit/visitors-parts.tsx';
import {
  useVisitorsText,
  VISIT_KIND_LABELS,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import { mayActOnVisits } from '#rules/visitors/who-admits-visitors.ts';
import './visitors-admin.css';

/**
 * The keys are the status values sent to the API, not just names for the pages. A further key
 * would widen QueueStatus, but the columns and row buttons treat whatever is not 'active' as a
 * request, so they would need a branch of their own. The const assertion keeps the text keys as
 * literals.
 */
const QUEUES = {
  active: {
    path: 'visitors/active',
    lead: 'activeLead',
    label: 'activeNow',
    empty: 'noActive',
    Icon: Users,
  },
  requested: {
    path: 'visitors/waiting',
    lead: 'waitingLead',
    label: 'waitingNow',
    empty: 'noWaiting',
    Icon: Hourglass,
  },
} as const;

type QueueStatus = keyof typeof QUEUES;

export const ActiveVisitorsPage = () => <VisitorQueuePage status="active" />;
export const WaitingVisitorsPage = () => <VisitorQueuePage status="requested" />;

function VisitorQueuePage({ status }: { status: QueueStatus }) {
  const { v } = useVisitorsText();
  const { permissions } = useWorkspace().membership;
  const visitors = useVisitorsApi();
  // The status is a dependency because the request uses it; without it, a change of status could
  // leave the other queue's visits on show.
  const queue = useResource(() => visitors.visits({ status }), [visitors, status]);
  useNews(queue.reload);
  // The runner gets the reload function so that the table can catch up after a visit has been
  // ended or decided.
  const action = useAction({ reload: queue.reload });
  const columns = useQueueColumns(status);
  const { path, lead, label, empty, Icon } = QUEUES[status];

  const refresh = (
    <SecondaryButton size="sm" icon={<RotateCw />} onClick={queue.reload}>
      {v('refresh')}
    </SecondaryButton>
  );
  // The table receives this function only if mayActOnVisits accepts the member's permissions;
  // others see the same rows without buttons.
  const rowActions = (visit: VisitRecord) => <QueueActions visit={visit} action={action} />;
  return (
    <AdminPageFrame path={path} lead={v(lead)} actions={refresh}>
      <InlineError error={action.error} />
      <FlashMessage message={action.notice} />
      <ResourceView resource={queue} keep>
        {({ visits }) => (
          <Card flush>
            <DataTable
              label={v(label)}
              rows={visits}
              columns={columns}
              rowActions={mayActOnVisits(permissions) ? rowActions : undefined}
              empty={<EmptyState icon={<Icon />} title={v(empty)} />}
            />
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function QueueActions({
  visit: { id, status },
  action,
}: {
  visit: VisitRecord;
  action: ActionRunner;
}) {
  const { v } = useVisitorsText();
  const guests = productApi.guests(useWorkspace().organizationId);
  // Builds the props that the row buttons share. The visit's id is the busy key, so while one
  // request runs, both Approve and Decline of that visit are disabled and the other rows are not.
  // The request is passed as a function, so nothing is sent before the click.
  const button = (send: () => Promise<unknown>, notice: string) => ({
    size: 'sm' as const,
    disabled: action.busyKey === id,
    onClick: () => action.run(send, { key: id, notice }),
  });
  // Goes by the status of the visit itself, not by the page's queue. An active visit can only be
  // ended here; one with any other status gets the pair of decision buttons, which differ in the
  // boolean sent to decide.
  if (status === 'active') {
    return (
      <SecondaryButton {...button(() => guests.endVisit(id), v('endedNote'))}>
        {v('endVisit')}
      </SecondaryButton>
    );
  }
  return (
    <>
      <PrimaryButton {...button(() => guests.decide(id, true), v('approvedNote'))}>
        {v('approve')}
      </PrimaryButton>
      <SecondaryButton {...button(() => guests.decide(id, false), v('declinedNote'))}>
        {v('decline')}
      </SecondaryButton>
    </>
  );
}

/**
 * Both queues have the same columns; only the label and the source of the time differ.
 */
function useQueueColumns(status: QueueStatus): TableColumn<VisitRecord>[] {
  const { v } = useVisitorsText();
  const { dateTime } = useVisitorsFormat();
  const path = useVisitorsPath();
  const isInside = status === 'active';
  return [
    {
      key: 'visitor',
      label: v('visitor'),
      className: 'app-td-title',
      render: (visit) => <Visitor {...visit} />,
    },
    { key: 'purpose', label: v('purpose'), render: ({ purpose }) => visitPurposeLabel(v, purpose) },
    {
      key: 'kind',
      label: v('kind'),
      render: ({ kind }) => (
        <Chip tone={kind === 'meeting' ? 'muted' : 'info'}>
          {visitorsLabel(v, VISIT_KIND_LABELS, kind)}
        </Chip>
      ),
    },
    {
      key: 'event',
      label: v('event'),
      className: 'vs-event-cell',
      // The link needs both the id and the name. If either is missing, the cell shows the 'none'
      // text instead of a link without words.
      render: ({ eventId, eventName }) =>
        eventId && eventName ? (
          <Link to={path(encoded`events/${eventId}`)}>
            <bdi>{eventName}</bdi>
          </Link>
        ) : (
          v('none')
        ),
    },
    {
      key: 'since',
      label: v(isInside ? 'admitted' : 'requested'),
      className: 'app-td-muted',
      // A request without its own time falls back to the creation time: with requestedAt null and
      // createdAt at 09:00, the cell shows 09:00. The admission time has no such fallback. The
      // chip for a closed page can appear in either queue.
      render: (visit) => (
        <>
          {dateTime(isInside ? visit.admittedAt : (visit.requestedAt ?? visit.createdAt))}{' '}
          {visit.hasClosedPage && <Chip tone="muted">{v('hasClosedPage')}</Chip>}
        </>
      ),
    },
    { key: 'host', label: v('host'), render: ({ hostName }) => nameOrDash(hostName) },
  ];
}

function Visitor({ name, company, email }: VisitRecord) {
  // The dot stands only between two present values, so a visitor with just an email gets no stray
  // separator. With neither value, no fragment is built and meta stays empty.
  const meta = (company || email) && (
    <>
      {company && <bdi>{company}</bdi>}
      {company && email && ' · '}
      {email && <bdi dir="ltr">{email}</bdi>}
    </>
  );
  return <Person size="sm" name={name} meta={meta} />;
}
