/*
 * Offers small buttons that start new work for the customer of the open conversation: a ticket, a
 * task or a booking. Permissions decide which buttons appear. The ticket and booking dialogs open
 * from local state here, one at a time, while the task dialog is requested from the host through
 * onDialog. A created ticket navigates to its record; a created booking is only reported through
 * onBooked.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { useBookingPermissions } from '#business/bookings/bookings-api.ts';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { customerDisplayName } from '#support/inbox/customer-name.ts';
import { type SupportText, useSupportText } from '#support/support-texts.ts';
import { NewTicketDialog } from '#support/tickets/list/new-ticket-dialog.tsx';
import type { ContextTabProps } from './context-panel.tsx';
import type { CustomerBookingProps } from './customer-booking-dialog.tsx';

const CustomerBookingDialog = lazyPage<'CustomerBookingDialog', CustomerBookingProps>(
  () => import('./customer-booking-dialog.tsx'),
  'CustomerBookingDialog',
);

/**
 * Joins what identifies the customer into one line for the ticket dialog. One contact is taken,
 * phone before email before username, and missing parts are dropped: a name, a phone and ticket 12
 * give "name · phone · #12", while a name alone carries no separator.
 */
function whoIs({ conversation, customer, ticket }: ConversationDetail, s: SupportText): string {
  const { phone, email, username } = customer.identity;
  const number = ticket && `#${ticket.number}`;
  return [customerDisplayName(conversation, s), phone ?? email ?? username, number]
    .filter(Boolean)
    .join(' · ');
}

export function CustomerShortcuts({
  detail,
  onDialog,
  onBooked,
}: ContextTabProps & { onBooked(): void }) {
  const { s } = useSupportText();
  const { me, go } = useWorkspace();
  const { create, tasks, update } = useSupportPermissions();
  const booking = useBookingPermissions();
  const [open, setOpen] = useState<'ticket' | 'booking' | null>(null);
  const close = () => setOpen(null);
  const offers = [
    { label: s('ixNewTicket'), isAllowed: create, start: () => setOpen('ticket') },
    {
      label: s('ixNewTask'),
      isAllowed: tasks && update && detail.ticket,
      // Needs a ticket on the conversation as well as both permissions, since a task is created
      // from a ticket.
      start: () => onDialog('task'),
    },
    {
      label: s('ixNewBooking'),
      isAllowed: booking.visible && booking.create,
      start: () => setOpen('booking'),
    },
  ].filter(({ isAllowed }) => isAllowed);
  // With nothing permitted the whole row goes, so no empty line stays in the section.
  if (offers.length === 0) return null;
  return (
    <div className="sup-line sup-shortcuts">
      {offers.map(({ label, start }) => (
        <SecondaryButton key={label} size="sm" icon={<Plus />} onClick={start}>
          {label}
        </SecondaryButton>
      ))}
      {open === 'ticket' && (
        <NewTicketDialog
          userId={me.user.id}
          about={whoIs(detail, s)}
          onClose={close}
          onCreated={(id) => go(recordPath('tickets', id))}
        />
      )}

      {open === 'booking' && (
        <CustomerBookingDialog
          identity={detail.customer.identity}
          onClose={close}
          onCreated={onBooked}
        />
      )}
    </div>
  );
}
