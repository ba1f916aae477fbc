/*
 * Shows the desktop application's own settings and sends changes back to it through a bridge. The
 * settings are loaded once as a resource, then copied into local state that each answer of the
 * bridge replaces. The update row keeps a separate state, fed by a first query, by events that the
 * bridge pushes and by the answer to a manual check. An install is offered only when an update is
 * ready, and is held back during a meeting. Without a bridge nothing is rendered.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import type { DesktopSettings, UpdateState } from '#contracts/desktop/desktop.ts';
import { useAction } from '#core/async/use-action.ts';
import { endOrAsk } from '#core/desktop/before-quit.ts';
import { type DesktopTextKey, useDesktopText } from '#core/desktop/desktop-texts.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { logger } from '#core/kit/logger.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { SettingsGroup } from '#world/settings/settings-controls.tsx';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { DesktopDevices } from './desktop-devices.tsx';

/**
 * Partial, because two statuses have no entry: `idle` says nothing at all, and `disabled` depends
 * on its reason, which `lineOf` looks at first.
 */
const UPDATE_LINES: Partial<Record<UpdateState['status'], DesktopTextKey>> = {
  checking: 'desktopChecking',
  none: 'desktopUpToDate',
  available: 'desktopUpdateAvailable',
  downloading: 'desktopUpdateAvailable',
  ready: 'desktopUpdateReady',
  error: 'desktopUpdateFailed',
};

export function DesktopSection({ bridge = desktopBridge }: { bridge?: DesktopBridge | null }) {
  // Hooks must run before the early return below, so the loader also has to cope with a null
  // bridge: it then resolves to undefined.
  const settings = useResource(async () => bridge?.settings(), [bridge]);
  // Only the first load leaves the section blank. A refresh gets past this line, and so does a
  // failed load, which is left to `ResourceView`.
  if (!bridge || (settings.state === 'loading' && !settings.isRefreshing)) return null;
  return (
    <ResourceView resource={settings} keep>
      {(loaded) => loaded && <DesktopGroups bridge={bridge} loaded={loaded} />}
    </ResourceView>
  );
}

function DesktopGroups({ bridge, loaded }: { bridge: DesktopBridge; loaded: DesktopSettings }) {
  const { t } = useDesktopText();
  // `loaded` only seeds the state at mount. A later value of the prop does not reach the controls
  // while this component stays mounted.
  const [settings, setSettings] = useState(loaded);
  const { run, error } = useAction();
  // Sends just the changed field and takes the whole settings from the answer. Choosing beta sends
  // `{ updateChannel: 'beta' }`, and the card moves only when the bridge has answered, so the
  // controls show what the application holds and not what was clicked.
  const change = (patch: Partial<DesktopSettings>) =>
    run(() => bridge.setSettings(patch), { onDone: setSettings });
  return (
    <>
      <ErrorLine error={error} />
      <SettingsGroup title={t('desktopCloseBehavior')}>
        <RadioCards
          label={t('desktopCloseBehavior')}
          columns={2}
          value={settings.closeBehavior}
          options={[
            { value: 'background', label: t('desktopCloseBackground') },
            { value: 'quit', label: t('desktopCloseQuit') },
          ]}
          onChange={(closeBehavior) => change({ closeBehavior })}
        />
        {bridge.info.platform !== 'linux' && (
          <Toggle
            label={t('desktopLaunchAtLogin')}
            checked={settings.launchAtLogin}
            onChange={(launchAtLogin) => change({ launchAtLogin })}
          />
        )}
      </SettingsGroup>
      <SettingsGroup
        title={t('desktopChannel')}
        lead={t('desktopVersion', { v: bridge.info.version })}
      >
        <Toggle
          label={t('desktopAutoDownload')}
          checked={settings.autoDownloadUpdates}
          onChange={(autoDownloadUpdates) => change({ autoDownloadUpdates })}
        />
        <RadioCards
          label={t('desktopChannel')}
          columns={2}
          value={settings.updateChannel}
          options={[
            { value: 'stable', label: t('desktopChannelStable') },
            { value: 'beta', label: t('desktopChannelBeta') },
          ]}
          onChange={(updateChannel) => change({ updateChannel })}
        />
        <UpdateRow bridge={bridge} />
      </SettingsGroup>
      <DesktopDevices />
    </>
  );
}

function UpdateRow({ bridge }: { bridge: DesktopBridge }) {
  const { t } = useDesktopText();
  const [update, setUpdate] = useUpdateState(bridge);
  // One action serves both the check and the install, so a failure of either ends up in the same
  // status line.
  const { run, error } = useAction();
  const inMeeting = useStore(communicationsPanelStore, isInMeeting);
  // Either false or a text key, so that the next line can fall through to the ordinary text with
  // `||`.
  const waits = update.status === 'ready' && inMeeting && 'desktopUpdateAfterMeeting';
  // An error wins over the meeting, and the meeting over the status. For example, `ready` gives
  // 'desktopUpdateAfterMeeting' during a meeting and 'desktopUpdateReady' outside one.
  const line = error ? 'desktopUpdateFailed' : waits || lineOf(update);
  // The install is passed as a callback, so it starts when `endOrAsk` calls it and not at the
  // click itself.
  const install = () => endOrAsk(() => run(() => bridge.update.install()), { isUpdate: true });
  return (
    <div className="velkari-settings-row">
      <SecondaryButton
        size="sm"
        onClick={() => run(() => bridge.update.check(), { onDone: setUpdate })}
      >
        {t('desktopCheckNow')}
      </SecondaryButton>
      {update.status === 'ready' && (
        <PrimaryButton size="sm" disabled={inMeeting} onClick={install}>
          {t('desktopRestartUpdate')}
        </PrimaryButton>
      )}
      <p className="vk-note" role="status">
        {line && t(line, { v: 'version' in update ? update.version : '' })}
      </p>
    </div>
  );
}

/**
 * A disabled updater gets a line only when the reason is `unsigned`. Any other reason finds no
 * entry in the table and leaves the status paragraph empty.
 */
function lineOf(update: UpdateState): DesktopTextKey | undefined {
  const isUnsigned = update.status === 'disabled' && update.reason === 'unsigned';
  return isUnsigned ? 'desktopUpdatesUnsignedMac' : UPDATE_LINES[update.status];
}

function useUpdateState(bridge: DesktopBridge) {
  // Null means that nothing has been heard yet. It is kept apart from `idle`, because the first
  // answer may fill in only a null.
  const [update, setUpdate] = useState<UpdateState | null>(null);
  // The subscription starts in the same pass as the query, so an event that comes before the
  // answer is not missed. If `ready` is pushed first and the query then answers `checking`,
  // `ready` stays. What `bridge.on` returns serves as the cleanup.
  useEffect(() => {
    bridge.update.state().then(
      // An event that overtook this answer is the newer one.
      (first) => setUpdate((known) => known ?? first),
      (failure: unknown) => logger.warn('The state of the update is unknown', failure),
    );
    return bridge.on((event) => {
      if (event.type === 'update') setUpdate(event.state);
    });
  }, [bridge]);
  // Callers get `idle` until something is known, and so need no null check. The setter is handed
  // out too, for the answer to a manual check.
  return [update ?? { status: 'idle' }, setUpdate] as const;
}
