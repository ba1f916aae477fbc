/*
 * Tells the user that the envelope was sent while they were still editing it, and offers to show
 * what was sent. The header is taken from the sent envelope, not from the unsaved form.
 */
import type { Envelope } from '#contracts/sign/sign.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface SentMeanwhileProps {
  sent: Envelope;
  /** What stands in the unsaved form. */
  message: string;
  onShow(): void;
}

/** A colleague, or another tab, has sent what was being written here. */
export function SentMeanwhile({ sent, message, onShow }: SentMeanwhileProps) {
  const { s } = useSignText();
  // The unsent message is shown only where it differs from the one sent. It is read-only, so it
  // can still be selected and copied but no longer edited; the empty change handler does nothing.
  return (
    <>
      <PageHeader
        eyebrow={<bdi dir="ltr">{sent.reference}</bdi>}
        title={<bdi>{sent.title}</bdi>}
        actions={<PrimaryButton onClick={onShow}>{s('showSent')}</PrimaryButton>}
      />
      <Card>
        <div className="app-form">
          <div role="alert">
            <Callout tone="warning">{s('sentMeanwhile')}</Callout>
          </div>
          {message !== sent.message && (
            <Field label={s('unsentMessage')}>
              <TextArea rows={8} readOnly value={message} onChange={() => {}} />
            </Field>
          )}
        </div>
      </Card>
    </>
  );
}
