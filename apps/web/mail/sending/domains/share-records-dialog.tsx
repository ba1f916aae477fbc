/*
 * Shows the link to a domain's records for copying, and offers an e-mail draft that contains it.
 * The draft is a mailto link without a recipient, so the user's mail program does the sending.
 */
import { Mail } from 'lucide-react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ReadOnlyCopyField } from '#mail/kit/read-only-copy-field.tsx';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';

interface ShareRecordsDialogProps {
  domain: string;
  url: string;
  onClose(): void;
}

export function ShareRecordsDialog({ domain, url, onClose }: ShareRecordsDialogProps) {
  const { t } = useSendingText();
  // Encoding comes last, over the finished text. A "&" in the shared address would otherwise end
  // the body early, and line breaks or Arabic letters would not be valid in the link.
  const subject = encodeURIComponent(withoutDirections(t('shareEmailSubject', { domain })));
  const body = encodeURIComponent(withoutDirections(t('shareEmailBody', { domain, url })));
  return (
    <Dialog
      size="sm"
      title={t('authTitle', { domain })}
      lead={t('authShareLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={<SecondaryButton onClick={onClose}>{t('close')}</SecondaryButton>}
    >
      <div className="app-form">
        <ReadOnlyCopyField label={t('shareLinkLabel')} value={url} />
        <div>
          <a className="vk-btn vk-btn-secondary" href={`mailto:?subject=${subject}&body=${body}`}>
            <Mail />
            {t('shareByEmail')}
          </a>
        </div>
      </div>
    </Dialog>
  );
}
