/*
 * Loads one booking and holds the state of the panel that shows it: the open form, the latest
 * notice and the id of a created follow-up task. Everything that is sent goes through one action
 * runner. A successful act replaces the loaded booking, closes the form it came from and sets the
 * notice. Some failures open or close a form first and are then thrown on to the runner.
 */
import { useState } from 'react';
import { type BookingsKey, bookingsErrorMessage } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import type { BookingAction, BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { ApiError, hasCode } from '#core/service/api-error.ts';

export type PanelForm = 'cancel' | 'reschedule' | 'followUp' | 'customer';

/** What is sent from a form closes it; the other actions leave an open form as it is. */
const SENT_FROM: Partial<Record<BookingAction['action'], PanelForm>> = {
  cancel: 'cancel',
  reschedule: 'reschedule',
  link_customer: 'customer',
};

/** What the panel shows and does, for one booking. */
export function useBookingPanel(id: string, onChanged: () => void) {
  const api = useBookingsApi();
  // Only the setter is taken, as this hook clears the kept text and never reads it. The booking's
  // id in the key keeps the texts of two bookings apart.
  const [, setReason] = useKeptState<string>(`booking/${id}/cancel`);
  const [, setTaskName] = useKeptState<string>(`booking/${id}/follow-up`);
  const loaded = useResource(() => api.get(id), [api, id]);
  // Visitors move their bookings themselves.
  useNews(loaded.reload);
  const runner = useAction({
    describe: bookingsErrorMessage,
    reload() {
      loaded.reload();
      onChanged();
    },
  });
  // Taken anew on each render, so an action carries the start and host of the booking it was
  // started from. Both are undefined until the booking has loaded.
  const seen = { startsAt: loaded.data?.startsAt, hostUserId: loaded.data?.host.userId };
  const [form, setForm] = useState<PanelForm | null>(null);
  // Holds a text key, or the link itself when copying failed, so that the link can still be shown.
  const [notice, setNotice] = useState<BookingsKey | { link: string } | null>(null);
  const [taskId, setTaskId] = useState<string | null>(null);

  // act, followUp and copyLink all start here, so the notice of an earlier action is gone before
  // the next one answers.
  const run: ActionRunner['run'] = (send, options) => {
    setNotice(null);
    return runner.run(send, options);
  };

  /** Another form may have been opened since. */
  const close = (sent?: PanelForm) => setForm((open) => (open === sent ? null : open));

  // For an action that SENT_FROM does not list, close gets undefined, which equals no open form,
  // so the form stays.
  function act(action: BookingAction, done: BookingsKey | null = null) {
    async function send() {
      const answer = await api.act(id, action, { seen }).catch(goOnFrom);
      // Reached only after a good answer, because goOnFrom always throws; a failed cancellation
      // keeps the typed reason.
      if (action.action === 'cancel') setReason(undefined);
      return answer;
    }
    return run(send, {
      onDone(booking) {
        loaded.set(() => booking);
        close(SENT_FROM[action.action]);
        setNotice(done);
      },
    });
  }

  // Adjusts the form and always throws, so the runner still learns of the failure and onDone gets
  // no booking that was never answered.
  function goOnFrom(failure: unknown): never {
    // Also when a booking is confirmed for which its host has no time any more.
    if (hasCode(failure, 'SLOT_UNAVAILABLE')) setForm('reschedule');
    if (!hasCode(failure, 'BOOKING_STATE', 'VERSION_CONFLICT')) throw failure;
    // A colleague or the visitor was quicker.
    setForm(null);
    // Nobody has to reload what is shown anew already.
    throw new ApiError('BOOKING_STATE', '', 409);
  }

  function followUp(name: string, dueOn: string) {
    // An empty dueOn spreads nothing, so the task is sent as { name } without a blank date.
    const task = { name, ...(dueOn && { dueOn }) };
    async function send() {
      const answer = await api.followUp(id, task);
      setTaskName(undefined);
      return answer;
    }
    return run(send, {
      onDone(answer) {
        setTaskId(answer.taskId);
        close('followUp');
        setNotice('followUpCreated');
      },
    });
  }

  function copyLink() {
    return run(() => api.visitorLink(id), {
      async onDone({ url }) {
        setNotice((await copyToClipboard(url)) ? 'visitorLinkCopied' : { link: url });
      },
    });
  }

  function toggle(chosen: PanelForm) {
    // The outcome of an earlier action would otherwise stand beside the newly opened form. With
    // 'cancel' open, choosing 'cancel' closes it and choosing 'reschedule' switches to that form.
    runner.clear();
    setNotice(null);
    setForm(chosen === form ? null : chosen);
  }

  return {
    booking: loaded.data,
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
