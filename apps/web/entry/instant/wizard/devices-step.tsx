/*
 * Lets the visitor check microphone and camera, or go on without them, and saves the result to the
 * trial. The outcome of the check is held in this component until "next" is pressed; only then is
 * it saved. Both ways lead on to the questions, but only after the save has succeeded, so a
 * failure keeps the visitor here with the error.
 */
import { useState } from 'react';
import type { SandboxPatch } from '#contracts/accounts/instant.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { DeviceStates } from '#entry/devices/device-states.tsx';
import { checkDevices, type DeviceCheck } from '#entry/devices/microphone-and-camera.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { sandboxStore } from '#entry/instant/sandbox-store.ts';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { InstantFrame } from './instant-frame.tsx';

/**
 * Saved like a real result, so that a later restore finds devices set and resumes at the
 * questions, not here.
 */
const SKIPPED = { microphone: 'skipped', camera: 'skipped' } as const;

export function DevicesStep() {
  const { t } = useFirstStepsText();
  // Going back from here is a reset: it drops the token and the sandbox, and the name step then
  // starts a new trial.
  const { save, go, reset } = sandboxStore();
  const { run, busy, busyKey, error } = useAction();
  // Null until a check is done, and again whenever the step is entered anew, since leaving it
  // unmounts the component.
  const [check, setCheck] = useState<DeviceCheck | null>(null);
  const saveAndGo = (devices: SandboxPatch['devices']) =>
    run(() => save({ devices }), { onDone: () => go('questions') });

  return (
    <InstantFrame
      step="devices"
      title={t('stepDevices')}
      lead={t('devicesLead')}
      preview={<InstantScene scene="presence" caption={t('deviceReady')} />}
      onBack={reset}
    >
      {check && (
        <>
          <DeviceStates check={check} />
          <p className="app-lead">{t('deviceCheckDone')}</p>
        </>
      )}
      <ErrorLine error={error} />
      {check ? (
        <PrimaryButton block disabled={busy} onClick={() => saveAndGo(check)}>
          {t('next')}
        </PrimaryButton>
      ) : (
        <>
          <PrimaryButton
            block
            disabled={busy}
            onClick={() => run(checkDevices, { key: 'check', onDone: setCheck })}
          >
            {t(busyKey === 'check' ? 'checking' : 'enableDevices')}
          </PrimaryButton>
          <Button variant="tertiary" disabled={busy} onClick={() => saveAndGo(SKIPPED)}>
            {t('continueWithoutDevices')}
          </Button>
        </>
      )}
    </InstantFrame>
  );
}
