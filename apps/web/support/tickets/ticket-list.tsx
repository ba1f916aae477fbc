/*
 * Shows the support tickets as a filterable table, with one ticket open beside it on demand and a
 * dialog for a new one. The address carries the shared state: the filters, the flag for the
 * new-ticket dialog and the id of the open ticket are read from it, so changing them is a
 * navigation. The filters become a query, the query yields the loaded pages, and the table, the
 * selection and the foot work on those pages. Changing the open ticket or creating one reloads the
 * list.
 */
import { Ticket } from 'lucide-react';
import { useLocation, useNavigate, useParams } from 'react-router';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { MoreButton } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { SupportError, SupportResourceView } from '#support/parts/support-states.tsx';
import { supportAreaPath } from '#support/support-links.ts';
import { useSupportText } from '#support/support-texts.ts';
import { TicketDetail } from './detail/ticket-detail.tsx';
import { BulkChanges, useSelection } from './list/bulk-changes.tsx';
import { NewTicketDialog } from './list/new-ticket-dialog.tsx';
import { useTicketColumns } from './list/ticket-columns.tsx';
import { countFilters, PLAIN_VIEW, ticketQuery } from './list/ticket-query.ts';
import { TicketToolbar } from './list/ticket-toolbar.tsx';
import { type TicketPages, useTicketPages } from './list/use-ticket-pages.ts';
import './tickets.css';

export function TicketList() {
  const { s } = useSupportText();
  const userId = useWorkspace().me.user.id;
  const { create, manage } = useSupportPermissions();
  const [view, setView] = useAddressFilters(PLAIN_VIEW);
  const pages = useTicketPages(ticketQuery(view, userId));
  const selection = useSelection(pages);
  const columns = useTicketColumns();
  // The id comes straight from the address and can be any text, so the detail panel below is
  // rendered only when it is a UUID.
  const drawer = useTicketDrawer();
  const reload = () => pages.resource.reload();

  // With filters set, the list is empty because nothing matches, so no creation is offered.
  // Without filters there are no tickets to show, and those who may create one get a button that
  // sets `new`, which opens the dialog.
  const empty =
    countFilters(view) > 0 ? (
      <EmptyState title={s('ticketsNoMatch')} lead={s('ticketsNoMatchLead')} />
    ) : (
      <EmptyState
        icon={<Ticket />}
        title={s('ticketsEmpty')}
        lead={s('ticketsEmptyLead')}
        action={
          create && (
            <SecondaryButton onClick={() => setView({ new: '1' })}>
              {s('newTicket')}
            </SecondaryButton>
          )
        }
      />
    );
  return (
    <div className="sup-tickets">
      <TicketToolbar view={view} onChange={setView} userId={userId} />
      {manage && <BulkChanges selection={selection} pages={pages} />}
      <SupportResourceView resource={pages.resource}>
        {() => (
          <Card flush>
            <DataTable
              label={s('ticketsTable')}
              columns={columns}
              rows={pages.items}
              currentId={drawer.ticketId}
              onRowClick={({ id }) => drawer.open(id)}
              selected={selection.ids}
              onSelect={manage ? selection.tick : undefined}
              footer={<ListFoot key={pages.key} pages={pages} />}
              empty={empty}
            />
          </Card>
        )}
      </SupportResourceView>
      {isUuid(drawer.ticketId) && (
        <TicketDetail
          key={drawer.ticketId}
          ticketId={drawer.ticketId}
          onClose={drawer.close}
          onOpenTicket={drawer.turnTo}
          onChanged={reload}
        />
      )}
      {create && view.new === '1' && (
        <NewTicketDialog
          userId={userId}
          onClose={() => setView({ new: '' })}
          onCreated={(id) => {
            // The loaded rows were fetched before this ticket existed, so the list has to be asked
            // again.
            reload();
            // This also closes the dialog, because the address it leads to no longer has `new`.
            drawer.turnTo(id);
          }}
        />
      )}
    </div>
  );
}

/**
 * The caller keys this by `pages.key`, so a different key starts it afresh and an error or busy
 * state from the earlier list does not linger. The count is of the rows loaded so far, not of all
 * that match, and the button stays only while there is a next cursor.
 */
function ListFoot({ pages }: { pages: TicketPages }) {
  const { s, language } = useSupportText();
  const { run, busy, error } = useSupportAction();
  return (
    <>
      <span role="status">
        {s('shownCount', { n: formatSupportNumber(pages.items.length, language) })}
      </span>
      <SupportError error={error} />
      {pages.nextCursor && (
        <MoreButton size="sm" disabled={busy} onMore={() => run(pages.more)}>
          {s(busy ? 'loadingMore' : 'loadMore')}
        </MoreButton>
      )}
    </>
  );
}

/** A ticket opened from the list closes by going back; one opened by a link has no list behind it. */
function useTicketDrawer() {
  const { organizationId } = useWorkspace();
  const { ticketId } = useParams();
  const { search, state } = useLocation();
  const navigate = useNavigate();
  const query = new URLSearchParams(search);
  // The filters stay in the address when a ticket opens or closes, but `new` must not, or the
  // dialog would show over the ticket: `status=waiting&new=1` becomes `status=waiting`.
  query.delete('new');
  const to = (id?: string) => ({
    pathname: supportAreaPath(organizationId, id ? `tickets/${encodeURIComponent(id)}` : 'tickets'),
    search: query.toString(),
  });
  return {
    ticketId,
    // Adds a history entry and marks it, which is how `close` knows that one step back is the
    // list.
    open: (id: string) => navigate(to(id), { state: { supportList: true } }),
    // Replaces the entry and hands its state on. Moving from ticket to ticket therefore adds no
    // steps, and a marked entry still closes by a single step back.
    turnTo: (id: string) => navigate(to(id), { replace: true, state }),
    close: () => (state?.supportList ? navigate(-1) : navigate(to(), { replace: true })),
  };
}
