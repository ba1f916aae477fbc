import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SettingsLink } from '#support/settings/kit/link-button.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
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
  return <SettingsLink page="widgets">{sa('manageWidgets')}</SettingsLink>;
}
