/*
 * Issues a signing link for one recipient and tries to put it on the clipboard. The dialog has two
 * stages, held in one state value: before the link exists it explains and offers the button,
 * afterwards it reports the result and shows the link in a read-only field.
 */
import { Link2 } from 'lucide-react';
import { useState } from 'react';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface CopyLinkDialogProps {
  envelopeId: string;
  recipient: EnvelopeRecipient;
  onClose(): void;
}

export function CopyLinkDialog({ envelopeId, recipient, onClose }: CopyLinkDialogProps) {
  const { s } = useSignText();
  const api = useAgreementsApi();
  const { run, busy, error } = useSignAction();
  // Null until a link has been issued. Once set, the button is gone, so one opening of the dialog
  // issues one link at most.
  const [link, setLink] = useState<{ url: string; isCopied: boolean } | null>(null);

  async function issue() {
    const { url } = await api.copyLink(envelopeId, { recipientId: recipient.id });
    // Set only after the clipboard has answered, so the link and the message about it appear
    // together. If copying fails, the link still shows and can be copied by hand. If the request
    // itself fails, this line is not reached and the button stays for another try.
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
