import { Route, Routes } from 'react-router';
import { AdminShell } from '#core/administration/admin-shell.tsx';
import { ADMIN_CHILD_ROUTES, ADMIN_SERVICE_ROUTES } from '#core/routes/admin-routes.tsx';

/** The administration outside the dashboard: the same pages, below wherever it is mounted. */
export function WorldAdministration() {
  return (
    <Routes>
      {ADMIN_SERVICE_ROUTES}
      <Route element={<AdminShell />}>{ADMIN_CHILD_ROUTES}</Route>
    </Routes>
  );
}
