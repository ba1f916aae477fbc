/*
 * Puts meetings on a page of their own behind a sign-in. The form logs in, asks who the user is
 * and hands both ids up; the page then keeps them, opens the panel and shows Calls in place of the
 * form. The ids live only in component state, so a reload brings the form back.
 */
import { type FormEvent, useRef, useState } from 'react';
import { useSearchParams } from 'react-router';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { useAction } from '#core/async/use-action.ts';
import { usePageTitle } from '#core/browser/use-page-title.ts';
import { Calls } from '#core/calls/calls-host.tsx';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { companyLogin, productApi } from '#core/service/product-api.ts';
import { openCommunicationsPanel } from '#world/state/communications-panel-store.ts';
// The panel brings it too, and only after the sign-in.
import '#communications/meetings/communications-panel.css';
import './meeting-pages.css';

/**
 * Spread into Calls as it stands, so these field names are also its props.
 */
interface SignedIn {
  organizationId: string;
  userId: string;
}

/** Meetings without the dashboard around them. */
export function MeetingsPage() {
  const text = useMeetingText();
  // Null until the sign-in is complete, which keeps the form on screen and Calls unmounted.
  const [member, setMember] = useState<SignedIn | null>(null);
  const page = useRef<HTMLElement>(null);
  useDocumentDirection();
  usePageTitle(page);

  // Opens the panel without waiting for a click; the button on the page is there to open it again.
  function enter(signedIn: SignedIn) {
    setMember(signedIn);
    openCommunicationsPanel();
  }

  return (
    <main ref={page} className="vk-app guest-meeting-page">
      <ThemeController />
      <div className="meeting-stack">
        <BrandLogo />
        <h1>{text('cmMeetingsPageTitle')}</h1>
        {member ? (
          <>
            <SecondaryButton size="lg" onClick={openCommunicationsPanel}>
              {text('openMeetings')}
            </SecondaryButton>
            <Calls {...member} surface="page" />
          </>
        ) : (
          <SignInForm onSignedIn={enter} />
        )}
      </div>
    </main>
  );
}

/** The password goes with the form. */
function SignInForm({ onSignedIn }: { onSignedIn(member: SignedIn): void }) {
  const language = useLanguage();
  const text = useMeetingText();
  const [query] = useSearchParams();
  // A link can fill in the company through ?org=. The query is read for the first render only, so
  // later typing is not overwritten.
  const [company, setCompany] = useState(query.get('org') ?? '');
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const { run, busy, failure } = useAction();

  function signIn(event: FormEvent) {
    // Otherwise the browser would submit the form itself and load the page anew, losing what was
    // typed.
    event.preventDefault();
    // Spaces around a pasted id are cut, and the same trimmed id serves the login and the page.
    // Email and password go out as typed.
    const organizationId = company.trim();
    void run(async () => {
      // The login has to come first, because the next request asks for the user who is signed in.
      // If either one fails, onSignedIn is not called and the form stays with its failure.
      await companyLogin(organizationId, email, password);
      const { user } = await productApi.me.get();
      onSignedIn({ organizationId, userId: user.id });
    });
  }

  // Worked out on each render, even with no failure yet; the banner below appears only when there
  // is one.
  const notice = describeCommunicationsError(failure, 'member', language);
  // In this form a 400 or 401 is taken to mean wrong details, so the notice gets its own text and
  // loses its reference. Anything else, such as a 500, keeps the general description.
  const isWrong = failure instanceof ApiError && [400, 401].includes(failure.status);
  return (
    <form className="meeting-stack" onSubmit={signIn}>
      <p className="vk-lead">{text('cmMeetingsPageLead')}</p>
      <Field label={text('cmOrganizationId')}>
        <TextInput value={company} onChange={setCompany} dir="ltr" required />
      </Field>
      <Field label={text('email')}>
        <TextInput
          type="email"
          value={email}
          onChange={setEmail}
          dir="ltr"
          autoComplete="username"
          required
        />
      </Field>
      <Field label={text('password')}>
        <TextInput
          type="password"
          value={password}
          onChange={setPassword}
          autoComplete="current-password"
          required
        />
      </Field>
      <PrimaryButton type="submit" size="lg" disabled={busy}>
        {text('signIn')}
      </PrimaryButton>
      {Boolean(failure) && (
        <NoticeBanner
          notice={isWrong ? { ...notice, text: text('cmWrongSignIn'), reference: null } : notice}
        />
      )}
    </form>
  );
}
