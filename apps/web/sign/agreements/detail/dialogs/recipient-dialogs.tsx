import { Link2 } from 'lucide-react';
import { useState } from 'react';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import type { ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { ReadOnlyInput, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import type { Correction } from '#sign/agreements/detail/use-envelope-panel.ts';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

const SHORTEST_REASON = 3;

interface CorrectRecipientDialogProps
  extends Pick<ConfirmDialogProps, 'busy' | 'error' | 'onClose'> {
  recipient: EnvelopeRecipient;
  onConfirm(correction: Correction): void;
}

export function CorrectRecipientDialog(props: CorrectRecipientDialogProps) {
  const { recipient, onConfirm, ...dialog } = props;
  const { s } = useSignText();
  // Only what was typed: a colleague may correct the rest meanwhile.
  const [typed, setTyped] = useState<Partial<Correction>>({});
  const shown = { name: recipient.name, email: recipient.email, reason: '', ...typed };
  const bind = (key: keyof Correction) => ({
    value: shown[key],
    onChange: (text: string) => setTyped((others) => ({ ...others, [key]: text })),
  });
  const correction = {
    name: shown.name.trim(),
    email: shown.email.trim(),
    reason: shown.reason.trim(),
  };
  const isValid =
    correction.name &&
    EMAIL_FORM.test(correction.email) &&
    correction.reason.length >= SHORTEST_REASON;
  return (
    <SignDialog
      title={s('correctRecipient')}
      confirm={s('correctRecipient')}
      disabled={!isValid}
      onConfirm={() => onConfirm(correction)}
      {...dialog}
    >
      <Field label={s('name')}>
        <TextInput maxLength={MAX_NAME_LENGTH} {...bind('name')} />
      </Field>
      <Field label={s('email')}>
        <TextInput type="email" dir="ltr" data-autofocus {...bind('email')} />
      </Field>
      <Field label={s('reason')}>
        <TextInput maxLength={500} {...bind('reason')} />
      </Field>
    </SignDialog>
  );
}

interface CopyLinkDialogProps {
  envelopeId: string;
  recipient: EnvelopeRecipient;
  onClose(): void;
}

export function CopyLinkDialog({ envelopeId, recipient, onClose }: CopyLinkDialogProps) {
  const { s } = useSignText();
  const api = useAgreementsApi();
  const { run, busy, error } = useSignAction();
  const [link, setLink] = useState<{ url: string; isCopied: boolean } | null>(null);

  async function issue() {
    const { url } = await api.copyLink(envelopeId, { recipientId: recipient.id });
    setLink({ url, isCopied: await copyToClipboard(url) });
  }

  return (
    <Dialog
      size="sm"
      title={s('copyLink')}
      lead={<bdi>{recipient.name}</bdi>}
      closeLabel={s('back')}
      onClose={onClose}
      footer={<SecondaryButton onClick={onClose}>{s('back')}</SecondaryButton>}
    >
      <div className="app-form">
        <p role="status">
          {link ? s(link.isCopied ? 'linkCopied' : 'linkCopiedFallback') : s('copyReplaces')}
        </p>
        {link ? (
          <ReadOnlyInput
            // It takes the place of the button that had the focus
            autoFocus
            aria-label={s('copyLink')}
            value={link.url}
          />
        ) : (
          <PrimaryButton icon={<Link2 />} disabled={busy} onClick={() => run(issue)}>
            {s('copyLink')}
          </PrimaryButton>
        )}
        <InlineError error={error} />
      </div>
    </Dialog>
  );
}
