/*
 * Puts the guests administration into the admin page frame under people/guests.
 */
import { GuestsAdmin } from '#admin/guests/guests-admin.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';

export function CompanyGuestsPage() {
  return (
    <AdminPageFrame path="people/guests">
      <GuestsAdmin />
    </AdminPageFrame>
  );
}
