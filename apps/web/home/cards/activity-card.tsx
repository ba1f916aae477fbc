import { Bell } from 'lucide-react';
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import {
  openNoticesIn,
  safeNotificationLink,
} from '#core/dashboard/notifications/notification-link.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { NOTIFICATIONS_LISTED, useHomeNotifications } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { noticeTitle } from '#rules/notifications/notice-titles.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { HomeCard, Rows } from './home-card.tsx';

export function ActivityCard() {
  const { h, counted } = useHomeText();
  const notifications = useHomeNotifications();
  const unread = notifications.data?.unread ?? 0;
  const chip = unread > 0 && <Chip tone="primary">{counted(unread, h('unread'))}</Chip>;
  const empty = (
    <EmptyState icon={<Bell />} title={h('noNotificationsYet')} lead={h('noNotificationsLead')} />
  );
  return (
    <HomeCard title={h('recentActivity')} action={chip} source={notifications}>
      {({ items }) => (
        <Rows of={items.slice(0, NOTIFICATIONS_LISTED)} empty={empty}>
          {(item) => <ActivityRow key={item.id} item={item} />}
        </Rows>
      )}
    </HomeCard>
  );
}

function ActivityRow({ item }: { item: NotificationRecord }) {
  const { h, language } = useHomeText();
  const { go, membership } = useWorkspace();
  const path = safeNotificationLink(item.link, membership);
  const open = (path: string) => {
    openNoticesIn(path);
    go(path);
  };
  const note = (
    <>
      <bdi>{item.actor_name ?? h('system')}</bdi> {h(notificationTextKey(item.kind))} ·{' '}
      {formatRelativeTime(item.created_at, language)}
    </>
  );
  return (
    <li data-unread={!item.read_at || undefined}>
      <Avatar size="sm" name={item.actor_name ?? 'Velkari'} seed={item.actor_user_id ?? 'system'} />
      <ListEntry
        title={noticeTitle(item, language)}
        note={note}
        onOpen={path ? () => open(path) : undefined}
      />
    </li>
  );
}
