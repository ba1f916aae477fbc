/*
 * Lets a visitor open a public link by its slug, give a name and an email address, and enter a
 * code to start signing. The page loads the form and shows `Visit` only while the form's state is
 * 'active'; otherwise it shows a status or a result. `Visit` obtains a code request and gives way
 * to `CodeForm`, which trades the request id and the code for a session token. The token is kept
 * and the browser goes on to '/sign'.
 */
import { ArrowRight, MailCheck } from 'lucide-react';
import { useState } from 'react';
import { useParams } from 'react-router';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { PublicCodeRequest, SessionGrant } from '#contracts/sign/ceremony.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { languageInAddress } from '#core/preferences/preferences.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { keepOutsiderSession } from '#sign/member-session.ts';
import { type EnterpriseTextKey, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { PublicPageFrame } from './public-page-frame.tsx';
import {
  CodeInput,
  GuardedForm,
  IconHeading,
  isWholeCode,
  PublicCard,
  Result,
} from './public-parts.tsx';
import { signPublicClient } from './public-sign-api.ts';
import { useAdoptedLanguage } from './use-adopted-language.ts';

/**
 * A state that is not listed falls back to 'p_unavailable', and so does a form that could not be
 * loaded. The key type allows undefined so that `form?.state` can be looked up as it is.
 */
const STATE_TEXTS = new Map<string | undefined, EnterpriseTextKey>([
  ['paused', 'p_paused'],
  ['expired', 'p_expired'],
  ['full', 'p_full'],
]);

export function PublicSignPage() {
  const { t } = useSignEnterpriseText();
  const { slug = '' } = useParams();
  // Without a form, 'loading' shows the status and any other state the result, so a failed load
  // does not leave the card empty.
  const { data: form, state } = useResource(() => signPublicClient.publicForm(slug), [slug]);
  const isLoading = state === 'loading';
  // A language in the address goes first. Without one this is undefined until the form arrives,
  // and the form's locale is adopted then.
  useAdoptedLanguage(languageInAddress() ?? form?.locale);
  return (
    <PublicPageFrame footer="Velkari Sign">
      <PublicCard>
        {form?.company && (
          <span className="app-eyebrow">
            <bdi>{form.company}</bdi>
          </span>
        )}
        {form?.title && (
          <h1>
            <bdi>{form.title}</bdi>
          </h1>
        )}
        {!form && isLoading && <p role="status">…</p>}
        {form?.state === 'active' && <Visit key={slug} slug={slug} intro={form.intro} />}
        {(form ? form.state !== 'active' : !isLoading) && (
          <Result
            level={form?.title ? 'h2' : 'h1'}
            heading={t(STATE_TEXTS.get(form?.state) ?? 'p_unavailable')}
          />
        )}
      </PublicCard>
      <p className="app-note">{t('p_privacy')}</p>
    </PublicPageFrame>
  );
}

/**
 * Keyed by the slug where it is rendered, so another link starts with empty inputs.
 */
function Visit({ slug, intro }: { slug: string; intro: string }) {
  const { t, language } = useSignEnterpriseText();
  const { run, busy, error } = useSignEnterpriseAction();
  const [name, setName] = useState('');
  const [email, setEmail] = useState('');
  const [isConfirmed, setConfirmed] = useState(false);
  const [request, setRequest] = useState<PublicCodeRequest | null>(null);
  // Stands after the hooks, which must run in the same order on each render. `Visit` stays
  // mounted, so going back finds the name, the address and the tick as they were, while the typed
  // code is gone with `CodeForm`.
  if (request) return <CodeForm slug={slug} request={request} onBack={() => setRequest(null)} />;

  // What is checked is also what is sent: ' A ' counts as one character, which is too short and
  // keeps the button disabled.
  const person = { name: name.trim(), email: email.trim(), locale: language };
  const isReady = person.name.length >= 2 && EMAIL_FORM.test(person.email) && isConfirmed && !busy;
  // The answer goes to `setRequest`, and that alone swaps in the code form; after a failure the
  // inputs stay, with the error below them.
  const start = () => run(() => signPublicClient.publicStart(slug, person), { onDone: setRequest });
  return (
    <GuardedForm isReady={isReady} onSubmit={start}>
      {intro && (
        <p className="sign-written" dir="auto">
          <WrittenText>{intro}</WrittenText>
        </p>
      )}
      <p className="app-note">{t('p_lead')}</p>
      <Field label={t('name')}>
        <TextInput
          value={name}
          onChange={setName}
          autoComplete="name"
          maxLength={MAX_NAME_LENGTH}
        />
      </Field>
      <Field label={t('email')}>
        <TextInput value={email} onChange={setEmail} type="email" autoComplete="email" dir="ltr" />
      </Field>
      <CheckField label={t('p_confirm')} checked={isConfirmed} onChange={setConfirmed} />
      <InlineError error={error} />
      <PrimaryButton type="submit" size="lg" disabled={!isReady}>
        {t('p_continue')}
        <ArrowRight className="vk-mirror" />
      </PrimaryButton>
    </GuardedForm>
  );
}

function CodeForm(props: { slug: string; request: PublicCodeRequest; onBack(): void }) {
  const { slug, request, onBack } = props;
  const { t } = useSignEnterpriseText();
  const { run, busy, error } = useSignEnterpriseAction();
  const [code, setCode] = useState('');
  const [isOpening, setOpening] = useState(false);
  if (isOpening) return <p role="status">{t('p_opening')}</p>;

  // The form gives way to the status first, so the code cannot be submitted again while the
  // browser is leaving. The token must be kept before `assign`, because loading '/sign' discards
  // this page's state.
  function open({ sessionToken }: SessionGrant) {
    setOpening(true);
    keepOutsiderSession(sessionToken);
    location.assign('/sign');
  }

  // While a code is being checked, `busy` blocks a second press of the button and, through
  // `GuardedForm`, the Enter key as well.
  const isReady = isWholeCode(code) && !busy;
  // The request id goes along to say which request the code answers. After going back and starting
  // again, the new `request` brings its own id.
  const confirm = () =>
    run(() => signPublicClient.publicVerify(slug, request.requestId, code), { onDone: open });
  return (
    <GuardedForm isReady={isReady} onSubmit={confirm}>
      <IconHeading icon={<MailCheck />}>{t('p_codeTitle')}</IconHeading>
      <p className="app-note">{t('p_codeLead', { email: request.email })}</p>
      <Field label={t('p_code')}>
        <CodeInput value={code} onChange={setCode} />
      </Field>
      <InlineError error={error} />
      <PrimaryButton type="submit" size="lg" disabled={!isReady}>
        {t('p_verify')}
      </PrimaryButton>
      <Button disabled={busy} onClick={onBack}>
        {t('p_changeEmail')}
      </Button>
    </GuardedForm>
  );
}
