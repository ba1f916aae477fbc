/*
 * Connects React to the browser's media devices: one hook keeps the list of devices current, the
 * other holds a single open track. Both work asynchronously and check an abort signal before using
 * a result, so a late answer cannot overwrite newer state.
 */
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { watchDeviceChanges } from '#communications/media/device-preferences.ts';
import {
  captureDevice,
  type InputSource,
  mediaDevices,
} from '#communications/media/devices/capture.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { type DeviceProblem, problemOf } from './device-rules.ts';

export interface DeviceList {
  /** Null until the browser has answered. */
  devices: readonly MediaDeviceInfo[] | null;
  problem: DeviceProblem | null;
  reload(): void;
}

export function useDeviceList(): DeviceList {
  const [list, setList] = useState<Omit<DeviceList, 'reload'>>({ devices: null, problem: null });
  const latest = useLatest();

  const reload = useCallback(async () => {
    const signal = latest.begin();
    try {
      const devices = await mediaDevices().enumerateDevices();
      if (!signal.aborted) setList({ devices, problem: null });
    } catch (failure) {
      // Empty rather than null, because the browser has answered, if only with a failure.
      if (!signal.aborted) setList({ devices: [], problem: problemOf(failure) });
    }
  }, [latest]);

  useEffect(() => {
    void reload();
    return watchDeviceChanges(reload);
  }, [reload]);

  return { ...list, reload };
}

interface CaptureOptions {
  isOn: boolean;
  /** Names become readable once access is granted. */
  onOpened(): void;
  onFailed?(): void;
}

/** Holds the device while it is on, and no longer; also when it opens only after that. */
export function useCapture(source: InputSource, deviceId: string, options: CaptureOptions) {
  const { isOn } = options;
  const [track, setTrack] = useState<MediaStreamTrack | null>(null);
  const [problem, setProblem] = useState<DeviceProblem | null>(null);

  // An effect event sees the latest options without being a dependency. Callers pass new functions
  // on each render, which would otherwise reopen the device every time.
  const report = useEffectEvent((outcome: DeviceProblem | null) => {
    setProblem(outcome);
    if (outcome) options.onFailed?.();
    else options.onOpened();
  });

  useEffect(() => {
    if (!isOn) return;
    const run = new AbortController();
    const { signal } = run;
    captureDevice(source, deviceId).then(
      (opened) => {
        // The device opened after the test was switched off or changed, so it is released straight
        // away.
        if (signal.aborted) return opened.stop();
        signal.addEventListener('abort', () => opened.stop());
        // Fires when the device itself goes away, not upon our own `stop()`, which raises no such
        // event.
        opened.addEventListener('ended', () => report('missing'), { signal });
        setTrack(opened);
        report(null);
      },
      (failure: unknown) => signal.aborted || report(problemOf(failure)),
    );
    return () => {
      run.abort();
      setTrack(null);
    };
  }, [source, deviceId, isOn]);

  return { track, problem };
}
