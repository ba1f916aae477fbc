import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { findAdminPage } from '#core/administration/admin-rules.ts';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { NotBuiltYet } from './not-built-yet.tsx';

/** Stands for a page of the console that is not built yet. */
export function AwaitedAdminPage({ path }: { path: string }) {
  const { ta } = useAdminText();
  return (
    <AdminPageFrame path={path} title={ta(findAdminPage(path)?.label ?? 'adminTitle')}>
      <NotBuiltYet />
    </AdminPageFrame>
  );
}
