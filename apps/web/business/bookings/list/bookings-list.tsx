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
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { BookingTable } from './booking-table.tsx';
import { type ListFilters, ListToolbar, useListFilters } from './list-filters.tsx';
import { isInView } from './list-rules.ts';
import './bookings-list.css';

const EMPTY_TITLES = {
  upcoming: 'noBookings',
  pending: 'noPending',
  past: 'noPast',
  cancelled: 'noCancelled',
} as const;

export function BookingsList({ overview, onChanged, creating, onCreating }: SectionProps) {
  const api = useBookingsApi();
  const filters = useListFilters(overview);
  const list = useResource(() => api.list(filters.query), [api, filters.query]);
  const { openId, open, close } = useOpenBooking();
  useNews(list.reload);

  function reload() {
    list.reload();
    onChanged();
  }

  function showCreated({ id }: Booking) {
    reload();
    open(id);
  }

  return (
    <div className="bk-stack">
      <ListToolbar overview={overview} filters={filters} />
      <ResourceView resource={list} keep>
        {({ items }) => {
          const today = todayIso();
          const shown = items.filter((booking) => isInView(booking, filters.view, today));
          return (
            <Card flush>
              {shown.length === 0 ? (
                <NoBookings overview={overview} filters={filters} />
              ) : (
                <BookingTable overview={overview} bookings={shown} openId={openId} onOpen={open} />
              )}
            </Card>
          );
        }}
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

function useOpenBooking() {
  const [address, setAddress] = useSearchParams();
  const named = address.get('booking') ?? '';
  const others = [...address].filter(([name]) => name !== 'booking');
  return {
    openId: isUuid(named) ? named : null,
    open: (id: string) => setAddress([...others, ['booking', id]]),
    close: () => setAddress(others, { replace: true }),
  };
}

function NoBookings({ overview, filters }: { overview: BookingsOverview; filters: ListFilters }) {
  const { b } = useBookingsText();
  const { copied, copy } = useCopied();
  const { go } = useWorkspace();
  const isFirstView = !filters.isFiltered && filters.view === 'upcoming';
  // The public page offers nothing until a type is published.
  if (isFirstView && !overview.types.some(({ status }) => status === 'published')) {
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
  const action = isFirstView && overview.settings.pageEnabled && (
    <SecondaryButton
      icon={copied ? <Check /> : <Copy />}
      onClick={() => copy(overview.publicPageUrl)}
    >
      {b(copied ? 'linkCopied' : 'copyBookingLink')}
    </SecondaryButton>
  );
  return (
    <EmptyState
      icon={<CalendarClock />}
      title={b(filters.isFiltered ? 'noBookingsMatch' : EMPTY_TITLES[filters.view])}
      lead={isFirstView && b('noBookingsLead')}
      action={action}
    />
  );
}
