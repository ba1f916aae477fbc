/*
 * Has the signer prove who they are with a one-time code. Until the session carries an expiry time
 * for a code, a single button asks for one; after that the code form takes its place, with the
 * delivery status, the tries left and a button to send again. Asking, asking again and confirming
 * all go through act, and what is drawn follows from the session state.
 */
import { ShieldCheck } from 'lucide-react';
import { useState } from 'react';
import type { SigningSession } from '#contracts/sign/ceremony.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { StepProps } from '#sign/ceremony/use-ceremony.ts';
import {
  CodeInput,
  GuardedForm,
  IconHeading,
  isWholeCode,
  PublicCard,
} from '#sign/public/public-parts.tsx';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { formatSignDate, type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { useIsAhead } from './use-is-ahead.ts';

/**
 * A channel that is not listed here is treated as email, both in the wording and in the address
 * shown.
 */
const PHONE_LEADS = new Map<string, SignTextKey>([
  ['sms', 'c_authLeadSms'],
  ['whatsapp', 'c_authLeadWhatsapp'],
]);

export function AuthenticateStep(props: StepProps) {
  const { s } = useSignText();
  const { state, busy, act } = props;
  return (
    <PublicCard>
      <IconHeading icon={<ShieldCheck />}>{s('c_authTitle')}</IconHeading>
      <Lead state={state} />
      {state.authentication.otp.expiresAt ? (
        <CodeForm {...props} />
      ) : (
        <PrimaryButton size="lg" disabled={busy} onClick={() => act(signPublicClient.requestOtp)}>
          {s('c_sendCode')}
        </PrimaryButton>
      )}
    </PublicCard>
  );
}

function Lead({ state: { identity, recipient } }: { state: SigningSession }) {
  const { s } = useSignText();
  const phoneLead = PHONE_LEADS.get(identity.channel);
  // Cuts the sentence at its placeholder so that the address can stand in an element of its own,
  // left to right even within Arabic text. For instance 'Sent to {email}.' gives 'Sent to ' and
  // '.'. Without a placeholder, after is undefined and the address simply follows the sentence.
  const [before, after] = s(phoneLead ?? 'c_authLead').split(/\{phone\}|\{email\}/);
  return (
    <p>
      {before}
      <bdi dir="ltr">{phoneLead ? identity.phoneHint : recipient.email}</bdi>
      {after}
    </p>
  );
}

function CodeForm({ state, busy, act }: StepProps) {
  const { s, language } = useSignText();
  const [code, setCode] = useState('');
  const { attemptsLeft = null, resendAfter } = state.authentication.otp;
  // Holds back the resend button only; a code can be confirmed in the meantime. A null time counts
  // as past, so there is no wait then.
  const mustWait = useIsAhead(resendAfter);
  const isReady = isWholeCode(code) && !busy;
  const confirm = () => act((token) => signPublicClient.verifyOtp(token, code));
  return (
    <GuardedForm isReady={isReady} onSubmit={confirm}>
      <CodeStatus state={state} />
      <Field
        label={s('c_codeLabel')}
        hint={attemptsLeft !== null && s('c_attemptsLeft', { n: attemptsLeft })}
      >
        <CodeInput value={code} onChange={setCode} />
      </Field>
      <PrimaryButton type="submit" size="lg" disabled={!isReady}>
        {s('c_confirm')}
      </PrimaryButton>
      <Button disabled={busy || mustWait} onClick={() => act(signPublicClient.requestOtp)}>
        {s('c_resendCode')}
      </Button>
      {mustWait && (
        <p className="app-note">
          {s('c_resendIn', { time: formatSignDate(resendAfter, language, true) })}
        </p>
      )}
    </GuardedForm>
  );
}

function CodeStatus({ state }: { state: SigningSession }) {
  const { s, language } = useSignText();
  const { delivery, sentAt, expiresAt } = state.authentication.otp;
  // Comes before the other cases, so that nobody is left waiting for a code whose delivery has
  // failed.
  if (delivery === 'failed' || delivery === 'unavailable')
    return <Callout tone="error">{s('c_codeFailed')}</Callout>;
  // Wording for a code still on its way; once sentAt is set, the sent text takes over.
  const underWay = state.identity.channel === 'email' ? 'c_codeSending' : 'c_codeSendingPhone';
  return (
    <p className="app-note" role="status">
      {s(sentAt ? 'c_codeSentAt' : underWay, { time: formatSignDate(expiresAt, language, true) })}
    </p>
  );
}
