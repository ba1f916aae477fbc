/*
 * Starts a Google sign-in, from a button alone or from one set above a form. The button runs
 * `startGoogleSignIn` through `useAction` and shows the resulting error beneath itself. In a
 * browser the start leaves the page for another address; with a desktop bridge the bridge takes
 * over.
 */
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { GoogleStartOptions } from '#core/service/apis/auth-api.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { productApi } from '#core/service/product-api.ts';
import { useEntryText } from './entry-texts.ts';

interface GoogleProps {
  intent: 'signin' | 'signup' | 'invitation';
  params?: GoogleStartOptions;
}

export function GoogleButton(props: GoogleProps) {
  const { t } = useEntryText();
  const { run, error } = useAction();
  return (
    <>
      <SecondaryButton block onClick={() => run(() => startGoogleSignIn(props))}>
        {t('continueWithGoogle')}
      </SecondaryButton>
      <ErrorLine error={error} />
    </>
  );
}

/** Stands above a form, as the other way to the same end. */
export function GoogleOrForm(props: GoogleProps) {
  const { t } = useEntryText();
  return (
    <div className="app-entry-methods">
      <GoogleButton {...props} />
      <p className="app-entry-divider">{t('orDivider')}</p>
    </div>
  );
}

export async function startGoogleSignIn({ intent, params = {} }: GoogleProps): Promise<void> {
  if (!desktopBridge) return location.assign(productApi.auth.googleStartUrl(intent, params));
  const { next = null, organizationId, token } = params;
  // The invitation is passed on only when both halves are present; an id without a token gives
  // `undefined`.
  const invitation = organizationId && token ? { organizationId, token } : undefined;
  // The bridge is given two modes only, so the intent 'invitation' goes as 'sign-in'.
  await desktopBridge.googleSignIn(intent === 'signup' ? 'sign-up' : 'sign-in', next, invitation);
}
