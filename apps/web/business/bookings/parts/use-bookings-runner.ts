/*
 * Runs actions with the error texts of bookings and adds the code of the last failure, so callers
 * can tell failures apart.
 */
import { bookingsErrorMessage } from '#business/bookings/booking-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { codeOf } from '#core/service/api-error.ts';

export function useBookingsRunner() {
  const action = useAction({ describe: bookingsErrorMessage });
  return { ...action, code: codeOf(action.failure) };
}

export type BookingsRunner = ReturnType<typeof useBookingsRunner>;
