import { Navigate, Route, Routes, useLocation } from 'react-router';
import { AreaPage } from '#core/routes/area-pages.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import type { VisibleArea } from '#core/session/navigation-areas.ts';
import { underHome } from '#core/session/paths.ts';

const WorldAdministration = lazyPage(
  () => import('#admin/world-administration.tsx'),
  'WorldAdministration',
);

/** Only the areas that the member may open have a route: every other path leads home. */
export function SheetRoutes({ homePath, areas }: { homePath: string; areas: VisibleArea[] }) {
  return (
    <Routes>
      <Route path={homePath}>{areas.map(areaRoute)}</Route>
      <Route path="*" element={<Stray homePath={homePath} />} />
    </Routes>
  );
}

/** When the company's address changes, the member stays on their page. */
function Stray({ homePath }: { homePath: string }) {
  const { pathname, search, state } = useLocation();
  const moved = underHome(pathname, homePath);
  if (moved === pathname) return <Navigate to={homePath} replace />;
  return <Navigate to={moved + search} state={state} replace />;
}

function areaRoute({ area, path }: VisibleArea) {
  const page = area === 'admin' ? <WorldAdministration /> : <AreaPage area={area} />;
  return <Route key={area} path={path && `${path}/*`} element={page} />;
}
