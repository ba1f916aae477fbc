/*
 * Lists the outcome of a device check, one row each for microphone and camera. It asks for no
 * device itself, and the status role lets screen readers announce a new result.
 */
import { DEVICE_STATUS_LABELS, useEntryText } from '#core/entry/entry-texts.ts';
import type { DeviceCheck } from './microphone-and-camera.ts';
import './device-states.css';

/**
 * The literal types let each pair index both the check and the texts without a cast.
 */
const ROWS = [
  ['microphone', 'deviceMicrophone'],
  ['camera', 'deviceCamera'],
] as const;

export function DeviceStates({ check }: { check: DeviceCheck }) {
  const { t } = useEntryText();
  return (
    <div role="status">
      <ul className="app-device-states">
        {ROWS.map(([device, label]) => (
          <li key={device} data-state={check[device]}>
            <strong>{t(label)}</strong>: {t(DEVICE_STATUS_LABELS[check[device]])}
          </li>
        ))}
      </ul>
    </div>
  );
}
