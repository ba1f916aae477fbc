/*
 * Shows the card on the flat page through which the wearer enters VR. It combines what useHeadset
 * returns with the session store and the XR store to choose its hint, errors and buttons. A device
 * that cannot enter gets the reason in place of the enter button, and a failed attempt adds its
 * own error line below.
 */
import { RectangleGoggles } from 'lucide-react';
import { Link, useNavigate } from 'react-router';
import type { Membership } from '#contracts/accounts/session.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { worldPath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { xrAvailabilityKey } from '#world/state/xr-device.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { useXrText } from '#xr/entry/use-xr-text.ts';
import type { useHeadset } from './use-headset.ts';

interface XrCardProps extends ReturnType<typeof useHeadset> {
  /** The office that the wearer has left open. */
  flatOffice: { membership: Membership; id: string } | null;
}

export function XrCard({ flatOffice, ...headset }: XrCardProps) {
  const t = useXrText();
  const navigate = useNavigate();
  const { status, me } = useSessionStore();
  const failure = xrStore((xr) => xr.failure);
  // Set when VR cannot be entered here. It also affects the path below: an office left open comes
  // first, and otherwise a signed-in user with a problem gets '/'. Signed in with no problem and
  // no such office, the path is null and the on-screen button is left out.
  const problem = xrAvailabilityKey(headset.availability);
  // Whoever opened this page on a phone still gets to their office.
  const flatPath = flatOffice
    ? worldPath(flatOffice.membership, flatOffice.id)
    : problem && me && '/';
  return (
    <section className="velkari-xr-card" aria-live="polite">
      <BrandLogo />
      <h1>{t('brand')}</h1>
      <p>{t(headset.hasLeft && headset.office ? 'leftVr' : 'enterVrHint')}</p>
      {problem ? <ErrorLine error={{ message: t(problem) }} /> : <EnterButton {...headset} />}
      {failure && (
        <ErrorLine
          error={{ message: t(failure === 'not_allowed' ? 'vrNotAllowed' : 'vrFailed') }}
        />
      )}
      {status === 'anonymous' && (
        <p className="vk-note">
          <Link to="/sign-in?next=%2Fxr">{t('pairOr')}</Link>
        </p>
      )}
      {flatPath && (
        <SecondaryButton block size="lg" onClick={() => navigate(flatPath)}>
          {t('openOnScreen')}
        </SecondaryButton>
      )}
      {me && (
        <p className="vk-note">
          <bdi>{me.user.name}</bdi>
        </p>
      )}
    </section>
  );
}

function EnterButton({ experience, isBusy, enter }: ReturnType<typeof useHeadset>) {
  const t = useXrText();
  const phase = xrStore((xr) => xr.phase);
  // Either sign counts, as they cover different stretches: isBusy lasts from the press until the
  // lobby is passed, while the phase comes from the XR store.
  const isStarting = isBusy || phase === 'starting';
  return (
    <PrimaryButton
      block
      size="lg"
      icon={<RectangleGoggles />}
      disabled={!experience || isStarting || phase === 'active'}
      onClick={enter}
    >
      {t(isStarting ? 'enteringVr' : 'enterVr')}
    </PrimaryButton>
  );
}
