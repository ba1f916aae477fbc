/*
 * Draws the small read-only marks of a booking: its status, a colour, its host with warnings, and
 * its location. Each mark is worked out from its props on every render and keeps no state. Text
 * keys are partly built from the values themselves, so the values and the texts have to match.
 */
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking, BookingStatus } from '#contracts/bookings/bookings.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { BOOKING_STATUS_TONES } from '#rules/bookings/booking-rules.ts';
import { needsOtherHost } from './host-rules.ts';
import './booking-parts.css';

/**
 * A new status needs a tone in BOOKING_STATUS_TONES and a text whose key is `status_` and its
 * name.
 */
export function BookingStatusChip({ status }: { status: BookingStatus }) {
  const { b } = useBookingsText();
  return (
    <Chip dot tone={BOOKING_STATUS_TONES[status]}>
      {b(`status_${status}`)}
    </Chip>
  );
}

/**
 * Null becomes undefined, so no custom property is set and the stylesheet decides the colour.
 */
export function Swatch({ color }: { color: string | null }) {
  return <i className="bk-swatch" style={{ '--swatch': color ?? undefined }} />;
}

/**
 * The two warnings are independent and can both appear; the first is limited to people who can
 * manage bookings by needsOtherHost.
 */
export function BookingHostName(props: { booking: Booking; overview: BookingsOverview }) {
  const { b } = useBookingsText();
  const { booking, overview } = props;
  return (
    <span className="bk-row">
      <bdi>{booking.host.name}</bdi>
      {needsOtherHost(booking, overview) && <Chip tone="warning">{b('needsOtherHost')}</Chip>}
      {booking.hostIsAway && <Chip tone="warning">{b('hostIsAway')}</Chip>}
    </span>
  );
}

export function BookingLocationLabel({ booking, brief }: { booking: Booking; brief?: boolean }) {
  const { b } = useBookingsText();
  const { locationKind, locationText, meetingState } = booking;
  if (locationKind === 'in_person' || locationKind === 'custom')
    return <bdi>{locationText || '—'}</bdi>;
  // The meeting state is dropped for other location kinds and in the brief form. States other than
  // 'failed' and 'pending' add no chip.
  const state = locationKind === 'velkari_meeting' && !brief ? meetingState : null;
  return (
    <span className="bk-row">
      {b(`loc_${locationKind}`)}
      {locationKind === 'phone' && locationText && <bdi>{locationText}</bdi>}
      {state === 'failed' && <Chip tone="danger">{b('meeting_failed')}</Chip>}
      {state === 'pending' && <Chip>{b('meeting_pending')}</Chip>}
    </span>
  );
}
