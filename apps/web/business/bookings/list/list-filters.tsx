/*
 * Holds the choices that narrow a list of bookings and turns them into a query. All choices sit in
 * one state object; the toolbar's controls write back to it through choose, and the query is
 * derived from it again on render. The search text takes a detour: the input shows it at once,
 * while the query and isFiltered see it only after the debounce.
 */
import { useMemo, useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { hostOptions, typeOptions } from '#business/bookings/parts/booking-fields.tsx';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { BOOKING_VIEWS, type BookingView, listQueryForView } from './list-rules.ts';

interface Choices {
  view: BookingView;
  typeId: string;
  scope: 'mine' | 'all';
  hostUserId: string;
  search: string;
}

export function useListFilters({ can }: BookingsOverview) {
  // The permission sets the scope the list opens with, and only on the first render.
  const [choices, setChoices] = useState<Choices>({
    view: 'upcoming',
    typeId: '',
    scope: can.manage ? 'all' : 'mine',
    hostUserId: '',
    search: '',
  });
  const { view, typeId, scope, hostUserId } = choices;
  // Trimming comes after the debounce, so the input keeps a space typed between two words while
  // the query ignores those at the ends.
  const q = useDebouncedValue(choices.search).trim();
  const today = todayIso();
  // The permission counts here as well as the chosen scope: without it neither scope nor
  // hostUserId gets into the query.
  const isAll = can.manage && scope === 'all';
  // The memo hands out the same object until a part of it changes. On the 10th, 'upcoming' asks
  // from the 10th and 'past' asks up to the 9th.
  const query = useMemo(
    () => ({
      ...listQueryForView(view, today),
      typeId,
      q,
      ...(isAll && { scope: 'all' as const, hostUserId }),
    }),
    [view, today, typeId, q, isAll, hostUserId],
  );
  return {
    ...choices,
    query,
    isFiltered: Boolean(typeId || q || hostUserId),
    // Merging into the latest state lets a control name only its own field, and two calls in a row
    // both take effect.
    choose: (more: Partial<Choices>) => setChoices((before) => ({ ...before, ...more })),
  };
}

export type ListFilters = ReturnType<typeof useListFilters>;

/**
 * Going to scope 'mine' also empties hostUserId: the host select vanishes then, and an id left
 * behind would keep isFiltered true with no control to clear it.
 */
export function ListToolbar({
  overview,
  filters,
}: {
  overview: BookingsOverview;
  filters: ListFilters;
}) {
  const { b } = useBookingsText();
  const { choose } = filters;
  const { can, types, members } = overview;
  return (
    <Toolbar className="bk-toolbar">
      <SegmentedControl
        label={b('view')}
        items={BOOKING_VIEWS.map((value) => ({ value, label: b(`view_${value}`) }))}
        value={filters.view}
        onChange={(view) => choose({ view })}
      />
      <SearchInput
        label={b('searchBookings')}
        placeholder={b('searchBookings')}
        value={filters.search}
        onChange={(search) => choose({ search: search.slice(0, 120) })}
      />
      {types.length > 0 && (
        <Select
          label={b('bookingType')}
          placeholder={b('anyType')}
          options={typeOptions(types)}
          value={filters.typeId}
          onChange={(typeId) => choose({ typeId })}
        />
      )}
      {can.manage && (
        <SegmentedControl
          label={b('scope')}
          items={[
            { value: 'mine', label: b('scopeMine') },
            { value: 'all', label: b('scopeAll') },
          ]}
          value={filters.scope}
          onChange={(scope) => choose({ scope, ...(scope === 'mine' && { hostUserId: '' }) })}
        />
      )}
      {can.manage && filters.scope === 'all' && members.length > 0 && (
        <Select
          label={b('host')}
          placeholder={b('anyHostFilter')}
          options={hostOptions(members)}
          value={filters.hostUserId}
          onChange={(hostUserId) => choose({ hostUserId })}
        />
      )}
    </Toolbar>
  );
}
