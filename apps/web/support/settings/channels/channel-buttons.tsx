import { Link } from 'react-router';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { supportAreaPath } from '#support/support-links.ts';
import type { Channels } from './use-channels.ts';

export function MetaButton({ label, channels }: { label: string; channels: Channels }) {
  const { sa } = useSupportAdminText();
  const { availability, action, connectMeta } = channels;
  const isAvailable = availability?.meta.connectAvailable;
  return (
    <SecondaryButton
      size="sm"
      title={isAvailable ? undefined : sa('metaUnavailableShort')}
      disabled={!isAvailable || action.busy === 'meta'}
      onClick={connectMeta}
    >
      {action.busy === 'meta' ? sa('working') : label}
    </SecondaryButton>
  );
}

export function WidgetsLink() {
  const { sa } = useSupportAdminText();
  const path = supportAreaPath(useWorkspace().organizationId, 'settings/widgets');
  return (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={path}>
      {sa('manageWidgets')}
    </Link>
  );
}
