import { GuestsAdmin } from '#admin/guests/guests-admin.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';

export function CompanyGuestsPage() {
  const { s } = useSettingsText();
  return (
    <AdminPageFrame path="people/guests" title={s('pGuests')}>
      <GuestsAdmin />
    </AdminPageFrame>
  );
}
