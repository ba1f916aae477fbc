import { useState } from 'react';
import type { BookingsKey } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { useBookingsRunner } from '#business/bookings/parts/use-bookings-runner.ts';
import type { BookingAction, BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { useKeptBelow } from '#core/kit/forms/use-question-before-closing.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';

export type PanelForm = 'cancel' | 'reschedule' | 'followUp' | 'customer';

/** What the panel shows and does, for one booking. */
export function useBookingPanel(id: string, onChanged: () => void) {
  const api = useBookingsApi();
  const runner = useBookingsRunner();
  const typed = useKeptBelow(`booking/${id}`);
  const loaded = useResource(() => api.get(id), [api, id]);
  const [answered, setAnswered] = useState<Booking | null>(null);
  const [form, setForm] = useState<PanelForm | null>(null);
  const [notice, setNotice] = useState<BookingsKey | { link: string } | null>(null);
  const [taskId, setTaskId] = useState<string | null>(null);

  function run<Answer>(send: () => Promise<Answer>, onDone: (answer: Answer) => void) {
    setNotice(null);
    return runner.run(send, { onDone });
  }

  function act(action: BookingAction, done: BookingsKey | null = null) {
    return run(
      async () => {
        const answer = await api.act(id, action).catch(goOnFrom);
        typed.forget();
        return answer;
      },
      (booking) => {
        setAnswered(booking);
        setForm(null);
        setNotice(done);
        onChanged();
      },
    );
  }

  function goOnFrom(failure: unknown): never {
    // Also when a booking is confirmed for which its host has no time any more.
    if (hasCode(failure, 'SLOT_UNAVAILABLE')) setForm('reschedule');
    if (hasCode(failure, 'BOOKING_STATE')) showAsItStands();
    throw failure;
  }

  /** A colleague or the visitor was quicker. */
  function showAsItStands() {
    setAnswered(null);
    setForm(null);
    loaded.reload();
    onChanged();
  }

  function followUp(name: string, dueOn: string) {
    const task = { name, ...(dueOn && { dueOn }) };
    return run(
      async () => {
        const answer = await api.followUp(id, task);
        typed.forget();
        return answer;
      },
      (answer) => {
        setTaskId(answer.taskId);
        setForm(null);
        setNotice('followUpCreated');
      },
    );
  }

  function copyLink() {
    return run(
      () => api.visitorLink(id),
      async ({ url }) => {
        setNotice((await copyToClipboard(url)) ? 'visitorLinkCopied' : { link: url });
      },
    );
  }

  function toggle(chosen: PanelForm) {
    runner.clear();
    setNotice(null);
    setForm(chosen === form ? null : chosen);
  }

  return {
    booking: answered ?? loaded.data,
    loaded,
    runner,
    form,
    notice,
    taskId,
    act,
    followUp,
    copyLink,
    toggle,
  };
}

export interface PanelPartProps {
  booking: Booking;
  overview: BookingsOverview;
  panel: ReturnType<typeof useBookingPanel>;
}
