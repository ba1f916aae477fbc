/*
 * Asks for the password again, for the account that the session store holds. Confirming signs in,
 * reloads the session and then tells the other tabs. Google is offered as a second way: in place
 * on the desktop, and in a browser as a link to the sign-in page in a new tab, so that the page
 * underneath is not left.
 */
import { useState } from 'react';
import { useLocation } from 'react-router';
import { fixedQuery } from '#contracts/calling/api-paths.ts';
import { useAction } from '#core/async/use-action.ts';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { GoogleButton } from '#core/entry/google-button.tsx';
import { useSignupAvailability } from '#core/entry/signup-availability.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { Field } from '#core/kit/page/field.tsx';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { productApi } from '#core/service/product-api.ts';
import { tellOtherTabs } from '#core/session/other-tabs.ts';
import { useSessionStore } from '#core/session/session-store.ts';

/** Over the page that somebody was working on, which stays as it is. */
export function SignInAgainDialog({ onClose }: { onClose(): void }) {
  const { t } = useEntryText();
  const { run, busy, error } = useAction();
  // The address comes from the store and its field is read-only, so the dialog cannot be used to
  // switch to another account.
  const email = useSessionStore(({ me }) => me?.user.email ?? '');
  const [password, setPassword] = useState('');

  const signIn = () =>
    run(async () => {
      await productApi.auth.signIn(email, password);
      await useSessionStore.getState().load();
      // Comes last, so the other tabs hear nothing of a sign-in or a session load that was
      // rejected.
      tellOtherTabs();
    });

  return (
    <ConfirmDialog
      title={t('signInTitle')}
      confirm={t(busy ? 'signingIn' : 'signIn')}
      busy={busy}
      error={error}
      onConfirm={signIn}
      onClose={onClose}
    >
      <Field label={t('email')}>
        <input
          type="email"
          className="app-input"
          dir="ltr"
          autoComplete="username"
          value={email}
          readOnly
        />
      </Field>
      <Field label={t('password')}>
        <input
          type="password"
          className="app-input"
          autoComplete="current-password"
          required
          data-autofocus
          value={password}
          onChange={(event) => setPassword(event.target.value)}
        />
      </Field>
      <OtherWays />
    </ConfirmDialog>
  );
}

/** In a tab of its own, from which this page hears that somebody has signed in. */
function OtherWays() {
  const { t } = useEntryText();
  const { pathname, search } = useLocation();
  // The path and query of the page underneath, such as `/items?page=2`, for the way back from
  // Google. The fragment is not carried along.
  const next = pathname + search;
  // While the availability is still unknown this counts as no Google, so the button or link
  // appears only after the answer.
  if (!useSignupAvailability()?.googleAvailable) return null;
  if (isDesktop) return <GoogleButton intent="signin" params={{ next }} />;
  return (
    <a
      className="vk-btn vk-btn-secondary"
      href={`/sign-in${fixedQuery({ next })}`}
      target="_blank"
      rel="noopener"
    >
      {t('continueWithGoogle')}
    </a>
  );
}
