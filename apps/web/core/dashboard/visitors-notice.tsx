/*
 * Shows a live status area while somebody waits for the person: meeting knocks with a button that
 * leads to each, and a panel for visitors at an office door. Both are derived from the same
 * notifications, and either can appear without the other.
 */
import { Button } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { type NotificationState, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { noticeTitle } from '#rules/notifications/notice-titles.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { useMeetingKnocks } from './notifications/use-meeting-knocks.ts';
import './visitors-notice.css';

/**
 * Imported on demand, so the world's code is not loaded for people who have no visitor at the
 * door.
 */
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
  const { t, language } = useText();
  const { go } = useWorkspace();
  const knocks = useMeetingKnocks(notifications);
  // Visit requests whose link starts with "meetings" are left out here. A request without a link
  // counts as one at the door, and null notifications give undefined, which hides the panel.
  const isAtDoor = notifications?.items.some(
    ({ kind, read_at, link }) =>
      kind === 'visit_requested' && !read_at && !link?.startsWith('meetings'),
  );
  // Must stay below the hooks, which have to run in the same order on every render.
  if (knocks.length === 0 && !isAtDoor) return null;
  return (
    <div className="app-visitors-notice" role="status">
      {knocks.length > 0 && (
        <ul>
          {knocks.map((item) => (
            <li key={item.id} className="app-meeting-knock">
              <span>
                <bdi>{item.actor_name}</bdi> {t(notificationTextKey(item.kind))} ·{' '}
                <bdi>{noticeTitle(item, language)}</bdi>
              </span>
              <Button size="sm" onClick={() => go(item.link ?? 'meetings')}>
                {t('open')}
              </Button>
            </li>
          ))}
        </ul>
      )}
      {isAtDoor && (
        <PageBoundary>
          <VisitorsAtDoor organizationId={organizationId} />
        </PageBoundary>
      )}
    </div>
  );
}
