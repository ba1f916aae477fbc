/*
 * Shows a webhook's secret with a button to copy it, either for a new webhook or after a rotation;
 * it keeps no copy in state.
 */
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { SignCopyButton } from '#sign/kit/sign-copy-button.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export interface ShownSecret {
  secret: string;
  /**
   * Decides where whSecretOnce stands: as the lead for a new secret, or below the secret after a
   * rotation, whose lead is whRotateDone.
   */
  isRotation: boolean;
}

export function SecretDialog({ secret, isRotation, onClose }: ShownSecret & { onClose(): void }) {
  const { t } = useSignEnterpriseText();
  return (
    <Dialog
      title={t('whSecret')}
      lead={t(isRotation ? 'whRotateDone' : 'whSecretOnce')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={<PrimaryButton onClick={onClose}>{t('close')}</PrimaryButton>}
    >
      <div className="sign-line">
        <code className="sign-code" dir="ltr">
          {secret}
        </code>
        <SignCopyButton value={secret} />
      </div>
      {isRotation && <p className="app-note">{t('whSecretOnce')}</p>}
    </Dialog>
  );
}
