/*
 * Shows a company's newest notifications inside the office and opens what they point to.
 * WorldNotices picks a heading from the member's permissions, NoticeList fetches the entries and
 * Notice draws one of them as a button. A click marks an unread entry as read, reloads the list
 * and then follows the link, to a task dialog or to the dashboard. The list is also tied to
 * guestRequests in the live store, so that news from the door reaches it.
 */
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { safeNotificationLink } from '#core/dashboard/notifications/notification-link.ts';
import { notificationsApi } from '#core/dashboard/notifications/notifications-api.ts';
import { NewestOnly } from '#core/kit/lists/newest-only.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { noticeTitle } from '#rules/notifications/notice-titles.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { countOf } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { joinParts } from '#world/page/labels.ts';
import { openModal } from '#world/page/navigation/destinations.ts';
import type { WorldMember } from '#world/state/world-contexts.ts';
import { NOTICE_TEXTS } from './notice-texts.ts';
import './world-notices.css';

/**
 * Serves both as the number of entries asked for and as the limit given to NewestOnly, and the two
 * have to agree.
 */
const LIST_LENGTH = 12;
/**
 * Captures the task id, 36 hex digits or hyphens. The closing $ makes the match end there, so a
 * path that goes on after the id is no task link and opens in the dashboard.
 */
const TASK_LINK = /^work\/tasks\/([0-9a-f-]{36})$/i;

interface NoticesProps {
  member: WorldMember;
  openDashboard(path: string): void;
}

/** The company's notifications, for those who have to do with work or support. */
export function WorldNotices(props: NoticesProps) {
  const text = useTexts(NOTICE_TEXTS);
  const { permissions } = props.member.membership;
  // Support permission alone gives the support title, both permissions give the combined one, and
  // tasks.read alone gives the work title. With neither, the last return yields false, which React
  // draws as nothing.
  const seesWork = permissions.includes('tasks.read');
  if (permissions.includes('support.read')) {
    return <NoticeList {...props} title={text(seesWork ? 'swWorkAndSupport' : 'supportTitle')} />;
  }
  return seesWork && <NoticeList {...props} title={text('navWork')} />;
}

function NoticeList({ member, openDashboard, title }: NoticesProps & { title: string }) {
  const { t, language } = useText();
  // One instance for the whole list, so that a click on one entry can be told from a later click
  // on another.
  const latest = useLatest();
  const api = notificationsApi(member.organizationId);
  const notices = useResource(() => api.newest(LIST_LENGTH), [member.organizationId]);
  // Who comes to the door is news, which is read once somebody has let them in.
  useReloadOn(
    useLiveStore(({ guestRequests }) => guestRequests),
    notices,
  );

  async function open({ id, read_at, link }: NotificationRecord) {
    // Taken before the first await, so that a click made while the read request is still running
    // counts as the newer choice.
    const choice = latest.begin();
    // An entry that was read before skips the request. If the request fails, the await throws, and
    // neither the reload nor the opening follows.
    if (!read_at) await api.readNotification(id);
    notices.reload();
    const path = safeNotificationLink(link, member.membership);
    // The dialog may have been closed meanwhile, or another one chosen.
    if (choice.aborted || !path) return;
    // exec gives null for a path that is no task link, and the optional index turns that into
    // undefined, which leads to the dashboard.
    const taskId = TASK_LINK.exec(path)?.[1];
    if (taskId) openModal('work-task', taskId);
    else openDashboard(path);
  }

  // A first load draws nothing at all. A refresh passes on to ResourceView, so the list does not
  // vanish each time an entry is marked as read.
  if (notices.state === 'loading' && !notices.isRefreshing) return null;
  return (
    <ResourceView resource={notices} keep>
      {({ items, unread }) =>
        items.length > 0 && (
          <div className="velkari-notices">
            <div>
              <h3>
                {joinParts(
                  title,
                  unread > 0 && countOf(unread, t('unread').toLowerCase(), language),
                )}
              </h3>
              {unread > 0 && (
                <Button size="sm" onClick={() => api.readNotification().then(notices.reload)}>
                  {t('markAllRead')}
                </Button>
              )}
            </div>
            {items.map((item) => (
              <Notice key={item.id} item={item} onOpen={() => open(item)} />
            ))}
            <NewestOnly count={items.length} most={LIST_LENGTH} />
          </div>
        )
      }
    </ResourceView>
  );
}

function Notice({ item, onOpen }: { item: NotificationRecord; onOpen(): void }) {
  const language = useLanguage();
  const text = useTexts(NOTICE_TEXTS);
  // A kind that has a text under this prefix is shown as coming from support, and every other kind
  // as coming from the system. That source name stands in only where actor_name is null or
  // undefined. A support text brings its own leading dot, so such an entry reads: source, dot,
  // text, dot, time. Other texts follow the name directly, without the first dot.
  const supportKey = `swN_${item.kind}`;
  const [nobody, what] = NOTICE_TEXTS.has(supportKey)
    ? [text('swSupportSource'), `· ${text(supportKey)}`]
    : [text('system'), text(notificationTextKey(item.kind))];
  return (
    <button type="button" onClick={onOpen}>
      <span>
        <b>
          <bdi>{noticeTitle(item, language)}</bdi>
        </b>
        <small className="vk-note">
          <bdi>{item.actor_name ?? nobody}</bdi> {what} ·{' '}
          {formatRelativeTime(item.created_at, language)}
        </small>
      </span>
      {!item.read_at && (
        <i className="vk-dot" data-tone="primary" role="img" aria-label={text('unread')} />
      )}
    </button>
  );
}
