/*
 * Shows the member's notifications in a drawer, newest first, with older pages on request. The
 * newest list and its reload come from the parent; the panel adds the older pages through its
 * pager and draws the merged result. Choosing a row marks it as read, reloads, closes the drawer
 * and follows the link, while marking everything as read also drops the older pages held here. The
 * sound toggle works on the switch that the chime uses.
 */
import { Bell } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import type {
  NotificationList,
  NotificationRecord,
} from '#contracts/notifications/notifications.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayErrorState } from '#core/kit/overlay/states.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { type NotificationState, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { noticeBody, noticeTitle } from '#rules/notifications/notice-titles.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { setNotificationSound, useNotificationSound } from './notification-chime.ts';
import { openNoticesIn, safeNotificationLink } from './notification-link.ts';
import { notificationsApi } from './notifications-api.ts';
import '#core/kit/page/card.css';
import './notifications-panel.css';

interface NotificationsPanelProps {
  organizationId: string;
  onClose(): void;
  state: NotificationState | null;
  reload(): void;
}

export function NotificationsPanel({
  organizationId,
  onClose,
  state,
  reload,
}: NotificationsPanelProps) {
  const { t } = useText();
  const navigate = useNavigate();
  const latest = useLatest();
  const { membership } = useWorkspace();
  const hasSound = useNotificationSound();
  const api = notificationsApi(organizationId);
  // What came since the last poll is what the member looks for.
  useEffect(reload, [reload]);

  // Marking is awaited before the reload, so the list fetched next can already show the row as
  // read. A failed mark does not stop the navigation, because readNotification resolves even then.
  async function open({ id, read_at, link }: NotificationRecord) {
    // Taken before the first await: a second click during the request makes this choice stale, and
    // the check after the reload keeps it from closing the drawer or navigating.
    const choice = latest.begin();
    if (!read_at) await api.readNotification(id);
    reload();
    if (choice.aborted) return; // closed meanwhile, or another one was chosen
    onClose();
    const path = safeNotificationLink(link, membership);
    // A notice without a link the member may open has done its work by now: it is read and the
    // drawer is closed.
    if (!path) return;
    openNoticesIn(path);
    navigate(`${companyHomePath(organizationId)}/${path}`);
  }

  const pager = useOlder(state, api.older);
  // The older pages live in this panel's own state, which reload does not touch. Without forget
  // they would keep their old read_at and go on looking unread.
  async function readAll() {
    await api.readNotification();
    pager.forget();
    reload();
  }
  const markAllRead = (
    <Button size="sm" onClick={readAll}>
      {t('markAllRead')}
    </Button>
  );

  return (
    <Drawer
      size="sm"
      title={t('notifications')}
      closeLabel={t('close')}
      onClose={onClose}
      actions={state && state.unread > 0 && markAllRead}
      footer={
        <Toggle label={t('notificationSound')} checked={hasSound} onChange={setNotificationSound} />
      }
    >
      <PanelBody state={state} pager={pager} onOpen={open} onRetry={reload} />
    </Drawer>
  );
}

/** The newest are loaded anew again and again. What one of them pushes out stays in the list. */
function useOlder(
  state: NotificationState | null,
  fetchOlder: (cursor: string) => Promise<NotificationList>,
) {
  // Null until an older page is fetched. After that it holds the whole list as it stood then, not
  // just the added page, together with the cursor for the next one.
  const [seen, setSeen] = useState<Pick<NotificationList, 'items' | 'nextCursor'> | null>(null);
  const newest = state?.items ?? [];
  const ids = new Set(newest.map(({ id }) => id));
  // The polled copy wins over the kept one because its read_at is fresher. With 5, 4, 3 kept and
  // 6, 5, 4 just polled, the result is 6, 5, 4, 3: no row twice, and 3 stays although the poll no
  // longer holds it.
  const items = [...newest, ...(seen?.items ?? []).filter(({ id }) => !ids.has(id))];
  // Once older pages are held, their cursor counts even if it is null. Falling back to the polled
  // list's cursor would offer pages again that are already shown.
  const nextCursor = (seen ?? state)?.nextCursor ?? null;

  // If the fetch rejects, setSeen is not reached, so the list and the cursor stay as they were and
  // the same page can be asked for again.
  async function more() {
    if (!nextCursor) return;
    const page = await fetchOlder(nextCursor);
    setSeen({ items: [...items, ...page.items], nextCursor: page.nextCursor });
  }
  return { items, nextCursor, more, forget: () => setSeen(null) };
}

interface PanelBodyProps {
  state: NotificationState | null;
  pager: ReturnType<typeof useOlder>;
  onOpen(item: NotificationRecord): void;
  onRetry(): void;
}

/**
 * The order of the checks matters. A failed state also carries an empty list, so testing the
 * length first would tell the member that there are no notifications instead of offering a retry.
 */
function PanelBody({ state, pager, onOpen, onRetry }: PanelBodyProps) {
  const { t } = useText();
  if (!state) return <p className="app-note">{t('loading')}</p>;
  if (state.failed) {
    const retry = (
      <SecondaryButton size="sm" onClick={onRetry}>
        {t('retry')}
      </SecondaryButton>
    );
    return <OverlayErrorState title={t('notificationsFailed')} action={retry} />;
  }
  if (state.items.length === 0) {
    return (
      <EmptyState icon={<Bell />} title={t('noNotificationsYet')} lead={t('noNotificationsLead')} />
    );
  }
  return (
    <>
      <ul className="app-list app-activity">
        {pager.items.map((item, at) => (
          <NotificationRow
            key={item.id}
            item={item}
            isFirst={at === 0}
            onOpen={() => onOpen(item)}
          />
        ))}
      </ul>
      <LoadMore pager={pager} label={t('loadMore')} />
    </>
  );
}

interface NotificationRowProps {
  item: NotificationRecord;
  isFirst: boolean;
  onOpen(): void;
}

/**
 * Attributes set to undefined are left out by React, so data-read exists on read rows alone and
 * the 'unread' description on the others. Notices without an actor share the seed 'system'.
 */
function NotificationRow({ item, isFirst, onOpen }: NotificationRowProps) {
  const { t, language } = useText();
  const body = noticeBody(item, language, deviceTimeZone());
  return (
    <li data-read={item.read_at ? true : undefined}>
      <Avatar name={item.actor_name ?? 'Velkari'} seed={item.actor_user_id ?? 'system'} />
      <button
        type="button"
        // Not "Mark all read": Enter that opens the panel may be pressed twice.
        data-autofocus={isFirst || undefined}
        aria-description={item.read_at ? undefined : t('unread')}
        onClick={onOpen}
      >
        <span className="app-note">
          <bdi>{item.actor_name ?? t('system')}</bdi> {t(notificationTextKey(item.kind))}
        </span>
        <b>
          <bdi>{noticeTitle(item, language)}</bdi>
        </b>
        {body && <bdi className="app-activity-body">{body}</bdi>}
        <time className="app-note" dateTime={item.created_at}>
          {formatRelativeTime(item.created_at, language)}
        </time>
      </button>
      {!item.read_at && <i className="vk-dot" data-tone="primary" />}
    </li>
  );
}
