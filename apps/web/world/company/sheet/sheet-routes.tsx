import { Navigate, Route, Routes } from 'react-router';
import { ADMIN_CHILD_ROUTES, AdminShell } from '#core/routes/admin-routes.tsx';
import { AreaPage } from '#core/routes/area-pages.tsx';
import type { VisibleArea } from '#core/session/navigation-areas.ts';

/** Only the areas that the member may see have a route: every other path leads home. */
export function SheetRoutes({ homePath, areas }: { homePath: string; areas: VisibleArea[] }) {
  return (
    <Routes>
      <Route path={homePath}>{areas.map(areaRoute)}</Route>
      <Route path="*" element={<Navigate to={homePath} replace />} />
    </Routes>
  );
}

function areaRoute({ area, path }: VisibleArea) {
  if (area === 'admin') {
    return (
      <Route key={area} path={path} element={<AdminShell />}>
        {ADMIN_CHILD_ROUTES}
      </Route>
    );
  }
  return <Route key={area} path={path && `${path}/*`} element={<AreaPage area={area} />} />;
}
