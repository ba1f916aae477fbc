import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import type { NotificationState } from '#core/session/workspace.tsx';
import './visitors-notice.css';

const VisitorsAtDoor = lazyPage<'VisitorsAtDoor', { organizationId: string }>(
  () => import('#world/company/notifications/visitors-at-door.tsx'),
  'VisitorsAtDoor',
);

interface VisitorsNoticeProps {
  organizationId: string;
  notifications: NotificationState | null;
}

/** Over every page of whoever was told that somebody waits, until they decide or read it away. */
export function VisitorsNotice({ organizationId, notifications }: VisitorsNoticeProps) {
  // Who asks to join a meeting is let in there.
  const isTold = notifications?.items.some(
    ({ kind, read_at, link }) =>
      kind === 'visit_requested' && !read_at && !link?.startsWith('meetings'),
  );
  if (!isTold) return null;
  return (
    <div className="app-visitors-notice" role="status">
      <PageBoundary>
        <VisitorsAtDoor organizationId={organizationId} />
      </PageBoundary>
    </div>
  );
}
