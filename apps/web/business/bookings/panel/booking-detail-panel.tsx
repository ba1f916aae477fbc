/*
 * Shows one booking in a side panel and lets it be worked on. The booking is loaded by its id
 * through useBookingPanel, and PanelBody then decides by permission, location and visitor data
 * which sections appear. Summary, facts and visitor only display; actions, meeting and customer
 * also send changes through the one panel object, so a running change in any of them disables the
 * sending buttons of the others. Lists of facts drop rows whose value is falsy, which is why a row
 * may be written as a condition followed by its value.
 */
import {
  formatBookingDateTime,
  formatBookingDay,
  formatBookingTimes,
} from '#business/bookings/booking-formats.ts';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingPermissions } from '#business/bookings/bookings-api.ts';
import {
  BookingHostName,
  BookingLocationLabel,
  BookingStatusChip,
} from '#business/bookings/parts/booking-marks.tsx';
import { dialLink } from '#business/customers/customer-rules.ts';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { PanelHead, PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hasVisitor } from '#rules/bookings/booking-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { CustomerSection } from './customer-section.tsx';
import { PanelActions } from './panel-actions.tsx';
import { type PanelPartProps, useBookingPanel } from './use-booking-panel.ts';
import './booking-panel.css';

interface BookingDetailPanelProps {
  id: string;
  overview: BookingsOverview;
  onClose(): void;
  /**
   * Handed on to useBookingPanel; nothing in this component calls it directly.
   */
  onChanged(): void;
}

/** Give it the id as its key: its state belongs to one booking. */
export function BookingDetailPanel({ id, overview, onClose, onChanged }: BookingDetailPanelProps) {
  const { b } = useBookingsText();
  const panel = useBookingPanel(id, onChanged);
  const { booking, loaded } = panel;
  // Drawn before the booking is there too: until then it reads as a plain booking with an empty
  // reference.
  const crumb = (
    <>
      {b(booking?.kind === 'appointment' ? 'kindAppointment' : 'kindBooking')}{' '}
      <b dir="ltr">{booking?.reference}</b>
    </>
  );
  // A booking at hand wins over the load state, so the body stays as long as the hook supplies
  // one. Without it there is either the loading line or an error, and if loading ended with
  // neither booking nor error, the text says that the booking is gone.
  return (
    <SidePanel size="md" label={b('kindBooking')} onClose={onClose}>
      <PanelHead crumb={crumb} closeLabel={b('close')} onClose={onClose} />
      {booking ? (
        <PanelBody booking={booking} overview={overview} panel={panel} />
      ) : (
        <PanelSection>
          {loaded.state === 'loading' ? (
            <LoadingLine />
          ) : (
            <InlineError error={loaded.error ?? { message: b('bookingGone') }} />
          )}
        </PanelSection>
      )}
    </SidePanel>
  );
}

/**
 * The sections have separate conditions. A booking that has a visitor whose data is withheld still
 * gets its visitor section, with a note, but no customer section, since that one needs the guest
 * itself as well as the crm permission.
 */
function PanelBody(props: PanelPartProps) {
  const { crm } = useBookingPermissions();
  const { booking, overview } = props;
  return (
    <>
      <Summary booking={booking} />
      {overview.can.update && <PanelActions {...props} />}
      <Facts booking={booking} overview={overview} />
      {hasVisitor(booking) && <VisitorSection booking={booking} />}
      {booking.locationKind === 'velkari_meeting' && <MeetingSection {...props} />}
      {crm && booking.guest && <CustomerSection {...props} />}
    </>
  );
}

/**
 * Title and cancel reason are free text that may run in the other direction. The title is isolated
 * by its element and the reason by isolateText, as it is joined into a string with the dash;
 * otherwise it could reorder what stands around it. A cancelled booking that doesn't say by whom
 * counts as cancelled by 'system'.
 */
function Summary({ booking }: { booking: Booking }) {
  const { word, language } = useBookingsText();
  return (
    <PanelSection>
      <div>
        <BookingStatusChip status={booking.status} />
      </div>
      <h2>
        <bdi>{booking.title}</bdi>
      </h2>
      <p>
        {formatBookingDay(booking.startsAt, language)} {formatBookingTimes(booking, language)}
      </p>
      {booking.status === 'cancelled' && (
        <p className="app-note">
          {word('cancelledBy_', booking.cancelledBy ?? 'system')}
          {booking.cancelReason && ` — ${isolateText(booking.cancelReason)}`}
        </p>
      )}
    </PanelSection>
  );
}

function Facts({ booking, overview }: Pick<PanelPartProps, 'booking' | 'overview'>) {
  const { b, word, language } = useBookingsText();
  const { typeName, rescheduleCount } = booking;
  // Host and location are elements and thus truthy even if they render nothing, so their rows
  // stay. The others can fall away: a rescheduleCount of 0 gives false and no row, while 2 gives
  // the text with n = 2.
  const facts = [
    { label: b('bookingType'), value: typeName && <bdi>{typeName}</bdi> },
    { label: b('host'), value: <BookingHostName booking={booking} overview={overview} /> },
    { label: b('location'), value: <BookingLocationLabel booking={booking} brief /> },
    { label: b('source'), value: word('source_', booking.source) },
    { label: b('created'), value: formatBookingDateTime(booking.createdAt, language) },
    { label: b('moved'), value: rescheduleCount > 0 && b('movedTimes', { n: rescheduleCount }) },
  ];
  return (
    <PanelSection>
      <KeyValueList items={facts.filter(({ value }) => value)} />
    </PanelSection>
  );
}

function VisitorSection({ booking: { guest } }: { booking: Booking }) {
  const { b } = useBookingsText();
  // Withheld data is said to be withheld, so that the reader doesn't take the booking for one
  // without a visitor.
  if (!guest)
    return (
      <PanelSection title={b('visitor')}>
        <p className="app-note">{b('visitorHidden')}</p>
      </PanelSection>
    );
  // Name and email fall back to a dash and keep their rows; phone, company and zone vanish when
  // empty. Email and phone are set left to right, so that their signs keep their order in a
  // right-to-left page. A zone such as America/New_York is shown as America/New York.
  const facts = [
    { label: b('name'), value: <bdi>{guest.name || '—'}</bdi> },
    { label: b('visitorEmail'), value: <bdi dir="ltr">{guest.email || '—'}</bdi> },
    {
      label: b('visitorPhone'),
      value: guest.phone && (
        <a className="bk-phone" dir="ltr" href={dialLink(guest.phone)}>
          {guest.phone}
        </a>
      ),
    },
    { label: b('visitorCompany'), value: guest.company && <bdi>{guest.company}</bdi> },
    { label: b('visitorZone'), value: guest.timezone?.replaceAll('_', ' ') },
  ];
  // Notes stand below the list as their own paragraph, whose direction follows the text itself.
  return (
    <PanelSection title={b('visitor')}>
      <KeyValueList items={facts.filter(({ value }) => value)} />
      {guest.notes && (
        <p className="bk-notes" dir="auto">
          {guest.notes}
        </p>
      )}
    </PanelSection>
  );
}

function MeetingSection({ booking, overview, panel }: PanelPartProps) {
  const { b, word } = useBookingsText();
  const { go } = useWorkspace();
  const { meetings } = useBookingPermissions();
  // A meeting without a state is shown as 'pending', not as failed, so it gets no retry button.
  const { meetingId, meetingState, meetingError } = booking;
  const hasFailed = meetingState === 'failed';
  // Opening needs a meeting id and the meetings permission; retrying needs a failure and the right
  // to update. The reason for a failure is shown even to those who may not retry. The id is
  // encoded because it goes into a query string.
  return (
    <PanelSection title={b('meeting')}>
      <div className="bk-row bk-spread">
        <span>{word('meeting_', meetingState ?? 'pending')}</span>
        {meetingId && meetings && (
          <SecondaryButton
            size="sm"
            onClick={() => go(`meetings?meeting=${encodeURIComponent(meetingId)}`)}
          >
            {b('openMeeting')}
          </SecondaryButton>
        )}
        {hasFailed && overview.can.update && (
          <SecondaryButton
            size="sm"
            disabled={panel.runner.busy}
            onClick={() => panel.act({ action: 'retry_meeting' })}
          >
            {b('retryMeeting')}
          </SecondaryButton>
        )}
      </div>
      {hasFailed && (
        <p className="app-note">
          {b('meetingFailedLead')} <bdi dir="ltr">{meetingError}</bdi>
        </p>
      )}
    </PanelSection>
  );
}
