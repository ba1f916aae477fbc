/*
 * Maps the bare path to the overview of lists and a single further segment to one list.
 */
import { Route, Routes } from 'react-router';
import { ContactListPage } from './contact-list-page.tsx';
import { ContactListsPage } from './contact-lists-page.tsx';

export function ContactListsRoutes() {
  return (
    <Routes>
      <Route index element={<ContactListsPage />} />
      <Route path=":id" element={<ContactListPage />} />
    </Routes>
  );
}
