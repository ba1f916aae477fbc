/*
 * Offers users to add themselves to the envelope, before or after the others. Once they are in it,
 * the offer gives way to a confirmation or to nothing. In review it becomes a warning that names
 * those who get fields.
 */
import { Check, PenLine } from 'lucide-react';
import { useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { signsOrApproves, takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { joinNames } from '#rules/texts/formats.ts';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

export function SelfSignCard({ detail, call, review }: StepProps & { review?: boolean }) {
  const { s, language } = useSignText();
  // Remembers an addition made in this very card. Someone who was already a signer when it mounted
  // sees no confirmation.
  const [wasAdded, setAdded] = useState(false);
  // Being listed is not enough: an own entry that neither signs nor approves still leaves the
  // offer open.
  const hasSelfSigner = detail.recipients.some((one) => one.isMe && signsOrApproves(one));

  async function add(order: 'first' | 'last') {
    if (await call((draft) => draft.addSelf(order))) setAdded(true);
  }

  if (hasSelfSigner) {
    return (
      wasAdded && (
        <Callout tone="success">
          <Check />
          <p role="status">{s('selfSignAdded')}</p>
        </Callout>
      )
    );
  }
  // Stays empty outside review, which selects the general text. Review also drops the "first"
  // button, leaving only "last".
  const names = review ? detail.recipients.filter(takesFields).map(({ name }) => name) : [];
  return (
    <Callout tone={review ? 'warning' : 'info'}>
      <PenLine />
      <div className="sign-notice">
        <b>{s('selfSignTitle')}</b>
        <p>
          {names.length > 0
            ? s('selfSignReview', { names: joinNames(names, language) })
            : s('selfSignLead')}
        </p>
        <Toolbar>
          {/* With nobody there yet, whoever is added later would come after the last. */}
          {detail.recipients.length > 0 && (
            <SecondaryButton size="sm" onClick={() => add('last')}>
              {s('selfSignAfter')}
            </SecondaryButton>
          )}
          {!review && (
            <SecondaryButton size="sm" onClick={() => add('first')}>
              {s('selfSignFirst')}
            </SecondaryButton>
          )}
        </Toolbar>
      </div>
    </Callout>
  );
}
