/*
 * Opens the dialog for a new booking with the name and email of a support identity filled in as
 * the guest.
 */
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { NewBookingDialog } from '#business/bookings/new-booking-dialog.tsx';
import type { SupportIdentity } from '#contracts/support/conversations.ts';
import { useResource } from '#core/resources/use-resource.ts';

export interface CustomerBookingProps {
  identity: SupportIdentity;
  onClose(): void;
  onCreated(): void;
}

/** Should the booking types not load, it still offers an appointment. */
export function CustomerBookingDialog({ identity, ...dialog }: CustomerBookingProps) {
  const api = useBookingsApi();
  const { state, data } = useResource(() => api.overview(), [api]);
  // Only a first load hides the dialog. A later one that still has data leaves it mounted, along
  // with what was entered.
  if (state === 'loading' && !data) return null;
  // Unknown details become empty strings.
  const guest = { name: identity.displayName ?? '', email: identity.email ?? '' };
  return <NewBookingDialog {...dialog} overview={data ?? undefined} guest={guest} />;
}
