/*
 * Decides what somebody sees who comes to open a company: a redirect, a loading screen, the
 * company form for a signed-in account, or the full form for a new one. The checks depend on their
 * order, with a finished sign-up first. `useSignUp` is called here, above both forms, so its busy
 * state, error and result outlast a change of form when the session gains a user midway. What the
 * forms offer follows the availability answer.
 */
import { Navigate, useSearchParams } from 'react-router';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { EmailField, EntryForm, HaveAccountLine, PasswordField } from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { GoogleOrForm } from '#core/entry/google-button.tsx';
import { SignOutButton } from '#core/entry/sign-out-button.tsx';
import { SignedInAs } from '#core/entry/signed-in-as.tsx';
import { type SignupAvailability, useSignupAvailability } from '#core/entry/signup-availability.ts';
import { Field } from '#core/kit/page/field.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useEntryIntent } from '#core/session/entry-intent.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useSessionOnArrival } from '#core/session/use-session.ts';
import { CompanyFields } from './company-fields.tsx';
import { isMailSignup, useSignUp } from './use-sign-up.ts';

/** Hardly anybody needs it, and all load this page's code before they sign in. */
const ClosingAccount = lazyPage<'ClosingAccount'>(
  () => import('./closing-account.tsx'),
  'ClosingAccount',
);

/**
 * Used until the availability is known. The form is open at once, so no notice of a closed sign-up
 * flashes by, while the Google button waits for a real answer.
 */
const UNTIL_ANSWERED: SignupAvailability = {
  available: true,
  googleAvailable: false,
  country: null,
};

/**
 * These are keys for `t`, not texts; `as const` keeps them as literal types instead of plain
 * strings.
 */
const WORDING = {
  company: { title: 'signUpTitle', lead: 'signUpLead', submit: 'createAndContinue' },
  mail: { title: 'signUpTitleMail', lead: 'signUpLeadMailFree', submit: 'createAndContinueMail' },
} as const;

export function SignUpPage() {
  const { isSettled } = useSessionOnArrival();
  const me = useSessionStore((session) => session.me);
  const { intent, target } = useEntryIntent();
  const availability = useSignupAvailability() ?? UNTIL_ANSWERED;
  const signUp = useSignUp();
  const [query] = useSearchParams();

  // Stays first: the new owner is a member by now, and the check for `EXISTING_MEMBER` below could
  // send them to `target` instead of the welcome page.
  if (signUp.welcomePath) return <Navigate to={signUp.welcomePath} replace />;
  // The new owner is a member a moment before the way to the welcome page is known.
  if (signUp.busy && me?.memberships.length) return <EntryLoading />;
  // Comes after the check for a running sign-up, so it meets members who did not just create their
  // company here.
  if (intent === 'EXISTING_MEMBER' && target) return <Navigate to={target} replace />;
  // Back from Google there is an account already: its form must not flash by.
  if (query.get('provider') === 'google' && !isSettled) return <EntryLoading />;

  const form = { availability, signUp, isMail: isMailSignup() };
  // `createCompany` makes the same choice from the same store when the form is submitted: it reads
  // the name, email and password fields only without a `me`. A change to one has to be made in the
  // other.
  return me ? <CompanySetup me={me} {...form} /> : <AccountSignUp {...form} />;
}

interface FormProps {
  availability: SignupAvailability;
  signUp: ReturnType<typeof useSignUp>;
  isMail: boolean;
}

/**
 * For an account that is in no company, whether it never had one or lost it. The form has a
 * `label` of its own because the page title may speak of the ended access instead.
 */
function CompanySetup({ me, availability, signUp, isMail }: FormProps & { me: SignedInUser }) {
  const { t } = useEntryText();
  // Somebody who was in a company, and is in none now, was removed or saw it closed.
  const hasLeft = me.lastOrganizationId !== null;
  // When sign-up is closed the form is left out and the sign-out button remains. For somebody who
  // has left a company, the lead about the ended access wins over the notice that sign-up is
  // closed.
  const { available, country } = availability;
  return (
    <EntryLayout
      title={t(hasLeft ? 'accessEndedTitle' : 'companySetupTitle')}
      lead={t(hasLeft ? 'accessEndedLead' : available ? 'companySetupLead' : 'signUpClosed')}
    >
      {hasLeft && (
        <PageBoundary>
          <ClosingAccount />
        </PageBoundary>
      )}
      {available && (
        <EntryForm
          label={t('companySetupTitle')}
          submitLabel={t(signUp.busy ? 'creating' : 'createAndContinue')}
          busy={signUp.busy}
          error={signUp.error}
          onSubmit={signUp.submit}
        >
          <SignedInAs user={me.user} />
          <CompanyFields isMail={isMail} serverCountry={country} />
        </EntryForm>
      )}
      <SignOutButton />
    </EntryLayout>
  );
}

/**
 * Makes the account and the company with one form. Two spaces would satisfy the `minLength` of the
 * name, so its `pattern` also asks for a character that is not a space.
 */
function AccountSignUp({ availability, signUp, isMail }: FormProps) {
  const { t } = useEntryText();
  const { available, googleAvailable, country } = availability;
  // A closed sign-up gets the company title even for mail, and `signUpClosed` then takes the place
  // of the lead.
  const wording = isMail && available ? WORDING.mail : WORDING.company;
  return (
    <EntryLayout title={t(wording.title)} lead={t(available ? wording.lead : 'signUpClosed')}>
      {available && googleAvailable && <GoogleOrForm intent="signup" />}
      {available && (
        <EntryForm
          submitLabel={t(signUp.busy ? 'creating' : wording.submit)}
          busy={signUp.busy}
          error={signUp.error}
          onSubmit={signUp.submit}
        >
          <Field label={t('yourName')}>
            <input name="name" autoComplete="name" minLength={2} pattern=".*\S.*" required />
          </Field>
          <EmailField autoComplete="email" />
          <PasswordField label={t('password')} hint={t('passwordHint')} />
          <CompanyFields isMail={isMail} serverCountry={country} />
        </EntryForm>
      )}
      <HaveAccountLine />
    </EntryLayout>
  );
}
