/*
 * Signs people in by password or through Google, and sends on those who have a session already.
 * The form does not navigate: it signs in and reloads the session store, and the page redirects
 * when `useEntryIntent` gives a ready session and a target. Query parameters bring the company
 * name for the lead, the path to go to afterwards and the error code of a sign-in that came back
 * from Google.
 */
import { useState } from 'react';
import { Link, Navigate, useLocation, useSearchParams } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import {
  EmailField,
  EntryForm,
  ForgotPasswordLink,
  PasswordField,
  type ReadField,
} from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { GoogleOrForm } from '#core/entry/google-button.tsx';
import { useSignupAvailability } from '#core/entry/signup-availability.ts';
import { errorCodeMessage } from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useEntryIntent } from '#core/session/entry-intent.ts';
import { safeNextPath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useSessionOnArrival } from '#core/session/use-session.ts';
import { FailedSignOutNotice } from './failed-sign-out-notice.tsx';

const LONGEST_COMPANY_NAME = 120;

export function SignInPage() {
  useSessionOnArrival();
  const { t } = useEntryText();
  const { hash } = useLocation();
  const [query] = useSearchParams();
  const { intent, target, session } = useEntryIntent();
  const availability = useSignupAvailability();

  // Both are needed: a ready session without a target still gets the form. `replace` keeps this
  // page out of the history, or the Back button would land here and be sent forward again.
  if (session === 'ready' && target) {
    // An invitation travels in the fragment: the join page is lost without it.
    return <Navigate to={intent === 'EMPLOYEE_INVITATION' ? target + hash : target} replace />;
  }

  // A name of 130 characters is cut to its first 120. A missing or empty parameter drops both the
  // name and the dot from the lead. The `<bdi>` around the name keeps one in the other writing
  // direction from reordering the text after it.
  const company = query.get('company')?.slice(0, LONGEST_COMPANY_NAME);
  const lead = (
    <>
      {company && (
        <>
          <bdi>{company}</bdi>
          {' · '}
        </>
      )}
      {t('signInLead')}
    </>
  );
  return (
    <EntryLayout title={t('signInTitle')} lead={lead}>
      <FailedSignOutNotice />
      {availability?.googleAvailable && (
        <GoogleOrForm intent="signin" params={{ next: safeNextPath(query.get('next')) }} />
      )}
      <SignInForm arrivalError={query.get('error')} />
      <p className="app-entry-switch">
        {t('noAccount')} <Link to="/start">{t('tryStart')}</Link>
        {availability?.available && (
          <>
            {' · '}
            <Link to="/sign-up">{t('createCompany')}</Link>
          </>
        )}
      </p>
    </EntryLayout>
  );
}

/** `arrivalError` is the code with which a sign-in through Google came back. */
function SignInForm({ arrivalError }: { arrivalError: string | null }) {
  const { t, language } = useEntryText();
  const { run, busy, error } = useAction();
  // Before the first submit the form shows the error the person arrived with, afterwards only that
  // of its own tries. It is never set back, so an old failure from Google does not return when a
  // new try clears `error`.
  const [hasTried, setHasTried] = useState(false);
  // This copy serves only the link for a forgotten password; submitting reads the field through
  // `field`.
  const [email, setEmail] = useState('');

  function signIn(field: ReadField) {
    setHasTried(true);
    void run(async () => {
      // The address is trimmed but the password is not, since spaces may be part of it.
      await productApi.auth.signIn(field('email').trim(), field('password'));
      await useSessionStore.getState().load();
    });
  }

  return (
    <>
      <EntryForm
        submitLabel={t(busy ? 'signingIn' : 'signIn')}
        busy={busy}
        error={hasTried ? error : errorCodeMessage(arrivalError, language)}
        onSubmit={signIn}
      >
        <EmailField onChange={(event) => setEmail(event.target.value)} />
        <PasswordField
          label={t('password')}
          autoComplete="current-password"
          minLength={undefined}
        />
      </EntryForm>
      <ForgotPasswordLink email={email} />
    </>
  );
}
