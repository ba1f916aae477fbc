/*
 * Creates a booking in one of two modes, for a visitor or as an appointment. Each mode has its own
 * draft and both live on side by side, so switching loses nothing that was typed. On each render
 * the draft of the current mode becomes a request body; confirming sends it through the runner,
 * and success ends in onDone, which reports the booking before it closes the dialog.
 */
import { useState } from 'react';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import type { BookingsOverview, NewBooking } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { useBookingsApi } from './bookings-api.ts';
import { AppointmentFields, VisitorFields } from './creating/draft-fields.tsx';
import {
  appointmentBody,
  startAppointmentDraft,
  startVisitorDraft,
  visitorBody,
} from './creating/draft-rules.ts';

export interface NewBookingDialogProps {
  /**
   * Without it there are no types, so the dialog starts as an appointment and no host can be
   * chosen.
   */
  overview?: BookingsOverview;
  /** For appointments only. */
  only?: boolean;
  defaultDay?: string;
  /** What is known of whom it is for. */
  guest?: { name: string; email: string };
  onClose(): void;
  onCreated(booking: Booking): void;
}

type Mode = 'visitor' | 'appointment';

export function NewBookingDialog({
  overview,
  only = false,
  defaultDay,
  guest,
  onClose,
  onCreated,
}: NewBookingDialogProps) {
  const { b, language } = useBookingsText();
  const api = useBookingsApi();
  const runner = useAction({ describe: bookingsErrorMessage });
  // Disabled types are not offered. If none is left, the mode below starts as 'appointment'.
  const types = overview?.types.filter(({ status }) => status !== 'disabled') ?? [];
  const [mode, setMode] = useState<Mode>(only || types.length === 0 ? 'appointment' : 'visitor');
  // The guest is spread last, so a known name and email win over the draft's own start values.
  // Without a guest the spread adds nothing.
  const [visitor, changeVisitor] = useDraft(() => ({
    ...startVisitorDraft(types[0]?.id ?? '', language, defaultDay),
    ...guest,
  }));
  const [appointment, changeAppointment] = useDraft(() => ({
    ...startAppointmentDraft(language, defaultDay),
    ...guest,
  }));
  const [reloadKey, setReloadKey] = useState(0);
  // While this is falsy the confirm button is disabled and onConfirm does nothing, so create is
  // not called without a body.
  const body = mode === 'visitor' ? visitorBody(visitor) : appointmentBody(appointment);

  async function create(booking: NewBooking) {
    try {
      return await api.create(booking);
    } catch (failure) {
      if (hasCode(failure, 'SLOT_UNAVAILABLE')) {
        // Only the slot is dropped; whatever else was typed for the visitor stays.
        changeVisitor({ slot: '' });
        // Counting up gives a new key for each refusal, also for two in a row, where a plain flag
        // would not change.
        setReloadKey((count) => count + 1);
      }
      // Thrown on so that the runner sees the failure. Swallowed here, the promise would resolve
      // with undefined in place of a booking.
      throw failure;
    }
  }

  function onDone(booking: Booking) {
    onCreated(booking);
    onClose();
  }

  function chooseMode(chosen: Mode) {
    // A failure in one mode says nothing about the other, so it is cleared on the switch.
    runner.clear();
    setMode(chosen);
  }

  return (
    <ConfirmDialog
      size="md"
      noValidate
      title={b(only ? 'newAppointment' : 'newBooking')}
      lead={only && b('newAppointmentLead')}
      confirm={b(mode === 'visitor' ? 'book' : 'saveAppointment')}
      busy={runner.busy}
      disabled={!body}
      error={runner.error}
      onConfirm={() => body && runner.run(() => create(body), { onDone })}
      onClose={onClose}
    >
      {!only && (
        <div>
          <SegmentedControl<Mode>
            label={b('newBooking')}
            items={[
              { value: 'visitor', label: b('modeVisitor') },
              { value: 'appointment', label: b('modeAppointment') },
            ]}
            value={mode}
            onChange={chooseMode}
          />
        </div>
      )}
      {mode === 'visitor' ? (
        <VisitorFields
          draft={visitor}
          onChange={changeVisitor}
          types={types}
          mayChooseHost={overview?.can.manage ?? false}
          reloadKey={reloadKey}
        />
      ) : (
        <AppointmentFields
          draft={appointment}
          onChange={changeAppointment}
          isFirst={only}
          sendsMail={!overview?.readiness.includes('email_disabled')}
        />
      )}
    </ConfirmDialog>
  );
}

/**
 * The start function runs for the first render only: a guest or defaultDay that changes later does
 * not overwrite the draft.
 */
function useDraft<Draft>(start: () => Draft) {
  const [draft, setDraft] = useState(start);
  const change = (changes: Partial<Draft>) => setDraft((before) => ({ ...before, ...changes }));
  return [draft, change] as const;
}
