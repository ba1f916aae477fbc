/*
 * Shows the bookings list with its filters, the panel of the open booking and the dialog for a new
 * one. Pages come from the service by filter query and are then narrowed in the browser to the
 * chosen view. The open booking is kept in the address, so a link can lead straight to it. A
 * change in the panel or dialog reloads both the list and the overview above it.
 */
import { CalendarClock, Check, Copy } from 'lucide-react';
import { useSearchParams } from 'react-router';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { NewBookingDialog } from '#business/bookings/new-booking-dialog.tsx';
import { BookingDetailPanel } from '#business/bookings/panel/booking-detail-panel.tsx';
import { useCopied } from '#business/bookings/parts/link-row.tsx';
import type { SectionProps } from '#business/bookings/parts/section-props.ts';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { useNarrowedPages } from '#core/async/use-narrowed-pages.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { BookingTable } from './booking-table.tsx';
import { type ListFilters, ListToolbar, useListFilters } from './list-filters.tsx';
import { isInView, type NextDay, nextDayAfter } from './list-rules.ts';
import './bookings-list.css';

/**
 * Both the limit sent and the test for a further page: a response with fewer items is taken as the
 * last one.
 */
const PAGE_SIZE = 100;

const EMPTY_TITLES = {
  upcoming: 'noBookings',
  pending: 'noPending',
  past: 'noPast',
  cancelled: 'noCancelled',
} as const;

export function BookingsList({ overview, onChanged, creating, onCreating }: SectionProps) {
  const { b } = useBookingsText();
  const api = useBookingsApi();
  const filters = useListFilters(overview);
  const today = todayIso();
  // The cursor is passed in per page, while the api and the filter query are the dependencies that
  // decide which list is being paged.
  const all = useCursorPages(
    (cursor) => fetchPage(api, filters.query, cursor),
    [api, filters.query],
  );
  useNewsOfPages(all);
  // Narrowing works on pages already fetched, so a page can add fewer rows than it brought, or
  // none. That is why the button to load more also stands below an empty list.
  const list = useNarrowedPages(all, (booking) => isInView(booking, filters.view, today));
  const { openId, open, close } = useOpenBooking();

  // The list and the area's overview are loaded separately, so a change has to refresh both or
  // they would disagree.
  function reload() {
    all.resource.reload();
    onChanged();
  }

  // The new booking is opened by its id through the address, so its panel appears even if the
  // current filters or view keep it out of the list.
  function showCreated({ id }: Booking) {
    reload();
    open(id);
  }

  // The panel depends on the address and not on the rows shown. Its key is the booking's id, so
  // choosing another booking mounts a new panel and no state carries over from the last one.
  return (
    <div className="bk-stack">
      <ListToolbar overview={overview} filters={filters} />
      <ResourceView resource={list.resource} keep>
        {() => (
          <Card flush>
            {list.items.length === 0 ? (
              <NoBookings overview={overview} filters={filters} />
            ) : (
              <BookingTable
                overview={overview}
                bookings={list.items}
                openId={openId}
                onOpen={open}
              />
            )}
            <LoadMore pager={list} label={b('loadMore')} />
          </Card>
        )}
      </ResourceView>
      {openId && (
        <BookingDetailPanel
          key={openId}
          id={openId}
          overview={overview}
          onClose={close}
          onChanged={reload}
        />
      )}
      {creating && (
        <NewBookingDialog
          overview={overview}
          onClose={() => onCreating(false)}
          onCreated={showCreated}
        />
      )}
    </div>
  );
}

/**
 * Pages by day instead of by offset. The next request starts again from a day that may already be
 * partly shown, and the cursor remembers the ids to skip. If 100 items arrive and 3 of them are
 * known, 97 are returned.
 */
async function fetchPage(
  api: ReturnType<typeof useBookingsApi>,
  query: ListFilters['query'],
  cursor?: string,
) {
  // The cursor is this function's own JSON from the page before; the first page has none.
  const next: NextDay | undefined = cursor && JSON.parse(cursor);
  // The known ids are split off so that they serve only the filter below and are not sent to the
  // service with the days.
  const { known = [], ...days } = next ?? {};
  // The days come after the query in the spread, so on later pages they replace the query's own
  // values of the same name.
  const { items } = await api.list({ ...query, ...days, limit: PAGE_SIZE });
  // Counts the items before known ones are removed. Counting the 97 that remain would look like a
  // short page and end the list too early.
  const follows = items.length === PAGE_SIZE ? nextDayAfter(items, next) : null;
  return {
    items: items.filter(({ id }) => !known.includes(id)),
    nextCursor: follows && JSON.stringify(follows),
  };
}

function useOpenBooking() {
  const [address, setAddress] = useSearchParams();
  // Anything but a UUID is treated as no open booking, so a mistyped address shows the plain list
  // instead of a panel that cannot load.
  const named = address.get('booking') ?? '';
  // The other search parameters are kept, so opening or closing a booking does not disturb them.
  const others = [...address].filter(([name]) => name !== 'booking');
  return {
    openId: isUuid(named) ? named : null,
    // Opening adds a history entry, so Back closes the panel; closing replaces the entry instead
    // of adding another.
    open: (id: string) => setAddress([...others, ['booking', id]]),
    close: () => setAddress(others, { replace: true }),
  };
}

/**
 * Picks the message for an empty list. The unfiltered upcoming view is treated as a starting point
 * and may point to the next step, such as setting up types or copying the public link. Other views
 * and filtered lists only state that nothing was found.
 */
function NoBookings({ overview, filters }: { overview: BookingsOverview; filters: ListFilters }) {
  const { b } = useBookingsText();
  const { copied, copy } = useCopied();
  const { go } = useWorkspace();
  const isFirstView = !filters.isFiltered && filters.view === 'upcoming';
  // The public page offers nothing until a type is published.
  if (isFirstView && !overview.types.some(({ status }) => status === 'published')) {
    // Only a manager is offered the way to the types. Other members get an explanation when there
    // are no types at all, and just the title when types exist but none is published.
    const { manage } = overview.can;
    const isFirst = overview.types.length === 0;
    const leadOfManager = isFirst ? 'noTypesLead' : 'noPublishedTypesLead';
    return (
      <EmptyState
        icon={<CalendarClock />}
        title={b(isFirst ? 'noTypes' : 'noPublishedTypes')}
        lead={manage ? b(leadOfManager) : isFirst && b('noTypesLeadMember')}
        action={
          manage && (
            <SecondaryButton onClick={() => go('bookings/types')}>{b('tabTypes')}</SecondaryButton>
          )
        }
      />
    );
  }
  // Offered only while the public page is turned on. At this point at least one type is published,
  // since the case without one has already returned.
  const action = isFirstView && overview.settings.pageEnabled && (
    <SecondaryButton
      icon={copied ? <Check /> : <Copy />}
      onClick={() => copy(overview.publicPageUrl)}
    >
      {b(copied ? 'linkCopied' : 'copyBookingLink')}
    </SecondaryButton>
  );
  // An active filter takes precedence over the view's own title: the list may be empty only
  // because of the filter.
  return (
    <EmptyState
      icon={<CalendarClock />}
      title={b(filters.isFiltered ? 'noBookingsMatch' : EMPTY_TITLES[filters.view])}
      lead={isFirstView && b('noBookingsLead')}
      action={action}
    />
  );
}
