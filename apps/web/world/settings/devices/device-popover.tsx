/*
 * Shows a small dialog for picking a microphone and speaker, or a camera, with a level meter or a
 * picture from the device in use. The parts meet in the preferences store: a row saves the chosen
 * id there, and the popover reads it back and passes it to the capture. The device list is loaded
 * once at the top and handed down to every group of rows.
 */
import { Check, Mic, Play, Settings, Video, Volume2 } from 'lucide-react';
import {
  devicePreferencesStore,
  speakerSelectionSupported,
} from '#communications/media/device-preferences.ts';
import { Radios } from '#core/kit/forms/radios.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { DEVICE_KINDS, deviceOptions, PROBLEM_TEXTS } from './device-rules.ts';
import { useTestTone } from './test-tone.ts';
import { CameraPreview, LevelMeter } from './track-views.tsx';
import { type DeviceList, useCapture, useDeviceList } from './use-devices.ts';

const ICONS = { audioinput: <Mic />, audiooutput: <Volume2 />, videoinput: <Video /> };

/** The quick choice beside the microphone or camera control. It tries the device at once. */
export function DevicePopover({ kind, onOpenSettings }: OverlayProps['devices']) {
  const { t } = useWorldText();
  const input = kind === 'audio' ? 'audioinput' : 'videoinput';
  const { field, label } = DEVICE_KINDS[input];
  const list = useDeviceList();
  const saved = devicePreferencesStore((devices) => devices[field]);
  // Browsers withhold device names until the user has granted access, so the list is read again
  // once the device has opened. Capture is on for as long as the popover is mounted.
  const { track, problem } = useCapture(field, saved, { isOn: true, onOpened: list.reload });
  return (
    <div className="velkari-devices" role="dialog" aria-label={t(label)}>
      {kind === 'video' && <CameraPreview track={track} />}
      <h2 className="vk-eyebrow">{t(label)}</h2>
      <DeviceRows kind={input} list={list} />
      {kind === 'audio' && <LevelMeter track={track} />}
      {problem && <Callout tone="error">{t(PROBLEM_TEXTS[problem])}</Callout>}
      {kind === 'audio' && <Speakers list={list} />}
      <div className="velkari-devices-foot">
        <Button size="sm" icon={<Settings />} onClick={onOpenSettings}>
          {t('mediaAllSettings')}
        </Button>
      </div>
    </div>
  );
}

/**
 * Not every browser lets a page choose the output device. Where it can't, a note replaces the
 * rows, but the test sound can still be played.
 */
function Speakers({ list }: { list: DeviceList }) {
  const { t } = useWorldText();
  const { play, isPlaying } = useTestTone();
  return (
    <>
      <h2 className="vk-eyebrow">{t('speaker')}</h2>
      {speakerSelectionSupported() ? (
        <DeviceRows kind="audiooutput" list={list} />
      ) : (
        <p className="vk-note">{t('speakerUnsupported')}</p>
      )}
      <Button size="sm" icon={<Play />} disabled={isPlaying} onClick={play}>
        {t('playTestSound')}
      </Button>
    </>
  );
}

/**
 * Reads and saves the preference itself, so callers pass only the kind and the list. A choice is
 * stored at once, with no step to confirm it.
 */
function DeviceRows({ kind, list }: { kind: MediaDeviceKind; list: DeviceList }) {
  const { t } = useWorldText();
  const { field, label } = DEVICE_KINDS[kind];
  const saved = devicePreferencesStore((devices) => devices[field]);
  // Until the devices are known the list counts as empty, which leaves just the system default to
  // choose.
  const options = deviceOptions(list.devices ?? [], kind, t);
  // A saved id that is no longer listed, such as that of an unplugged headset, marks the system
  // default instead. The store keeps the old id, so the headset is marked again when it returns.
  const chosen = options.some(({ value }) => value === saved) ? saved : '';
  return (
    <Radios
      actsAgain // the default is marked for a device that is away, and choosing it must still save
      className="app-radios-drawn velkari-device-rows"
      label={t(label)}
      options={options.map(({ value, label }) => ({
        value,
        label: (
          <>
            {ICONS[kind]}
            <bdi>{label}</bdi>
            {value === chosen && <Check />}
          </>
        ),
      }))}
      value={chosen}
      onChange={(id) => devicePreferencesStore.getState().setDevice(kind, id)}
    />
  );
}
