import { NotificationSettings } from '#admin/notification-settings.tsx';

export function PersonalSection() {
  return <NotificationSettings />;
}
