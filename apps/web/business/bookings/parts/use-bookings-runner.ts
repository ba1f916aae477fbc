import { bookingsErrorMessage } from '#business/bookings/booking-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { ApiError } from '#core/service/api-error.ts';

export function useBookingsRunner() {
  const action = useAction({ describe: bookingsErrorMessage });
  const code = action.failure instanceof ApiError ? action.failure.code : null;
  return { ...action, code };
}

export type BookingsRunner = ReturnType<typeof useBookingsRunner>;
