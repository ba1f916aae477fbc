/*
 * Offers what can be done with a booking and reports how it went. A button either acts at once or
 * toggles a form by setting panel.form; OpenForm draws the form of that name and passes what it
 * submits back to the panel. Buttons and forms share one runner, whose error appears below them,
 * followed by the notice and, if there is a task, a button that opens it.
 */
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingPermissions } from '#business/bookings/bookings-api.ts';
import { mayChooseHost, needsOtherHost } from '#business/bookings/parts/host-rules.ts';
import type { BookingHost } from '#contracts/bookings/bookings.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hasVisitor, isOpenBooking, mayMarkAttendance } from '#rules/bookings/booking-rules.ts';
import { BookingCancelForm, BookingFollowUpForm, BookingRescheduleForm } from './panel-forms.tsx';
import type { PanelForm, PanelPartProps } from './use-booking-panel.ts';

export function PanelActions(props: PanelPartProps) {
  const { b } = useBookingsText();
  const { go } = useWorkspace();
  const { runner, notice, taskId } = props.panel;
  // The status paragraph stays in the page even when empty, because screen readers announce
  // changes reliably only in a live region that is already there. A notice is either the key of a
  // text or an object with a link, which is then shown as text.
  return (
    <PanelSection title={b('actions')}>
      <ActionButtons {...props} />
      <OpenForm {...props} />
      <InlineError error={runner.error} />
      <p className="bk-row bk-notice" role="status">
        {typeof notice === 'string' ? b(notice) : notice && <bdi dir="ltr">{notice.link}</bdi>}
        {notice && taskId && (
          <Button size="sm" onClick={() => go(`work/tasks/${encodeURIComponent(taskId)}`)}>
            {b('openTask')}
          </Button>
        )}
      </p>
    </PanelSection>
  );
}

function ActionButtons({ booking, panel }: PanelPartProps) {
  const { b } = useBookingsText();
  const { createTask } = useBookingPermissions();
  const isOpen = isOpenBooking(booking);
  // For buttons that send something: disabled while the runner is busy, so that a second click
  // doesn't send twice.
  const calling = (onClick: () => void) =>
    ({ size: 'sm', disabled: panel.runner.busy, onClick }) as const;
  // For buttons that only show or hide a form: they stay usable while something runs.
  const opening = (form: PanelForm) =>
    ({
      size: 'sm',
      'aria-expanded': panel.form === form,
      onClick: () => panel.toggle(form),
    }) as const;
  const mark = (attended: boolean) =>
    panel.act({ action: 'attendance', attended }, attended ? 'doneAttended' : 'doneNoShow');
  // Used by both returns below. Without the permission it is a falsy value, for which React draws
  // nothing.
  const followUp = createTask && (
    <SecondaryButton {...opening('followUp')}>{b('followUp')}</SecondaryButton>
  );
  // Withheld with its visitor: a colleague's booking is not theirs to decide.
  if (!booking.guest) return <div className="bk-row">{followUp}</div>;
  // The row follows the state of the booking: confirming is for pending ones, moving and
  // cancelling for open ones, and the visitor's link is not offered once the booking is cancelled.
  return (
    <div className="bk-row">
      {booking.status === 'pending' && (
        <PrimaryButton {...calling(() => panel.act({ action: 'confirm' }, 'doneConfirmed'))}>
          {b('confirm')}
        </PrimaryButton>
      )}
      {isOpen && <SecondaryButton {...opening('reschedule')}>{b('reschedule')}</SecondaryButton>}
      {mayMarkAttendance(booking, true) && (
        <SecondaryButton {...calling(() => mark(true))}>{b('markAttended')}</SecondaryButton>
      )}
      {mayMarkAttendance(booking, false) && (
        <SecondaryButton {...calling(() => mark(false))}>{b('markNoShow')}</SecondaryButton>
      )}
      {hasVisitor(booking) && booking.status !== 'cancelled' && (
        <SecondaryButton {...calling(panel.copyLink)}>{b('copyVisitorLink')}</SecondaryButton>
      )}
      {followUp}
      {isOpen && (
        <Button variant="danger" {...opening('cancel')}>
          {b('cancelBooking')}
        </Button>
      )}
    </div>
  );
}

function OpenForm({ booking, overview, panel }: PanelPartProps) {
  const { b } = useBookingsText();
  const { busy, failure } = panel.runner;
  // Undefined when the booking has no type or the overview doesn't list it; the hosts and the way
  // of rescheduling below both depend on this.
  const type = overview.types.find(({ id }) => id === booking.typeId);
  const { manage } = overview.can;
  // A type may still name hosts who are no longer members: of A and B with only A a member, A
  // alone is offered.
  const isPresent = ({ userId }: Partial<BookingHost>) =>
    overview.members.some((member) => member.userId === userId);
  const hasHostLeft = needsOtherHost(booking, overview);
  // What has no type stays with its host, and goes to any colleague once that host has left.
  const colleagues = hasHostLeft ? overview.members : [];
  // Colleagues step in only where there is no type. A type whose hosts have all gone gives an
  // empty array, which is not replaced. Without the manage right nobody is offered.
  const hosts = manage ? (type?.hosts.filter(isPresent) ?? colleagues) : [];
  // What is over can neither be cancelled nor moved.
  const isOpen = useStays(isOpenBooking(booking));
  // A follow-up makes sense after the booking as well, so it alone is kept open.
  if (!isOpen && panel.form !== 'followUp') return null;
  switch (panel.form) {
    case 'cancel':
      return (
        <BookingCancelForm
          id={booking.id}
          busy={busy}
          onSubmit={(reason) => panel.act({ action: 'cancel', reason }, 'doneCancelled')}
        />
      );
    case 'reschedule':
      // An empty host list leaves out the host select. Slots are used only for a 'booking' whose
      // type is known; otherwise day and time are entered freely.
      return (
        <BookingRescheduleForm
          booking={booking}
          hosts={hasHostLeft || mayChooseHost(booking, hosts) ? hosts : []}
          hasHostLeft={hasHostLeft}
          bySlots={booking.kind === 'booking' && type !== undefined}
          busy={busy}
          retry={hasCode(failure, 'SLOT_UNAVAILABLE')}
          onSubmit={(startsAt, hostUserId) => {
            // With neither time nor host changed there is nothing to send, and the form just
            // closes. An empty host means that the present one stays. The same time with another
            // host is reported as handed over; a new time is reported as rescheduled, whether or
            // not the host changes too.
            const keepsTime = startsAt === booking.startsAt;
            const keepsHost = !hostUserId || hostUserId === booking.host.userId;
            if (keepsTime && keepsHost) return panel.toggle('reschedule');
            panel.act(
              { action: 'reschedule', startsAt, hostUserId },
              keepsTime ? 'doneHandedOver' : 'doneRescheduled',
            );
          }}
        />
      );
    // An empty guest name counts as missing, and the booking's title takes its place in the
    // suggested name.
    case 'followUp':
      return (
        <BookingFollowUpForm
          id={booking.id}
          defaultName={b('followUpDefault', { title: booking.guest?.name || booking.title })}
          busy={busy}
          onSubmit={panel.followUp}
        />
      );
    // Also reached for 'customer', which the customer section draws itself.
    default:
      return null;
  }
}
