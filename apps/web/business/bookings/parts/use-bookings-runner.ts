import { bookingsErrorMessage } from '#business/bookings/booking-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { ApiError } from '#core/service/api-error.ts';

/** `once` gives an action the same key when it is tried again after a lost answer. */
export function useBookingsRunner() {
  const action = useAction({ describe: bookingsErrorMessage });
  const { once } = useRetryKeys();
  const code = action.failure instanceof ApiError ? action.failure.code : null;
  return { ...action, code, once };
}

export type BookingsRunner = ReturnType<typeof useBookingsRunner>;
