/*
 * Lets a person pick and try a microphone, speaker and camera. One device list is loaded at the
 * top and handed to the three groups, while each group holds the state of its own test. A choice
 * is written to the preferences store and the tests read it back from there, so changing the
 * device during a running test moves the test to the new one. A test that opens its device reloads
 * the shared list, since names may have become readable by then.
 */
import { RefreshCw } from 'lucide-react';
import { useState } from 'react';
import {
  devicePreferencesStore,
  speakerSelectionSupported,
} from '#communications/media/device-preferences.ts';
import type { InputSource } from '#communications/media/devices/capture.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { PreferenceRange, SettingsGroup } from '#world/settings/settings-controls.tsx';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { DEVICE_KINDS, type DeviceProblem, deviceOptions, PROBLEM_TEXTS } from './device-rules.ts';
import { useTestTone } from './test-tone.ts';
import { CameraPreview, LevelMeter } from './track-views.tsx';
import { type DeviceList, useCapture, useDeviceList } from './use-devices.ts';

export function DeviceSettings() {
  const { t } = useWorldText();
  const list = useDeviceList();
  // Browsers leave device labels empty until access is granted. The length check is needed because
  // `every` is true for an empty list, which would show the callout when there are no devices at
  // all.
  const hidesNames = !!list.devices?.length && list.devices.every(({ label }) => !label);
  return (
    <>
      <SettingsGroup title={t('worldSoundsHeading')}>
        <PreferenceRange field="volume" label="volume" hint="audioHint" min={0} max={1} />
        <Problem problem={list.problem} />
        {hidesNames && <Callout>{t('deviceLabelsHidden')}</Callout>}
      </SettingsGroup>
      <MicrophoneGroup list={list} />
      <SpeakerGroup list={list} />
      <CameraGroup list={list} />
      <div className="velkari-settings-foot">
        <p className="vk-note">{t('devicesSavedHint')}</p>
        <Button size="sm" icon={<RefreshCw />} onClick={list.reload}>
          {t('refreshDevices')}
        </Button>
      </div>
    </>
  );
}

function MicrophoneGroup({ list }: { list: DeviceList }) {
  const { t } = useWorldText();
  // The switch and the track are separate: `isOn` turns true with the click, while `track` stays
  // null until the device has opened, and the meter copes with both.
  const { isOn, toggle, track, problem } = useDeviceTest('microphone', list);
  return (
    <SettingsGroup title={t('microphone')}>
      <DeviceSelect kind="audioinput" list={list} />
      <div className="velkari-settings-row">
        <SecondaryButton size="sm" aria-pressed={isOn} onClick={toggle}>
          {t(isOn ? 'stopTest' : 'testMicrophone')}
        </SecondaryButton>
        <LevelMeter track={track} />
      </div>
      {isOn && <p className="vk-note">{t('micLevelHint')}</p>}
      <Problem problem={problem} />
    </SettingsGroup>
  );
}

function SpeakerGroup({ list }: { list: DeviceList }) {
  const { t } = useWorldText();
  // A tone has no stop button; the button is disabled while one plays, so two cannot overlap.
  const { play, isPlaying, hasFailed } = useTestTone();
  return (
    <SettingsGroup title={t('speaker')}>
      {speakerSelectionSupported() ? (
        <DeviceSelect kind="audiooutput" list={list} />
      ) : (
        <Callout>{t('speakerUnsupported')}</Callout>
      )}
      <SecondaryButton size="sm" disabled={isPlaying} onClick={play}>
        {t('playTestSound')}
      </SecondaryButton>
      <Problem problem={hasFailed ? 'tone' : null} />
    </SettingsGroup>
  );
}

function CameraGroup({ list }: { list: DeviceList }) {
  const { t } = useWorldText();
  const { isOn, toggle, track, problem } = useDeviceTest('camera', list);
  return (
    <SettingsGroup title={t('videoCamera')} lead={t('videoCameraLead')}>
      <DeviceSelect kind="videoinput" list={list} />
      <SecondaryButton size="sm" aria-pressed={isOn} onClick={toggle}>
        {t(isOn ? 'stopPreview' : 'previewCamera')}
      </SecondaryButton>
      {isOn && <CameraPreview track={track} />}
      <Problem problem={problem} />
    </SettingsGroup>
  );
}

/**
 * Ties a test switch to the saved device of its kind. The capture follows `isOn` and `saved`, so
 * callers just toggle and draw what comes back.
 */
function useDeviceTest(source: InputSource, list: DeviceList) {
  const [isOn, setIsOn] = useState(false);
  const saved = devicePreferencesStore((devices) => devices[source]);
  const capture = useCapture(source, saved, {
    isOn,
    onOpened: list.reload,
    // Switches the button back when opening fails or the device goes away. The problem remains
    // readable, because switching off does not clear it; the next successful opening does.
    onFailed: () => setIsOn(false),
  });
  return { ...capture, isOn, toggle: () => setIsOn(!isOn) };
}

/** The group's heading is its visible label. */
function DeviceSelect({ kind, list }: { kind: MediaDeviceKind; list: DeviceList }) {
  const { t } = useWorldText();
  const { field, label } = DEVICE_KINDS[kind];
  const saved = devicePreferencesStore((devices) => devices[field]);
  const listed = deviceOptions(list.devices ?? [], kind, t);
  // Null means the browser has not answered yet, so no warning flashes up while loading. A failed
  // load gives an empty list instead, which does count as an answer.
  const isAway = list.devices !== null && !listed.some(({ value }) => value === saved);
  // The saved device keeps an entry even when unplugged, otherwise the select would hold a value
  // that none of its options has. It goes in second place: [a, b] becomes [a, away, b].
  const away = { value: saved, label: t('deviceSavedUnavailable') };
  return (
    <>
      <OverlaySelect
        label={t(label)}
        value={saved}
        options={isAway ? listed.toSpliced(1, 0, away) : listed}
        onChange={(id) => devicePreferencesStore.getState().setDevice(kind, id)}
      />
      {isAway && <Callout tone="warning">{t('deviceReconnectHint')}</Callout>}
    </>
  );
}

/**
 * A refusal is shown as a warning, the other problems as errors; null draws nothing.
 */
function Problem({ problem }: { problem: DeviceProblem | null }) {
  const { t } = useWorldText();
  if (!problem) return null;
  return (
    <Callout tone={problem === 'denied' ? 'warning' : 'error'}>{t(PROBLEM_TEXTS[problem])}</Callout>
  );
}
