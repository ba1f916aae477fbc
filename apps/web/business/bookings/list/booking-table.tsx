/*
 * Draws the bookings as a table split into days. The list is cut into runs of one day, each with a
 * heading row and its own table body, and the heading says yesterday, today or tomorrow where it
 * can. A row opens its booking by click or by Enter. Which booking is open is decided by the
 * caller, and the table only marks it.
 */
import type { KeyboardEvent } from 'react';
import { formatBookingTimes } from '#business/bookings/booking-formats.ts';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import {
  BookingHostName,
  BookingLocationLabel,
  BookingStatusChip,
  Swatch,
} from '#business/bookings/parts/booking-marks.tsx';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { daysBetween, todayIso } from '#contracts/calendar-days.ts';
import { hasVisitor } from '#rules/bookings/booking-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { runsByDay } from './list-rules.ts';
import '#core/kit/lists/data-table.css';

/**
 * The position matters: it is the distance from today plus one, so yesterday (-1) is 0, today is 1
 * and tomorrow is 2.
 */
const NEAR_DAYS = ['yesterday', 'today', 'tomorrow'] as const;

interface BookingTableProps {
  overview: BookingsOverview;
  bookings: readonly Booking[];
  openId: string | null;
  onOpen(id: string): void;
}

export function BookingTable({ overview, bookings, openId, onOpen }: BookingTableProps) {
  const { b } = useBookingsText();
  // The order must match the cells in BookingRow. The labels also serve as React keys and pick out
  // the location column, so the six must differ from one another in every language.
  const columns = [
    b('when'),
    b('visitor'),
    b('titleColumn'),
    b('host'),
    b('location'),
    b('status'),
  ];
  // A run is keyed by its first booking instead of its day, so two runs of the same day would
  // still have different keys. The heading spans as many columns as there are labels.
  return (
    <div className="app-table-wrap">
      <table className="app-table bk-table" aria-label={b('tabBookings')}>
        <thead>
          <tr>
            {columns.map((label) => (
              <th
                key={label}
                scope="col"
                className={label === b('location') ? 'bk-place' : undefined}
              >
                {label}
              </th>
            ))}
          </tr>
        </thead>
        {runsByDay(bookings).map((run) => (
          <tbody key={run.bookings[0]?.id}>
            <tr className="bk-day">
              <th scope="rowgroup" colSpan={columns.length}>
                <DayName day={run.day} />
              </th>
            </tr>
            {run.bookings.map((row) => (
              <BookingRow
                key={row.id}
                row={row}
                overview={overview}
                active={row.id === openId}
                onOpen={() => onOpen(row.id)}
              />
            ))}
          </tbody>
        ))}
      </table>
    </div>
  );
}

function DayName({ day }: { day: string }) {
  const { b, language } = useBookingsText();
  const today = todayIso();
  // Days further away fall outside the list: two days ahead gives index 3 and two days back gives
  // -1, both undefined, so the full date is used.
  const near = NEAR_DAYS[daysBetween(today, day) + 1];
  if (near) return b(near);
  // The year is left out when it is the current one. On 2026-01-06 a booking on 2026-03-02 shows
  // no year, while one on 2025-12-30 does.
  const year = day.slice(0, 4) === today.slice(0, 4) ? undefined : 'numeric';
  return formatWorkDate(day, language, { weekday: 'long', day: 'numeric', month: 'long', year });
}

interface BookingRowProps {
  row: Booking;
  overview: BookingsOverview;
  active: boolean;
  onOpen(): void;
}

function BookingRow({ row, overview, active, onOpen }: BookingRowProps) {
  const { b, word, language } = useBookingsText();
  // An appointment has no type to name. For a booking the type's name is used, or the general word
  // if the record carries none. The row shows it only if it differs from the title, so a booking
  // titled "Intro" of the type "Intro" does not say it twice.
  const kind =
    row.kind === 'appointment' ? b('kindAppointment') : (row.typeName ?? b('kindBooking'));
  // Parts of the row's spoken label; a missing guest name or title is filtered out before joining,
  // so no empty separators remain.
  const name = [formatBookingTimes(row, language), row.guest?.name, row.title];

  function onKeyDown(event: KeyboardEvent) {
    // Key presses bubble up from elements inside the row, so only Enter on the focused row itself
    // opens the booking.
    if (event.key !== 'Enter' || event.target !== event.currentTarget) return;
    event.preventDefault(); // or the same key presses the panel's first button
    onOpen();
  }

  // A table row takes no focus by itself, so tabIndex makes it reachable by keyboard. An inactive
  // row passes undefined to drop the aria-current mark altogether.
  return (
    <tr
      data-clickable
      tabIndex={0}
      aria-label={name.filter(Boolean).join(' · ')}
      aria-current={active || undefined}
      onClick={onOpen}
      onKeyDown={onKeyDown}
    >
      <td className="app-td-title">
        <span className="bk-when">
          <Swatch color={row.color} />
          {formatBookingTimes(row, language)}
        </span>
      </td>
      <td data-label={b('visitor')}>
        <Visitor booking={row} />
      </td>
      <td data-label={b('titleColumn')}>
        <div>
          <bdi>{row.title}</bdi>
          <small className="app-note">
            {kind !== row.title && `${isolateText(kind)} · `}
            {word('source_', row.source)}
          </small>
        </div>
      </td>
      <td data-label={b('host')}>
        <BookingHostName booking={row} overview={overview} />
      </td>
      <td className="bk-place" data-label={b('location')}>
        <BookingLocationLabel booking={row} />
      </td>
      <td data-label={b('status')}>
        <BookingStatusChip status={row.status} />
      </td>
    </tr>
  );
}

function Visitor({ booking }: { booking: Booking }) {
  const { b } = useBookingsText();
  const { guest } = booking;
  // Has to come before the guest check: a booking without a visitor has no guest either, and would
  // otherwise be described as having a hidden one.
  if (!hasVisitor(booking)) return '—';
  // There is a visitor, but the record came without the details, so the cell says so instead of
  // showing a dash.
  if (!guest) return b('visitorHiddenShort');
  return (
    <div>
      <bdi>{guest.name || '—'}</bdi>
      <small className="app-note">
        <bdi className="bk-email" title={guest.email}>
          {guest.email}
        </bdi>
      </small>
    </div>
  );
}
