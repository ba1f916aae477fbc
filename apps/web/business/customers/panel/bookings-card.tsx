/*
 * Lists a customer's bookings as a card, each row leading to that booking on the bookings page.
 */
import { Calendar } from 'lucide-react';
import { formatBookingDateTime } from '#business/bookings/booking-formats.ts';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingPermissions, useBookingsApi } from '#business/bookings/bookings-api.ts';
import { ListCard } from '#business/customers/parts.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { BOOKING_STATUS_TONES } from '#rules/bookings/booking-rules.ts';

export function CustomerBookingsCard({ customerId }: { customerId: string }) {
  const { b, language } = useBookingsText();
  const { go } = useWorkspace();
  const api = useBookingsApi();
  // Both rights are needed. Without them the loader gives null and sends no request, and as they
  // are among its dependencies, a change of rights loads again.
  const { visible, crm } = useBookingPermissions();
  const { data } = useResource(
    async () => (visible && crm ? api.forCustomer(customerId) : null),
    [api, customerId, visible, crm],
  );
  // Covers loading and missing rights alike: no card appears. A loaded but empty list gets past
  // this and shows the card with its empty text.
  if (!data) return null;
  // The id is encoded because it becomes part of a query string. The status picks both the tone
  // and the text, by a key such as "status_" plus the status.
  const rows = data.items.map(({ id, title, startsAt, status }) => (
    <li key={id}>
      <Calendar />
      <ListEntry
        title={title}
        note={formatBookingDateTime(startsAt, language)}
        onOpen={() => go(`bookings?booking=${encodeURIComponent(id)}`)}
      />
      <Chip dot tone={BOOKING_STATUS_TONES[status]}>
        {b(`status_${status}`)}
      </Chip>
    </li>
  ));
  return <ListCard title={b('customerBookings')} empty={b('noCustomerBookings')} rows={rows} />;
}
