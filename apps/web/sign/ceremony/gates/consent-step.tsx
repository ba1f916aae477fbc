/*
 * Shows the disclosure for the session's version in the signer's language and lets them go on once
 * the box is ticked. The tick is local state that starts off and sends nothing; the consent goes
 * out with the button.
 */
import { useState } from 'react';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import type { StepProps } from '#sign/ceremony/use-ceremony.ts';
import { PublicCard } from '#sign/public/public-parts.tsx';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { disclosureOf } from './consent-disclosures.ts';

export function ConsentStep({ state, busy, act }: StepProps) {
  const { s, language } = useSignText();
  const [isAccepted, setAccepted] = useState(false);
  // Serves twice: to look up the text, and in the click handler as the version that the consent
  // names.
  const { version } = state.disclosure;
  const { title, paragraphs, accept } = disclosureOf(version).text[language];
  return (
    <PublicCard>
      <h2>{title}</h2>
      {paragraphs.map((paragraph) => (
        <p key={paragraph}>{paragraph}</p>
      ))}
      <CheckField label={accept} checked={isAccepted} onChange={setAccepted} />
      <PrimaryButton
        size="lg"
        disabled={!isAccepted || busy}
        onClick={() => act((token) => signPublicClient.consent(token, version))}
      >
        {s('c_continue')}
      </PrimaryButton>
    </PublicCard>
  );
}
