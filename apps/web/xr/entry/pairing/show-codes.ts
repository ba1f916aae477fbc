/*
 * Keeps a usable pairing code on the panel until a headset is approved or the signal aborts. Each
 * round of showCodes() obtains a code, then followCode() shows it and polls the service until it
 * ends. A renewed code leads straight to the next round, while a denied or expired one waits for
 * the wearer to ask. The panel's onNewCode is replaced at each stage, so a press always acts on
 * the current one.
 */
import { tolerate } from '#communications/media/tolerate.ts';
import type { PairingStart, PairingStatus } from '#contracts/accounts/headsets.ts';
import { pause } from '#core/async/pause.ts';
import { logger } from '#core/kit/logger.ts';
import type { PairingPanel } from '#xr/entry/lobby/pairing-panel.ts';
import { errorText } from '#xr/panels/slot/async-slot.ts';
import { xrData } from '#xr/xr-data.ts';

const START_AGAIN_MS = 5000;

/** Until a code is approved and the headset signed in. False once the signal ends it. */
export async function showCodes(panel: PairingPanel, signal: AbortSignal): Promise<boolean> {
  while (!signal.aborted) {
    const code = await obtainCode(panel, signal);
    // A failed start gives null, which skips both checks below and tries again, as obtainCode()
    // has already paused.
    const status = code && (await followCode(panel, code, signal));
    if (status === 'approved') return true;
    if (status && status !== 'renewed' && !signal.aborted) {
      show(panel, { status: status === 'denied' ? 'denied' : 'expired' });
      await newCodeWanted(panel, signal);
    }
  }
  return false;
}

async function obtainCode(panel: PairingPanel, signal: AbortSignal) {
  try {
    return await xrData.pairing.start();
  } catch (failure) {
    show(panel, { status: 'error', error: errorText(failure) });
    await pause(START_AGAIN_MS, signal);
    return null;
  }
}

/** How it ended: by the service, by the wearer who wants another one, or by the signal. */
async function followCode(
  panel: PairingPanel,
  { deviceCode, userCode, verifyUrl, expiresIn, interval }: PairingStart,
  signal: AbortSignal,
): Promise<Exclude<PairingStatus, 'pending'> | 'renewed'> {
  // Serves the countdown only. With expiresIn at 600, the panel shows 580 after 20 seconds; past
  // the end it stays at 0 while polling goes on.
  const expiresAt = Date.now() + expiresIn * 1000;
  let isUnwanted = false;
  const cancel = () => {
    // A press followed by an abort cancels the code only once.
    if (!isUnwanted) void tolerate('Cancelling a code', xrData.pairing.cancel(deviceCode));
    isUnwanted = true;
  };
  panel.onNewCode = () => {
    cancel();
    show(panel, { status: 'starting' });
  };
  // A signal that aborted while the code was being obtained fires no further event, so the
  // listener alone would miss it.
  if (signal.aborted) cancel();
  signal.addEventListener('abort', cancel);
  try {
    show(panel, { status: 'pending', code: userCode, url: verifyUrl });
    while (true) {
      show(panel, { remaining: Math.max(0, (expiresAt - Date.now()) / 1000) });
      await pause(interval * 1000, signal);
      // Checked before polling, so a cancelled code is not asked about again.
      if (isUnwanted) return 'renewed';
      const status = await poll(deviceCode);
      if (status !== 'pending') return status;
    }
  } finally {
    // Without this, a later abort would cancel a code that has already ended.
    signal.removeEventListener('abort', cancel);
  }
}

/** Only the service ends a code: while it cannot be reached, the code may still be approved. */
async function poll(deviceCode: string): Promise<PairingStatus> {
  try {
    return (await xrData.pairing.poll(deviceCode)).status;
  } catch (failure) {
    logger.debug('A poll got no answer', failure);
    return 'pending';
  }
}

/**
 * Resolves on abort too, so that the loop in showCodes() can see the signal and finish.
 */
function newCodeWanted(panel: PairingPanel, signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    panel.onNewCode = () => {
      show(panel, { status: 'starting' });
      resolve();
    };
    signal.addEventListener('abort', () => resolve(), { once: true });
  });
}

function show(panel: PairingPanel, state: Partial<PairingPanel>): void {
  Object.assign(panel, state, { dirty: true });
}
