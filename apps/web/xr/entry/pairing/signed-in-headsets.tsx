/*
 * Lists the paired headsets and lets the user sign any of them out. The list is loaded through
 * useResource, shown by ResourceView, and fetched again in two cases: some seconds after a new
 * approval, and once a sign-out of another headset is done. Sign-outs go through the action runner
 * handed in by the parent, so its busy state disables the buttons of all rows together.
 */
import { useEffect } from 'react';
import type { PairedHeadset } from '#contracts/accounts/headsets.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useXrText } from '#xr/entry/use-xr-text.ts';
import { pairingApi } from './pairing-api.ts';

interface SignedInHeadsetsProps {
  action: ActionRunner;
  /** How many headsets were let in since the page was opened. */
  approvals: number;
  onSignedOut(): void;
}

/** By then an approved headset has asked again, and is signed in. */
const SIGNED_IN_AFTER_MS = 6000;

export function SignedInHeadsets({ action, approvals, onSignedOut }: SignedInHeadsetsProps) {
  const t = useXrText();
  const devices = useResource(pairingApi.devices, []);
  const { reload } = devices;

  // A further approval within the six seconds clears the timer and starts a new one, so quick
  // approvals end in one reload. With zero approvals there is nothing to wait for.
  useEffect(() => {
    if (approvals === 0) return;
    const timer = setTimeout(reload, SIGNED_IN_AFTER_MS);
    return () => clearTimeout(timer);
  }, [approvals, reload]);

  // Signing out the current headset calls onSignedOut in place of a reload.
  const signOut = ({ sessionId, current }: PairedHeadset) =>
    action.run(() => pairingApi.revoke(sessionId), { onDone: current ? onSignedOut : reload });

  return (
    <section className="velkari-headsets" aria-labelledby="signed-in-headsets">
      <h2 id="signed-in-headsets">{t('pairDevicesTitle')}</h2>
      <ResourceView resource={devices} keep>
        {(headsets) =>
          headsets.length === 0 ? (
            <p className="vk-note">{t('pairNoDevices')}</p>
          ) : (
            <ul>
              {headsets.map((headset) => (
                <li key={headset.sessionId}>
                  <span>
                    <bdi>{headset.deviceLabel}</bdi>
                    {headset.current && ` · ${t('pairThisDevice')}`}
                  </span>
                  <SecondaryButton
                    size="sm"
                    disabled={action.busy}
                    onClick={() => signOut(headset)}
                  >
                    {t('pairRevoke')}
                  </SecondaryButton>
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
    </section>
  );
}
