/*
 * The forms that open in the booking panel: to cancel, to move and to plan a follow-up task. They
 * hold what is typed and hand it to onSubmit; sending is the caller's part, which reports back
 * through busy and retry. Cancel reason and task name are held under a key with the booking's id,
 * so they don't mix between bookings, whereas the choices for moving are plain state and end with
 * the form. Moving has two ways: a slot of the booking's type, or a free day and time.
 */
import { useEffect, useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { DayField, hostOptions, TimeField } from '#business/bookings/parts/booking-fields.tsx';
import { keptHostId } from '#business/bookings/parts/host-rules.ts';
import { SlotPicker } from '#business/bookings/parts/slot-picker.tsx';
import type { Booking, BookingHost } from '#contracts/bookings/bookings.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import {
  dayFromToday,
  dayOfIso,
  isFiveMinuteTime,
  localIso,
  timeOfIso,
} from '#rules/bookings/booking-rules.ts';

export function BookingCancelForm({
  id,
  busy,
  onSubmit,
}: {
  id: string;
  busy: boolean;
  onSubmit(reason: string): void;
}) {
  const { b } = useBookingsText();
  // The reason may stay empty: neither the field nor the button asks for one.
  const [reason, setReason] = useKeptText(`booking/${id}/cancel`);
  return (
    <Form busy={busy} className="bk-panel-form" onSend={() => onSubmit(reason.trim())}>
      <Field label={b('cancelReason')} hint={b('cancelReasonHint')}>
        <TextArea maxLength={500} value={reason} onChange={setReason} />
      </Field>
      <Button type="submit" variant="danger" disabled={busy}>
        {b('cancelConfirm')}
      </Button>
    </Form>
  );
}

interface RescheduleFormProps {
  booking: Booking;
  /**
   * Those who may be chosen; empty leaves out the select.
   */
  hosts: readonly BookingHost[];
  /** The company: somebody else must take it. */
  hasHostLeft: boolean;
  /**
   * Takes effect only if the booking has a typeId too.
   */
  bySlots: boolean;
  busy: boolean;
  /** The chosen slot was taken meanwhile. */
  retry: boolean;
  /**
   * Without hostUserId the booking stays with its host.
   */
  onSubmit(startsAt: string, hostUserId?: string): void;
}

export function BookingRescheduleForm({
  booking,
  hosts,
  hasHostLeft,
  bySlots,
  busy,
  retry,
  onSubmit,
}: RescheduleFormProps) {
  const { b } = useBookingsText();
  // Day and time are read from the booking once, so a reload of it doesn't overwrite what was
  // entered since.
  const [day, setDay] = useState(() => dayFromToday(dayOfIso(booking.startsAt), 1));
  const [time, setTime] = useState(() => timeOfIso(booking.startsAt));
  const [slot, setSlot] = useState('');
  // Once the host has left, keeping them is no choice, so the first candidate is preselected.
  // Otherwise, or with no candidate, the empty string stands for no change of host.
  const [host, setHost] = useState((hasHostLeft && hosts[0]?.userId) || '');
  const [reloadKey, setReloadKey] = useState(0);
  // Runs when retry turns true: the refused slot is dropped and the picker gets a new key to
  // reload by. Retry has to be false in between for a later refusal to do the same.
  useEffect(() => {
    if (!retry) return;
    setSlot('');
    setReloadKey((count) => count + 1);
  }, [retry]);

  // A slot was picked from one host's free times and need not be free for another, so it goes with
  // the change.
  function chooseHost(userId: string) {
    setHost(userId);
    setSlot('');
  }

  const typeId = bySlots ? booking.typeId : undefined;
  // Either a start time or something falsy: an empty slot, or false for a time off the five-minute
  // steps. Falsy disables the button and also stops onSend.
  const startsAt = typeId ? slot : isFiveMinuteTime(time) && localIso(day, time);
  return (
    <Form
      busy={busy}
      className="bk-panel-form"
      onSend={() => startsAt && onSubmit(startsAt, host || undefined)}
    >
      {hasHostLeft && (
        <p className="app-note">
          {b(hosts.length > 0 ? 'hostHasLeft' : 'hostHasLeftAlone', {
            name: booking.host.name,
          })}
        </p>
      )}
      {hosts.length > 0 && (
        <Field label={b('host')}>
          <Select
            label={b('host')}
            placeholder={hasHostLeft ? undefined : b('keepHost')}
            options={hostOptions(hosts)}
            value={host}
            onChange={chooseHost}
          />
        </Field>
      )}
      {typeId ? (
        // A host who is kept must be free: a colleague's times would only be refused.
        <SlotPicker
          typeId={typeId}
          hostUserId={host || keptHostId(booking, hosts)}
          movingId={booking.id}
          day={day}
          onDay={setDay}
          value={slot}
          onChange={setSlot}
          reloadKey={reloadKey}
        />
      ) : (
        <>
          <DayField label={b('day')} value={day} onChange={setDay} />
          <TimeField
            label={b('startTime')}
            hint={b('fiveMinuteHint')}
            value={time}
            onChange={setTime}
          />
          {!isFiveMinuteTime(time) && <InlineError error={{ message: b('errFiveMinutes') }} />}
        </>
      )}
      <PrimaryButton type="submit" disabled={busy || !startsAt}>
        {b('moveBooking')}
      </PrimaryButton>
    </Form>
  );
}

interface FollowUpFormProps {
  id: string;
  defaultName: string;
  busy: boolean;
  onSubmit(name: string, dueOn: string): void;
}

export function BookingFollowUpForm({ id, defaultName, busy, onSubmit }: FollowUpFormProps) {
  const { b } = useBookingsText();
  // The default holds only while nothing is kept, that is for undefined. A name the user has
  // emptied stays empty and doesn't spring back. The cut is needed because maxLength limits
  // typing, not a value set by code.
  const [name = defaultName.slice(0, MAX_WORK_NAME_LENGTH), setName] = useKeptState<string>(
    `booking/${id}/follow-up`,
  );
  // Optional: an empty string is passed on when no day is chosen.
  const [dueOn, setDueOn] = useState('');
  // A name of spaces alone would satisfy the required field, so the button checks the trimmed
  // name.
  return (
    <Form busy={busy} className="bk-panel-form" onSend={() => onSubmit(name.trim(), dueOn)}>
      <Field label={b('taskName')}>
        <TextInput required maxLength={MAX_WORK_NAME_LENGTH} value={name} onChange={setName} />
      </Field>
      <DayField label={b('dueOn')} hint={b('optional')} value={dueOn} onChange={setDueOn} />
      <PrimaryButton type="submit" disabled={busy || !name.trim()}>
        {b('followUpCreate')}
      </PrimaryButton>
    </Form>
  );
}
