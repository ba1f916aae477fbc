/*
 * Lists the desktop devices a person is signed in on and lets them sign out the others. The list
 * is loaded once, and signed-out ids are remembered and filtered out locally instead of loading it
 * again.
 */
import { useState } from 'react';
import type { DesktopDevice } from '#contracts/desktop/desktop-session.ts';
import { useAction } from '#core/async/use-action.ts';
import { useDesktopText } from '#core/desktop/desktop-texts.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { joinParts } from '#world/page/labels.ts';
import { SettingsGroup } from '#world/settings/settings-controls.tsx';
import './sections.css';

export function DesktopDevices() {
  const { t } = useDesktopText();
  const { data } = useResource(() => productApi.me.desktopDevices(), []);
  const [signedOut, setSignedOut] = useState<readonly string[]>([]);
  const { run, busyKey, error } = useAction();
  const devices = data?.items.filter(({ id }) => !signedOut.includes(id)) ?? [];
  // Covers loading as well as an empty list, so no bare heading appears. It has to come after the
  // hooks, which must run on every render.
  if (devices.length === 0) return null;

  const signOut = (id: string) =>
    run(() => productApi.me.signOutDesktopDevice(id), {
      key: id,
      // Builds on the latest ids, so that two sign-outs finishing close together are both kept.
      onDone: () => setSignedOut((ids) => [...ids, id]),
    });

  return (
    <SettingsGroup title={t('desktopDevicesTitle')}>
      <ul className="velkari-settings-list">
        {devices.map((device) => (
          <li key={device.id}>
            <DeviceName device={device} />
            {!device.current && (
              <SecondaryButton
                size="sm"
                disabled={busyKey === device.id}
                onClick={() => signOut(device.id)}
              >
                {t('desktopDeviceSignOut')}
              </SecondaryButton>
            )}
          </li>
        ))}
      </ul>
      <ErrorLine error={error} />
    </SettingsGroup>
  );
}

/**
 * The current device is named by a fixed text and the others by their label, or by the product
 * name if that is empty. `bdi` keeps a label's writing direction from disturbing the text around
 * it.
 */
function DeviceName({
  device: { current, label, version, lastActiveAt },
}: {
  device: DesktopDevice;
}) {
  const { t, language } = useDesktopText();
  const time = formatDateTime(lastActiveAt, language);
  return (
    <span>
      <bdi>{current ? t('desktopDeviceThis') : label || 'Velkari'}</bdi>
      <small className="vk-note">
        {joinParts(version, t('desktopDeviceLastActive', { t: time }))}
      </small>
    </span>
  );
}
