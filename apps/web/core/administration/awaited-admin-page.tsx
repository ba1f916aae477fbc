import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';
import { AdminHub } from './admin-hub.tsx';
import { AdminPageFrame } from './admin-page-frame.tsx';
import { findAdminPage } from './admin-rules.ts';
import { useAdminText } from './admin-texts.ts';

/** Stands for a page of the console that is not built yet. The overview has its hub already. */
export function AwaitedAdminPage({ path }: { path: string }) {
  const { ta } = useAdminText();
  return (
    <AdminPageFrame path={path} title={ta(findAdminPage(path)?.label ?? 'adminTitle')}>
      {path === '' ? <AdminHub /> : <NotBuiltYet />}
    </AdminPageFrame>
  );
}
