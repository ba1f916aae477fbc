/*
 * Provides the buttons that channel settings use to connect Meta channels or go to the widget
 * settings. The Meta button takes its availability, busy state and handler from the shared
 * channels object, so every copy of it is disabled together during a connection.
 */
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SettingsLink } from '#support/settings/kit/link-button.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { Channels } from './use-channels.ts';

interface MetaButtonProps {
  label: string;
  /** The kind of channel, where each has its own button. */
  about?: string;
  channels: Channels;
}

export function MetaButton({ label, about, channels }: MetaButtonProps) {
  const { sa } = useSupportAdminText();
  const { availability, action, connectMeta } = channels;
  // Undefined until the availability is known, which also keeps the button disabled.
  const isAvailable = availability?.meta.connectAvailable;
  return (
    <SecondaryButton
      size="sm"
      aria-description={about}
      title={isAvailable ? undefined : sa('metaUnavailableShort')}
      disabled={!isAvailable || action.busyKey === 'meta'}
      onClick={connectMeta}
    >
      {action.busyKey === 'meta' ? sa('working') : label}
    </SecondaryButton>
  );
}

export function WidgetsLink() {
  const { sa } = useSupportAdminText();
  return <SettingsLink page="widgets">{sa('manageWidgets')}</SettingsLink>;
}
