/*
 * Leads the automation addresses to the list, a blank editor or a saved automation. React Router
 * ranks "new" above ":id", so it isn't taken for an id.
 */
import { Route, Routes } from 'react-router';
import { AutomationListPage } from './automation-list-page.tsx';
import { AutomationPage } from './automation-page.tsx';
import { AutomationEditor } from './editor/automation-editor.tsx';

export function AutomationRoutes() {
  return (
    <Routes>
      <Route index element={<AutomationListPage />} />
      <Route path="new" element={<AutomationEditor />} />
      <Route path=":id" element={<AutomationPage />} />
    </Routes>
  );
}
