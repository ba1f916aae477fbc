/*
 * Lets the signer type an access code and sends it through act. While the lock time lies ahead, a
 * notice naming that time takes the place of the form. useIsAhead draws the component again once
 * the time has passed, so the form comes back without a reload of the page.
 */
import { KeyRound } from 'lucide-react';
import { useState } from 'react';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import type { StepProps } from '#sign/ceremony/use-ceremony.ts';
import { GuardedForm, IconHeading, PublicCard } from '#sign/public/public-parts.tsx';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import { useIsAhead } from './use-is-ahead.ts';

/** For the spaces that come along when a code is pasted. */
const SPARE_CHARACTERS = 4;

export function AccessCodeStep({ state, busy, act }: StepProps) {
  const { s, language } = useSignText();
  const [code, setCode] = useState('');
  // A missing count becomes null, so that a single check against null hides the hint; a count of 0
  // is still shown.
  const { lockedUntil, attemptsLeft = null } = state.identity.accessCode;
  const sender = state.envelope.sender;
  const isLocked = useIsAhead(lockedUntil);
  // Counted without the spaces around the code, so that padding cannot make up for missing
  // characters. The busy flag holds back a second send while one is under way, which matters
  // because each wrong code uses up a try.
  const isReady = code.trim().length >= IDENTITY_LIMITS.accessCodeMin && !busy;
  // The token comes from act, so this step need not hold one itself.
  const submit = () => act((token) => signPublicClient.accessCode(token, code));
  return (
    <PublicCard>
      <IconHeading icon={<KeyRound />}>{s('c_accessTitle')}</IconHeading>
      <p>{s('c_accessLead', { sender })}</p>
      {isLocked ? (
        <Callout tone="error">
          {s('c_accessLocked', { time: formatSignDate(lockedUntil, language, true), sender })}
        </Callout>
      ) : (
        <GuardedForm isReady={isReady} onSubmit={submit}>
          <Field
            label={s('c_accessLabel')}
            hint={attemptsLeft !== null && s('c_accessAttempts', { n: attemptsLeft })}
          >
            <TextInput
              value={code}
              // Codes are set in Latin digits only, and a wrong one costs a try.
              onChange={(typed) => setCode(toLatinDigits(typed))}
              maxLength={IDENTITY_LIMITS.accessCodeMax + SPARE_CHARACTERS}
              autoComplete="off"
              autoCapitalize="off"
              spellCheck={false}
              dir="ltr"
              autoFocus
            />
          </Field>
          <PrimaryButton type="submit" size="lg" disabled={!isReady}>
            {s('c_accessSubmit')}
          </PrimaryButton>
        </GuardedForm>
      )}
    </PublicCard>
  );
}
