import { GuestsAdmin } from '#admin/guests/guests-admin.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';

export function CompanyGuestsPage() {
  const { ta } = useAdminText();
  return (
    <AdminPageFrame path="people/guests" title={ta('pGuests')}>
      <GuestsAdmin />
    </AdminPageFrame>
  );
}
