/*
 * Maps the paths of the contacts section to their pages. React Router prefers a fixed segment to a
 * parameter whatever the order here, so 'import', 'attributes' and 'suppressions' never reach the
 * detail page as an id.
 */
import { Route, Routes } from 'react-router';
import { ContactAttributesPage } from '#mail/audience/attributes/contact-attributes-page.tsx';
import { ContactImportPage } from '#mail/audience/import/contact-import-page.tsx';
import { SuppressionsPage } from '#mail/audience/suppressions/suppressions-page.tsx';
import { ContactDetailPage } from './detail/contact-detail-page.tsx';
import { MailContactsPage } from './list/contacts-page.tsx';

export function MailContactsRoutes() {
  return (
    <Routes>
      <Route index element={<MailContactsPage />} />
      <Route path="import" element={<ContactImportPage />} />
      <Route path="attributes" element={<ContactAttributesPage />} />
      <Route path="suppressions" element={<SuppressionsPage />} />
      <Route path=":id" element={<ContactDetailPage />} />
    </Routes>
  );
}
