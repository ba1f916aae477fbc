import { Button } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { type NotificationState, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { noticeTitle } from '#rules/notifications/notice-titles.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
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
  const { t, language } = useText();
  const { go } = useWorkspace();
  const enteredId = communicationsPanelStore((state) => isInMeeting(state) && state.meeting?.id);
  const waiting =
    notifications?.items.filter(({ kind, read_at }) => kind === 'visit_requested' && !read_at) ??
    [];
  if (waiting.length === 0) return null;
  const atMeetings = waiting.filter(({ link }) => link?.startsWith('meetings'));
  // Who is in the meeting sees there who asks to join.
  const elsewhere = atMeetings.filter(({ link }) => link !== `meetings?meeting=${enteredId}`);
  return (
    <div className="app-visitors-notice" role="status">
      {elsewhere.length > 0 && (
        <ul>
          {elsewhere.map((item) => (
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
      {atMeetings.length < waiting.length && (
        <PageBoundary>
          <VisitorsAtDoor organizationId={organizationId} />
        </PageBoundary>
      )}
    </div>
  );
}
