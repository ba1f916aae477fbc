/*
 * Lets a person choose microphone, speaker and camera and try them out. The hook holds the device
 * list, the choices, the test stream and the last failure, and the component renders them. A
 * choice goes both into the page-wide chosenDevices map and to meetingMedia, so applyChosenDevices
 * can repeat it later. One stream is held at a time: with an audio track it brings up the level
 * meter, without one the video preview.
 */
import { useCallback, useEffect, useState } from 'react';
import { watchDeviceChanges } from '#communications/media/device-preferences.ts';
import { DEFAULT_DEVICE, type InputSource } from '#communications/media/devices/capture.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { LevelMeter } from '#world/settings/devices/track-views.tsx';
import { chosenDevices } from './chosen-devices.ts';
import { StreamVideo } from './stream-video.tsx';

const KINDS = [
  ['audioinput', 'cmMicrophone'],
  ['audiooutput', 'cmSpeaker'],
  ['videoinput', 'cmCamera'],
] as const;

export function DeviceCheck() {
  const language = useLanguage();
  const text = useMeetingText();
  const { devices, chosen, stream, failure, choose, test, testSpeaker, stop } = useDeviceCheck();
  // Undefined when no test runs or when the stream carries video alone, and that decides between
  // meter and preview below.
  const [sound] = stream?.getAudioTracks() ?? [];

  // The default entry is put first by hand, so the browser's own is filtered out to avoid showing
  // it twice. A nameless device is numbered by its place within its kind: behind one named
  // microphone, it gets n = 2.
  const optionsOf = (kind: MediaDeviceKind) => [
    { value: DEFAULT_DEVICE, label: text('cmSystemDefault') },
    ...devices
      .filter((device) => device.kind === kind && device.deviceId !== DEFAULT_DEVICE)
      .map(({ deviceId, label }, index) => ({
        value: deviceId,
        label: label || text('cmDeviceN', { n: index + 1 }),
      })),
  ];

  return (
    <div className="meeting-stack">
      {KINDS.map(([kind, label]) => (
        <Field key={kind} label={text(label)}>
          <Select
            actsAtOnce
            value={chosen.get(kind) ?? DEFAULT_DEVICE}
            options={optionsOf(kind)}
            onChange={(id) => choose(kind, id)}
          />
        </Field>
      ))}
      <div className="meeting-pairs">
        <SecondaryButton onClick={() => test('microphone')}>
          {text('cmTestMicrophone')}
        </SecondaryButton>
        <SecondaryButton onClick={() => test('camera')}>{text('cmPreviewCamera')}</SecondaryButton>
        <SecondaryButton onClick={testSpeaker}>{text('cmTestSpeaker')}</SecondaryButton>
        <SecondaryButton onClick={stop}>{text('cmStopPreview')}</SecondaryButton>
      </div>
      {sound && <LevelMeter track={sound} label={text('cmMicLevel')} />}
      {stream && !sound && (
        <div className="meeting-preview">
          <StreamVideo stream={stream} />
        </div>
      )}
      {Boolean(failure) && (
        <NoticeBanner notice={describeCommunicationsError(failure, 'member', language)} />
      )}
    </div>
  );
}

function useDeviceCheck() {
  const [devices, setDevices] = useState<MediaDeviceInfo[]>([]);
  // A copy, because chosenDevices is changed in place and React would skip a render for the same
  // map.
  const [chosen, setChosen] = useState(new Map(chosenDevices));
  const [stream, setStream] = useState<MediaStream | null>(null);
  const [failure, setFailure] = useState<unknown>(null);
  const tests = useLatest();
  // Keeps one identity across renders, so the effect below subscribes once per mount.
  const list = useCallback(() => void meetingMedia.devices().then(setDevices, setFailure), []);

  useEffect(() => {
    list();
    const stopWatching = watchDeviceChanges(list);
    return () => {
      stopWatching();
      meetingMedia.stopPreview();
    };
  }, [list]);

  function stop() {
    // Cancelled first: if stopping the preview makes a waiting test reject, its signal is already
    // aborted and no failure is shown.
    tests.cancel();
    meetingMedia.stopPreview();
    setStream(null);
  }

  async function test(source: InputSource) {
    const signal = tests.begin();
    setFailure(null);
    setStream(null);
    try {
      setStream(await meetingMedia.testDevice(source));
      // Devices have names only once one of them was allowed.
      list();
    } catch (refusal) {
      // A test that the person replaced or stopped has not failed.
      if (!signal.aborted) setFailure(refusal);
    }
  }

  function testSpeaker() {
    setFailure(null);
    meetingMedia.testSpeaker().catch(setFailure);
  }

  function choose(kind: MediaDeviceKind, id: string) {
    // Map.set returns the map itself, so this records the choice for the page and copies it for
    // React in one go.
    setChosen(new Map(chosenDevices.set(kind, id)));
    meetingMedia.selectDevice(kind, id).catch(setFailure);
  }

  return { devices, chosen, stream, failure, choose, test, testSpeaker, stop };
}
