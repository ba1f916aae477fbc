import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { NotificationSettingsForm } from './settings/notifications/notification-form.tsx';

/** For the settings page and the office's settings alike. */
export function NotificationSettings({ isUntitled }: { isUntitled?: boolean }) {
  const { organizationId, me } = useWorkspace();
  // The form names the address that mail goes to.
  const preferences = useResource(
    () => productApi.auth.notificationPreferences(organizationId),
    [organizationId, me.user.email],
  );
  return (
    <ResourceView resource={preferences} keep>
      {(initial) => <NotificationSettingsForm {...{ initial, organizationId, isUntitled }} />}
    </ResourceView>
  );
}
