/*
 * Shows a secret with a button to copy it and a warning that it is shown once. The dialog has no
 * state and makes no request: the secret comes in as a property, and closing is left to the
 * caller.
 */
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import { useTransactionalText } from './transactional-texts.ts';
import './transactional.css';

interface OneTimeSecretDialogProps {
  /** Whoever holds it lets go of it in `onClose`. */
  secret: string;
  title: string;
  lead: string;
  /** Names what is copied. */
  label: string;
  /**
   * Serves the button in the footer as well as the dialog's own way of closing, so both end in the
   * same place. The caller has to stop rendering the dialog here, since it does not hide itself.
   */
  onClose(): void;
}

export function OneTimeSecretDialog(props: OneTimeSecretDialogProps) {
  const { t } = useTransactionalText();
  const { secret, title, lead, label, onClose } = props;
  return (
    <Dialog
      {...{ title, lead, onClose }}
      closeLabel={t('close')}
      footer={<PrimaryButton onClick={onClose}>{t('close')}</PrimaryButton>}
    >
      <div className="mail-secret">
        <div className="mail-code-block">
          <code dir="ltr">{secret}</code>
          <MailCopyButton value={secret} label={label} />
        </div>
        <Callout tone="error">{t('secretOnce')}</Callout>
      </div>
    </Dialog>
  );
}
